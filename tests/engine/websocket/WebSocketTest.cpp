/*
 * Runs the WebSocket client against servers in the same process and against raw connections that
 * break the protocol or the connection on purpose. Node answers commands on the server's thread,
 * while Recorder collects what the client raises when the test calls Dispatch. Since events arrive
 * only through Dispatch, the tests poll with a time limit instead of blocking. The later tests
 * limit how much may wait for an owner that reads slowly or not at all.
 */
#include "engine/websocket/WebSocketClient.h"

#include "engine/core/MainThread.h"
#include "engine/server/Server.h"
#include "tests/support/RawPeer.h"
#include "tests/support/SlowLookup.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <malloc.h>

#include <atomic>
#include <thread>

namespace engine {

using test::RawConnection;
using test::RawPeer;
using testing::ElementsAre;

namespace {

/// For at most ten seconds.
bool Eventually(const std::function<bool()>& condition) {
    // The steady clock does not jump when the system time is set, so the limit holds.
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

/// Records a socket's events.
class Recorder {
public:
    explicit Recorder(WebSocket& socket) : _socket(socket) {
        _subscriptions.push_back(socket.Opened.Subscribe([this] { events.push_back("opened"); }));
        _subscriptions.push_back(
            socket.MessageReceived.Subscribe([this](const std::string& text) { events.push_back(text); }));
        _subscriptions.push_back(socket.Failed.Subscribe([this](const std::string&) { events.push_back("failed"); }));
        _subscriptions.push_back(
            socket.Closed.Subscribe([this](int code) { events.push_back(fmt::format("closed {}", code)); }));
    }

    // Calls Dispatch on the test's own thread, so the handlers and the reads of events need no
    // lock. One Dispatch may bring several events, so there can be more than count of them
    // afterwards.
    bool WaitFor(size_t count) {
        return Eventually([&] {
            _socket.Dispatch();
            return events.size() >= count;
        });
    }

    std::vector<std::string> events;

private:
    WebSocket& _socket;
    // Declared after events, so the subscriptions are destroyed before the vector that their
    // handlers write to.
    std::vector<Subscription> _subscriptions;
};

/// A server that obeys the commands "close 4001", "drop" and "flood 500", and echoes anything else.
class Node {
public:
    // The route keeps only the newest connection: a second client replaces peer, which lets one
    // node serve several clients in turn.
    explicit Node(ServerSettings settings = {}) : server(settings) {
        server.RouteSocket("/node", [this](std::unique_ptr<WebSocket> socket, const ServerRequest&) {
            peer = std::move(socket);
            peer->MessageReceived.SubscribeForever([this](const std::string& text) {
                // Both "close " and "flood " have six characters, so substr(6) leaves just the
                // number.
                if (text.starts_with("close ")) {
                    // Sent before the close, so a test can see that the last message still arrives
                    // ahead of the close code.
                    peer->Send("bye");
                    peer->Close(std::stoi(text.substr(6)));
                } else if (text == "drop") {
                    peer->Abort();
                } else if (text.starts_with("flood ")) {
                    for (int i = 0; i < std::stoi(text.substr(6)); ++i) peer->Send(FloodMessage(i));
                } else {
                    lastMessage = text;
                    peer->SendBinary(text);
                }
            });
            peer->Closed.SubscribeForever([this](int code) { closeCode = code; });
        });
        server.Start();
    }
    std::string Address() const { return fmt::format("ws://127.0.0.1:{}/node", server.Port()); }

    // The number comes first, so a test can tell which message it holds. The 64 KiB of filling
    // make 100 messages about 6.5 MB, far more than the waiting limits set in the tests.
    static std::string FloodMessage(int number) { return std::to_string(number) + std::string(64 << 10, 'x'); }

    std::unique_ptr<WebSocket> peer;  ///< outlives the server, whose thread uses it
    Server server;
    std::string lastMessage;  ///< to be read once the connection is closed
    // Written by the server's thread and polled by the test, hence atomic. 0 means that the
    // connection has not closed yet.
    std::atomic<int> closeCode = 0;
};

std::string Address(int port) { return fmt::format("ws://127.0.0.1:{}/", port); }

}  // namespace

TEST(WebSocket, CarriesMessagesInOrder) {
    Node node;
    WebSocketClient client(node.Address());
    Recorder record(client);
    client.Connect();
    client.Send("sent before it opened");
    std::string large(1 << 20, 'x');
    client.Send(large);
    // The explicit length keeps the zero byte, at which a plain literal would end. The bytes are
    // not valid UTF-8 either, so they could not travel as text.
    client.SendBinary(std::string("\0\xff", 2));
    ASSERT_TRUE(record.WaitFor(4));
    EXPECT_TRUE(client.IsOpen());
    // Compared inside EXPECT_TRUE, because a failing EXPECT_EQ would print the whole megabyte.
    EXPECT_TRUE(record.events == std::vector<std::string>({"opened", "sent before it opened", large, {"\0\xff", 2}}));
}

TEST(WebSocket, BringsCloseCodesUnchangedAfterTheLastMessage) {
    Node node;
    // 4001 and 4008 lie in the range from 4000 to 4999 that the protocol leaves to applications;
    // the others are registered codes.
    for (int code : {1000, 1012, 1013, 4001, 4008}) {
        WebSocketClient client(node.Address());
        Recorder record(client);
        client.Connect();
        client.Send(fmt::format("close {}", code));
        ASSERT_TRUE(record.WaitFor(3));
        EXPECT_THAT(record.events, ElementsAre("opened", "bye", fmt::format("closed {}", code)));
        EXPECT_FALSE(client.IsOpen());
    }
}

TEST(WebSocket, BringsTheCloseCodeOfAPeerThatHangsUpAtOnce) {
    std::atomic<int> code = 0;
    std::unique_ptr<WebSocket> peer;
    Server server;
    server.RouteSocket("/", [&](std::unique_ptr<WebSocket> socket, const ServerRequest&) {
        peer = std::move(socket);
        peer->Closed.SubscribeForever([&](int closed) { code = closed; });
    });
    server.Start();
    // Whether the server reads the frame before it notices the break is a matter of timing, so one
    // success would prove little.
    for (int attempt = 0; attempt < 20; ++attempt) {
        // Without this the 4001 of the attempt before would satisfy the wait at once.
        code = 0;
        auto connection = RawConnection::ToWebSocket(server.Port());
        // The last two bytes carry the code in network order: 0x0F * 256 + 0xA1 = 3840 + 161 =
        // 4001. The length is given because the literal contains zero bytes.
        connection.Send(std::string_view("\x88\x82\0\0\0\0\x0F\xA1", 8));
        connection.Reset();
        ASSERT_TRUE(Eventually([&] { return code != 0; }));
        EXPECT_EQ(code, 4001);
    }
}

TEST(WebSocket, ACloseGoesOutAlthoughItsOwnerIsGone) {
    Node node;
    {
        WebSocketClient client(node.Address());
        Recorder record(client);
        client.Connect();
        ASSERT_TRUE(record.WaitFor(1));
        client.Send("last");
        // The client is destroyed right after this call, without another Dispatch, so both the
        // message and the close have to leave without their owner's help.
        client.Close(4005);
    }
    EXPECT_TRUE(Eventually([&] { return node.closeCode == 4005; }));
    // Read only after closeCode was seen: the node stores the message first, and the atomic makes
    // that write visible here.
    EXPECT_EQ(node.lastMessage, "last");
}

TEST(WebSocket, RaisesNothingOutsideDispatch) {
    Node node;
    WebSocketClient client(node.Address());
    Recorder record(client);
    client.Connect();
    // IsOpen changes without Dispatch, whereas the "opened" event goes on waiting.
    ASSERT_TRUE(Eventually([&] { return client.IsOpen(); }));
    EXPECT_THAT(record.events, ElementsAre());
    client.Send("close 1000");
    ASSERT_TRUE(Eventually([&] { return !client.IsOpen(); }));
    EXPECT_THAT(record.events, ElementsAre());
    // Abort drops what still waits, so even the Dispatch after it raises nothing.
    client.Abort();
    client.Dispatch();
    EXPECT_THAT(record.events, ElementsAre());
}

TEST(WebSocket, AHandlerMayDestroyItsSocket) {
    Node node;
    auto client = std::make_unique<WebSocketClient>(node.Address());
    int messages = 0;
    client->MessageReceived.SubscribeForever([&](const std::string&) {
        ++messages;
        // Destroys the socket while its own Dispatch is still running. Dispatch must therefore not
        // touch the socket once a handler has returned, and the echoes still waiting are never
        // raised.
        client.reset();
    });
    client->Connect();
    for (int i = 0; i < 10; ++i) client->Send("again");
    EXPECT_TRUE(Eventually([&] {
        if (client) client->Dispatch();
        return !client;
    }));
    EXPECT_EQ(messages, 1);
}

TEST(WebSocket, TellsWhenAConnectionBreaksOrNeverIs) {
    Node node;
    // The temporary peer is gone at the end of this statement; only its port number is kept, and
    // connecting to it has to fail.
    int deadPort = RawPeer([](RawConnection&) {}).port;
    RawPeer rude([](RawConnection& connection) {
        connection.ReadUntil("\r\n\r\n");
        // A valid HTTP answer, but a handshake succeeds only with status 101.
        connection.Send("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
    });
    // Reads and never answers, so only the handshake timeout can end this connection.
    RawPeer silent([](RawConnection& connection) { connection.ReadAll(); });
    for (auto& [address, isOpened] : {
             std::pair<std::string, bool>{node.Address(), true},
             {node.Address() + "/unknown", false},
             {Address(deadPort), false},
             {Address(rude.port), false},
             {Address(silent.port), false},
         }) {
        // Only the silent peer gets a short timeout; a busy machine may be slow with the others.
        double patience = address == Address(silent.port) ? 0.2 : 30;
        WebSocketClient client(address, {.handshakeTimeout = patience, .maxMessageBytes = 1000});
        Recorder record(client);
        client.Connect();
        // Queued before the outcome is known. Only the node on its right path ever receives it,
        // and its Abort turns an open connection into 1006.
        client.Send("drop");
        // "failed" and "closed 1006" are always expected; an opened connection adds "opened", so
        // true gives 2 + 1 = 3.
        ASSERT_TRUE(record.WaitFor(2 + isOpened)) << address;
        if (isOpened) {
            EXPECT_THAT(record.events, ElementsAre("opened", "failed", "closed 1006"));
        } else {
            EXPECT_THAT(record.events, ElementsAre("failed", "closed 1006")) << address;
        }
    }

    WebSocketClient client(node.Address(), {.maxMessageBytes = 1000});
    Recorder record(client);
    client.Connect();
    // One byte over the limit of 1000: the connection fails and the message never shows up among
    // the events.
    client.Send(std::string(1001, 'x'));
    ASSERT_TRUE(record.WaitFor(3));
    EXPECT_THAT(record.events, ElementsAre("opened", "failed", "closed 1006"));
}

TEST(WebSocket, AHostThatIsNotFoundHoldsUpNobodyElse) {
    Node node;
    auto lost = std::make_unique<WebSocketClient>("ws://slow.example/");
    lost->Connect();
    ASSERT_TRUE(Eventually([] { return test::SlowLookup::isAsked.load(); }));
    // Destroying the client must not wait for the lookup, which is still unanswered here.
    lost.reset();

    WebSocketClient client(fmt::format("ws://localhost:{}/node", node.server.Port()));
    Recorder record(client);
    client.Connect();
    ASSERT_TRUE(record.WaitFor(1));
    EXPECT_THAT(record.events, ElementsAre("opened"));
    EXPECT_FALSE(test::SlowLookup::hasAnswered);
    // Comes last, since the check above has to run while the slow lookup is still held back.
    test::SlowLookup::mayAnswer = true;
}

TEST(WebSocket, RefusesOtherAddresses) {
    // In turn: nothing at all, a wrong scheme, no scheme, and a scheme without a host. The
    // constructor itself throws, so no Connect is needed.
    for (const char* address : {"", "http://127.0.0.1/", "127.0.0.1:80", "wss://"}) {
        EXPECT_THROW(WebSocketClient{address}, std::invalid_argument) << address;
    }
}

// The client buffers a megabyte and stops reading, so the flood piles up at its sender.
TEST(WebSocket, AFloodIsHeldUpAndNotLost) {
    Node node;
    WebSocketClient client(node.Address(), {.maxWaitingBytes = 1 << 20});
    Recorder record(client);
    client.Connect();
    client.Send("flood 100");
    // "opened" and 100 messages. They are numbered from 0, so the last is 99.
    ASSERT_TRUE(record.WaitFor(101));
    EXPECT_EQ(record.events.back(), Node::FloodMessage(99));
}

// The owner never looks at its messages, which are empty or have one byte.
TEST(WebSocket, WhatWaitsIsCountedAsWhatItHolds) {
    // Pairs a limit with the memory the process may gain under it: 3 MiB for a limit of 1 MiB, and
    // 200 KiB for the limit of 8 KiB in maxStrangerBytes.
    for (const auto& [settings, mostBytes] : {
             std::pair{WebSocketSettings{.maxWaitingBytes = 1 << 20}, 3 << 20},
             {WebSocketSettings{.maxStrangerBytes = 8 << 10}, 200 << 10},
         }) {
        Server server({.runsOnMainThread = true, .webSockets = settings});
        std::unique_ptr<WebSocket> peer;
        server.RouteSocket("/",
                           [&](std::unique_ptr<WebSocket> socket, const ServerRequest&) { peer = std::move(socket); });
        server.Start();
        // The server works on the main thread, which is this one, so the callback has to run the
        // posted work until the route has handed over the socket.
        auto connection = RawConnection::ToWebSocket(server.Port(), [&] {
            EXPECT_TRUE(Eventually([&] {
                MainThread::RunPosted();
                return peer != nullptr;
            }));
        });
        // The bytes that glibc's allocator has in use. Taken before frames is built, which is why
        // the bound below adds the size of frames.
        const size_t before = mallinfo2().uordblks;
        std::string frames;
        // Odd turns add an empty message of 6 bytes, even turns one of 7 with a single byte of
        // content. The 50,000 messages hold only 25,000 bytes of content, so a count of content
        // alone would never reach the limit of 1 MiB.
        for (int i = 0; i < 50'000; ++i)
            frames += i % 2 ? std::string("\x82\x80\0\0\0\0", 6) : std::string("\x82\x81\0\0\0\0x", 7);
        // Send may block once the server stops reading, so it gets a thread of its own.
        std::thread flood([&] { connection.Send(frames); });
        std::this_thread::sleep_for(std::chrono::milliseconds(500));
        EXPECT_LT(mallinfo2().uordblks, before + frames.size() + size_t(mostBytes));
        // Has to come before the join: dropping the connection releases a Send that is still
        // blocked, which join would otherwise wait for.
        peer.reset();
        flood.join();
    }
}

TEST(WebSocket, APeerThatTakesNothingIsDropped) {
    Node node({.webSockets = {.maxWaitingBytes = 1 << 20}});
    WebSocketClient client(node.Address(), {.maxWaitingBytes = 1000});
    client.Connect();
    // 500 messages of 64 KiB are over 31 MiB, and this client never calls Dispatch. They pile up
    // at the node, which has to give up at its limit of 1 MiB.
    client.Send("flood 500");
    EXPECT_TRUE(Eventually([&] { return node.closeCode == 1006; }));
}

}  // namespace engine
