/*
 * Talks to a running server over real sockets and checks the raw bytes that come back. Most tests
 * register routes, start the server, connect to the port it reports and read until it closes the
 * connection, so an empty answer means that it closed without a word. Handlers normally need no
 * frames; with runsOnMainThread they run only while frames do, so those tests must keep frames
 * going while they wait.
 */
#include "engine/server/Server.h"

#include "engine/core/MainThread.h"
#include "tests/support/Frames.h"
#include "tests/support/RawPeer.h"

#include <fmt/format.h>

namespace engine {

using test::RawConnection;

namespace {

// The text in more must be whole header lines, each with its line end, since only the blank line
// that ends the headers is added here. The default asks the server to close after its answer,
// without which ReadAll would have to wait for a timeout.
std::string Get(std::string_view path, std::string_view more = "Connection: close\r\n") {
    return fmt::format("GET {} HTTP/1.1\r\nHost: here\r\n{}\r\n", path, more);
}

}  // namespace

TEST(Server, FindsWhoAnswers) {
    Server server;
    auto name = [](std::string name) {
        // The answer spells out which route was taken, the decoded path and the parameters. The
        // angle brackets mark both ends, so a substring match still compares the whole body.
        return [name](const ServerRequest& request) {
            std::string text = name + request.path;
            for (auto& [key, value] : request.parameters) text += ";" + key + "=" + value;
            return ServerResponse{.body = "<" + text + ">"};
        };
    };
    server.Route("GET", "/", name("root"));
    server.Route("GET", "/players", name("players"));
    server.Route("GET", "/players/{id}", name("player"));
    server.Route("POST", "/players/{id}/name", name("rename"));
    server.Route("GET", "/files/{path...}", name("file"));
    server.Start();

    for (auto& [path, answer] : {
             // Only the first entry names its type, and the others take it over. In a query "+"
             // stays as it is while %20 becomes a space, and a key without "=" has an empty value.
             // The id in the path wins over the one in the query, 12 over 13, and may be empty. A
             // path known only for another method gives 405 instead of 404. Steps up to a parent
             // folder are refused even when they are percent-encoded.
             std::pair{"/", "<root/>"},
             {"/players?name=a+b%20%D0%81&x", "<players/players;name=a+b Ё;x=>"},
             {"/players/12?id=13", "<player/players/12;id=12>"},
             {"/files/Kordel%20A/x.json", "<file/files/Kordel A/x.json;path=Kordel A/x.json>"},
             {"/players/", "<player/players/;id=>"},
             {"/nothing", "HTTP/1.1 404 "},
             {"/players/12/name", "HTTP/1.1 405 "},
             {"/files/../secret", "HTTP/1.1 400 "},
             {"/files/%2e%2e%2fsecret", "HTTP/1.1 400 "},
         }) {
        auto connection = RawConnection::To(server.Port());
        connection.Send(Get(path));
        EXPECT_THAT(connection.ReadAll(), testing::HasSubstr(answer)) << path;
    }
}

TEST(Server, RefusesWhatIsMalformedOrTooBig) {
    Server server({.maxHeaderBytes = 1000, .maxBodyBytes = 1000});
    server.Route("POST", "/", [](const ServerRequest&) { return ServerResponse{}; });
    server.Start();
    for (auto& [request, answer] : {
             // The refused requests do not ask for the connection to be closed, so ReadAll returns
             // only because the server closes it by itself. The last entry has a body of exactly
             // 1000 bytes and is accepted: the limit itself is still allowed.
             std::pair<std::string, std::string>{"this is no request\r\n\r\n", "HTTP/1.1 400 "},
             {"POST / HTTP/1.1\r\nContent-Length: -1\r\n\r\n", "HTTP/1.1 400 "},
             {Get("/", "X: " + std::string(100'000, 'x') + "\r\n"), "HTTP/1.1 431 "},
             {"POST / HTTP/1.1\r\nContent-Length: 1000000\r\n\r\n" + std::string(1'000'000, 'x'), "HTTP/1.1 413 "},
             {"POST / HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n1;" + std::string(1'000'000, 'x'), "HTTP/1.1 400 "},
             {"POST / HTTP/1.1\r\nContent-Length: 1000\r\nConnection: close\r\n\r\n" + std::string(1000, 'x'),
              "HTTP/1.1 200 "},
         }) {
        auto connection = RawConnection::To(server.Port());
        connection.Send(request);
        EXPECT_THAT(connection.ReadAll(), testing::StartsWith(answer)) << request.substr(0, 50);
    }
}

TEST(Server, DropsPeersThatTakeTooLong) {
    Server server({.timeout = 0.05});
    server.Start();
    auto silent = RawConnection::To(server.Port());
    auto slow = RawConnection::To(server.Port());
    slow.Send("GET / HTT");
    // Both the peer that sent nothing and the one that stopped in the middle of a request line are
    // dropped without an answer.
    EXPECT_EQ(silent.ReadAll(), "");
    EXPECT_EQ(slow.ReadAll(), "");
}

TEST(Server, ServesTwoHundredConnectionsAtOnce) {
    Server server;
    server.Route("GET", "/", [](const ServerRequest&) { return ServerResponse{.body = "here"}; });
    server.Start();
    std::vector<RawConnection> connections;
    for (int i = 0; i < 200; ++i) connections.push_back(RawConnection::To(server.Port()));
    for (int round = 0; round < 3; ++round) {  // each connection stays open from one request to the next
        // All requests go out before the first answer is read, so the server has 200 of them open
        // at the same time.
        for (auto& connection : connections) connection.Send(Get("/", ""));
        for (auto& connection : connections) EXPECT_THAT(connection.ReadUntil("here"), testing::EndsWith("here"));
    }
}

TEST(Server, AHandlerThatFailsIsAnErrorOfTheServer) {
    Server server;
    server.Route("GET", "/", [](const ServerRequest&) -> ServerResponse { throw std::runtime_error("secret"); });
    server.Start();
    auto connection = RawConnection::To(server.Port());
    connection.Send(Get("/"));
    // The peer learns that the handler failed, but the text of the exception stays on the server.
    EXPECT_THAT(connection.ReadAll(),
                testing::AllOf(testing::StartsWith("HTTP/1.1 500 "), testing::Not(testing::HasSubstr("secret"))));
}

TEST(Server, HandlersCanRunOnTheMainThread) {
    test::Frames frames;
    // The server lives only inside this lambda, while the second connection is returned and
    // outlives it.
    auto connection = [&] {
        // Declared before the server, so it outlives the handler that refers to it. Once the
        // lambda returns it is gone, and a late call of the handler would write to a dead
        // variable.
        bool isCalled = false;
        Server server({.runsOnMainThread = true});
        server.Route("GET", "/", [&](const ServerRequest&) {
            isCalled = true;
            return ServerResponse{.body = MainThread::IsCurrent() ? "main" : "other"};
        });
        server.Start();
        auto first = RawConnection::To(server.Port());
        first.Send(Get("/"));
        // The handler waits for a frame, so reading the answer without running any would block.
        EXPECT_TRUE(frames.WaitFor([&] { return isCalled; }));
        EXPECT_THAT(first.ReadAll(), testing::EndsWith("main"));

        auto second = RawConnection::To(server.Port());
        second.Send(Get("/"));
        // Gives the server time to read the request and queue it for the main thread. No frame
        // runs in between, so it is still waiting when the server is destroyed.
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        return second;
    }();
    frames.Run(2);  // the second request finds its server gone
    EXPECT_EQ(connection.ReadAll(), "");
}

TEST(Server, GivesAPeerThatNeverPausesOneTurnInAFrame) {
    test::Frames frames;
    std::unique_ptr<WebSocket> peer;
    int messages = 0;
    Server server({.runsOnMainThread = true});
    server.RouteSocket("/", [&](std::unique_ptr<WebSocket> socket, const ServerRequest&) {
        // The handler receives ownership of the socket; without this move it would be destroyed as
        // soon as the handler returns.
        peer = std::move(socket);
        peer->MessageReceived.SubscribeForever([&](const std::string&) { ++messages; });
    });
    server.Start();
    // The route also runs on the main thread, so frames have to run while the connection is being
    // opened.
    auto connection = RawConnection::ToWebSocket(server.Port(), [&] { frames.WaitFor([&] { return bool(peer); }); });
    constexpr int count = 20'000;
    std::string flood;
    // The length is given because the text contains zero bytes, at the first of which append would
    // otherwise stop.
    for (int i = 0; i < count; ++i) flood.append("\x81\x81\0\0\0\0x", 7);
    connection.Send(flood);
    int mostInAFrame = 0, before = 0;
    ASSERT_TRUE(frames.WaitFor([&] {
        // Counts what arrived since the last check: with 300 messages before and 450 now, this
        // turn brought 150, and before becomes 450.
        mostInAFrame = std::max(mostInAFrame, messages - std::exchange(before, messages));
        return messages == count;
    }));
    // With at most 499 messages in a turn, the 20000 are spread over at least 41 turns, which
    // leaves the rest of the frame time to run.
    EXPECT_LT(mostInAFrame, 500);
}

TEST(Server, SaysThatItIsFullUntilSilentPeersHaveTimedOut) {
    // Atomic, as the log line may come from a thread of the server. Once set it stays set,
    // whatever is logged afterwards.
    std::atomic<bool> hasWarned = false;
    const auto listening = Log::Received().Subscribe(
        [&](const LogLine& line) { hasWarned = hasWarned || line.message.ends_with("it is full with 1"); });
    Server server({.idleTimeout = 1, .maxConnections = 1});
    server.Start();
    // Takes the only place there is, so the next connection is closed unanswered.
    auto silent = RawConnection::To(server.Port());
    EXPECT_EQ(RawConnection::To(server.Port()).ReadAll(), "");
    // Checked right after the refused connection has ended, so the warning has to be logged before
    // that connection is closed.
    EXPECT_TRUE(hasWarned);
    EXPECT_EQ(silent.ReadAll(), "");
}

TEST(Server, SaysWhyItCannotListen) {
    Server first;
    first.Start();
    // Gives the message of the exception, or an empty text if the server could start, which none
    // of the expected beginnings match.
    const auto problem = [](ServerSettings settings) -> std::string {
        try {
            Server(std::move(settings)).Start();
            return "";
        } catch (const std::exception& error) {
            return error.what();
        }
    };
    EXPECT_THAT(problem({.port = first.Port()}), testing::StartsWith("Another program uses TCP port "));
    // Well formed, but from a range reserved for documentation, so no machine should have it.
    EXPECT_THAT(problem({.address = "192.0.2.1"}), testing::StartsWith("192.0.2.1 is not an address of this machine"));
    // Host names are not looked up, and IPv6 addresses are refused with the same message.
    EXPECT_THAT(problem({.address = "my-pc"}), testing::StartsWith("my-pc is not an IPv4 address"));
    EXPECT_THAT(problem({.address = "::1"}), testing::StartsWith("::1 is not an IPv4 address"));
}

}  // namespace engine
