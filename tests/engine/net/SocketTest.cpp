// The network over real sockets: first within one process, then with a process for each player.
#include "engine/frame/FrameLoop.h"
#include "engine/net/transport/SocketTransport.h"
#include "tests/engine/net/Room.h"
#include "tests/support/ChildProcess.h"
#include "tests/support/EncryptedServer.h"
#include "tests/support/RawPeer.h"
#include "tests/support/UdpRelay.h"

#include <arpa/inet.h>
#include <enet/enet.h>
#include <malloc.h>
#include <unistd.h>

#include <filesystem>
#include <random>
#include <thread>

using namespace engine;
using namespace engine::test;
using testing::StartsWith;

namespace {

/// Runs frames in real time until the condition holds.
template <class Condition>
bool Play(Condition condition, double atMost = 20) {
    // Runs a frame before it asks, so the condition sees fresh state. A condition that stays false
    // turns this into a wait of the given time during which the network keeps running.
    for (double end = Time::Real() + atMost; Time::Real() < end;) {
        FrameLoop::RunFrame();
        if (condition()) return true;
        // Gives sockets, threads and child processes time to work, instead of spinning through
        // frames.
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return false;
}

enum class Kind { Udp, WebSocket };

// The test framework uses this text in the names of the tests, so it may contain only letters,
// digits and underscores.
void PrintTo(Kind kind, std::ostream* out) { *out << (kind == Kind::Udp ? "Udp" : "WebSocket"); }

/// A server, or a client, on sockets.
struct SocketPeer : Peer {
    SocketPeer() : Peer(std::make_unique<SocketTransport>()) {
        settings.listenAddress = "127.0.0.1";
        settings.disconnectTimeoutMs = 5000;
    }
    // The manager belongs to a scene object and outlives the peer, so the sockets are closed here
    // and not left open for the next test.
    ~SocketPeer() { transport.Stop(); }

    // The cast holds because the constructor put this very type there. A test that replaces the
    // manager's transport would leave both references dangling.
    SocketTransport& transport = static_cast<SocketTransport&>(*manager.transport);
    SocketSettings& settings = transport.settings;
};

class Sockets : public testing::TestWithParam<Kind> {
protected:
    // The ports are asked of the running server, so this must come before the client starts.
    void Start() {
        ASSERT_TRUE(server.manager.StartServer());
        client.settings.useWebSockets = GetParam() != Kind::Udp;
        client.settings.address = "localhost";
        client.settings.port = GetParam() == Kind::Udp ? server.transport.UdpPort() : server.transport.WebSocketPort();
    }

    SocketPeer server, client;
};
INSTANTIATE_TEST_SUITE_P(, Sockets, testing::Values(Kind::Udp, Kind::WebSocket), testing::PrintToStringParamName());

TEST_P(Sockets, CarryLongMessagesAndLastWords) {
    Start();
    ASSERT_TRUE(client.manager.StartClient());
    ASSERT_TRUE(Play([&] { return client.manager.IsConnectedClient(); }));
    Ref<Room> room = roomTemplate.Instantiate().Get<Room>();
    server.manager.Spawn(*room, 1);
    room->Show(1);
    ASSERT_TRUE(Play([&] { return client.Copy(); }));

    // 614400 bytes on the wire, far more than the 65507 that fit into one UDP datagram, so the
    // message must be split and put together again.
    std::string text(300 * 1024, 'x');  // twice as long on the wire
    room->HearClientRpc(text);
    client.Copy()->SayServerRpc(1, text);
    // Two entries on each side: the spawn and the call.
    ASSERT_TRUE(Play([&] { return room->log.size() == 2 && client.Copy()->log.size() == 2; }));
    EXPECT_EQ(room->log.back(), "1 says 1 " + text);
    EXPECT_EQ(client.Copy()->log.back(), "hears " + text);

    server.manager.DisconnectClient(1, "kicked");
    // Waits for the client to stop by itself, which it does once the server's dismissal has
    // arrived.
    ASSERT_TRUE(Play([&] { return !client.manager.IsListening(); }));
    EXPECT_EQ(client.manager.DisconnectReason(), "kicked");
    EXPECT_EQ(client.manager.transport->lastDisconnect, DisconnectEvent::ClosedByRemote);

    // Again, but the client sends a message just before it disconnects.
    ASSERT_TRUE(client.manager.StartClient());
    ASSERT_TRUE(Play([&] { return client.manager.IsConnectedClient(); }));
    room = roomTemplate.Instantiate().Get<Room>();
    server.manager.Spawn(*room);
    // The server has kept running, so the same client comes back as number 2.
    room->Show(2);
    ASSERT_TRUE(Play([&] { return client.Copy(); }));
    client.Copy()->SayServerRpc(2, "leaving");
    client.manager.Shutdown();
    // Both ends must be through before the log is read, since the last message travels with the
    // goodbye.
    ASSERT_TRUE(Play([&] { return !client.manager.IsListening() && server.manager.ConnectedClients().empty(); }));
    EXPECT_EQ(room->log.back(), "2 says 2 leaving");
}

TEST_P(Sockets, FailInTimeAndSayWhy) {
    Start();
    ASSERT_TRUE(client.manager.StartClient());
    ASSERT_TRUE(Play([&] { return client.manager.IsConnectedClient(); }));
    // Breaks the connection below the manager, without a reason from the server. The event
    // therefore differs from the one after a kick.
    client.transport.DropClient();
    ASSERT_TRUE(Play([&] { return !client.manager.IsListening(); }));
    EXPECT_EQ(client.manager.transport->lastDisconnect, DisconnectEvent::ClosedRemoteConnection);

    // Takes the server away, so that the next start finds nobody at the port.
    server.manager.Shutdown(true);
    ASSERT_TRUE(Play([&] { return !server.manager.IsListening(); }));
    client.settings.connectTimeoutMs = 100;
    double start = Time::Real();
    ASSERT_TRUE(client.manager.StartClient());
    ASSERT_TRUE(Play([&] { return !client.manager.IsListening(); }));
    // Two attempts of 100 ms make 0.2 s; the bound leaves a little room for rounding.
    EXPECT_GE(Time::Real() - start, 0.19) << "two attempts";
    EXPECT_EQ(client.manager.transport->lastDisconnect, DisconnectEvent::MaxConnectionAttempts);

    if (GetParam() != Kind::Udp) return;
    client.settings.address = "::1";
    // Longer than the 20 seconds that Play waits, so the test passes only if the start fails at
    // once and not by its timeout.
    client.settings.connectTimeoutMs = 60'000;
    ASSERT_TRUE(client.manager.StartClient());
    EXPECT_TRUE(Play([&] { return !client.manager.IsListening(); })) << "there is no address to wait for";
}

TEST(UdpLine, ResendsOnceASecondWhileNothingArrives) {
    using namespace std::chrono_literals;
    const auto clock = std::make_shared<SteppedClock>();
    Time::UseClock(clock);
    // Engine time and real time are kept apart: the clock moves by the given seconds, while the
    // sockets and the relay get 15 ms of real time.
    const auto runFrame = [&](double seconds) {
        FrameLoop::RunFrame();
        std::this_thread::sleep_for(15ms);
        clock->Advance(seconds);
    };
    // Ten frames make a second of engine time and take about 0.15 s of real time.
    const auto runFast = [&](int seconds) {
        for (int i = 0; i < seconds * 10; ++i) runFrame(0.1);
    };

    SocketPeer server, client;
    // Must be longer than the 30 seconds of silence below, or both sides would give up the
    // connection.
    server.settings.disconnectTimeoutMs = client.settings.disconnectTimeoutMs = 60'000;
    ASSERT_TRUE(server.manager.StartServer());
    UdpRelay relay(server.transport.UdpPort(), 0ms, 0);
    client.settings.address = UdpRelay::Host;
    // The relay is reached under its own address but with the server's port number.
    client.settings.port = server.transport.UdpPort();
    ASSERT_TRUE(client.manager.StartClient());
    while (!client.manager.IsConnectedClient()) runFrame(0.015);
    Ref<Room> room = roomTemplate.Instantiate().Get<Room>();
    server.manager.Spawn(*room);
    room->Show(1);
    while (!client.Copy()) runFrame(0.015);

    // Lets nothing through until it is ended below; an hour is just longer than the test.
    relay.StandStill(1h);
    // Leaves one unacknowledged message in each direction, for without one there would be nothing
    // to resend.
    room->HearClientRpc("news");
    client.Copy()->SayServerRpc(0, "news");
    runFast(20);
    // The first 20 seconds are not counted, so that only the steady pace of a long silence is
    // measured.
    const int lost = relay.LostPackets();
    runFast(10);
    // One a second from two sides makes about 20 in ten seconds; 14 allows for some jitter.
    EXPECT_GE(relay.LostPackets() - lost, 14) << "one a second from each side";
    relay.StandStill(0s);
    while (client.Copy()->log.back() != "hears news" || room->log.back() != "1 says 0 news") runFrame(0.015);
}

TEST(SocketServer, RefusesAPortThatIsTaken) {
    SocketPeer first, second;
    LogRecorder log;
    ASSERT_TRUE(first.manager.StartServer());
    // The UDP and the WebSocket port are tried one at a time, so each is shown to block the start
    // alone.
    second.settings.udpPort = first.transport.UdpPort();
    EXPECT_TRUE(second.transport.ArePortsTaken());
    EXPECT_FALSE(second.manager.StartServer());
    EXPECT_TRUE(log.Contains("Another program uses UDP port"));
    // Port 0 asks the system for a free one, which takes this conflict away before the next is
    // tried.
    second.settings.udpPort = 0;
    second.settings.webSocketPort = first.transport.WebSocketPort();
    EXPECT_TRUE(second.transport.ArePortsTaken());
    EXPECT_FALSE(second.manager.StartServer());
    second.settings.webSocketPort = 0;
    EXPECT_FALSE(second.transport.ArePortsTaken());
    // The two refused starts must leave nothing behind that would prevent this one.
    EXPECT_TRUE(second.manager.StartServer());
}

TEST(SocketServer, TakesNoBodies) {
    SocketPeer server;
    ASSERT_TRUE(server.manager.StartServer());
    auto connection = RawConnection::To(server.transport.WebSocketPort());
    // Announces 1000 bytes and sends none, so the answer has to come from the header alone. A
    // server that waited for the body would not reply.
    connection.Send("POST / HTTP/1.1\r\nHost: here\r\nContent-Length: 1000\r\n\r\n");
    EXPECT_THAT(connection.ReadUntil("\r\n\r\n"), StartsWith("HTTP/1.1 413"));
}

TEST(SocketServer, LetsNewcomersInDuringConnectsThatNobodyFollowsUp) {
    SocketPeer server, client;
    ASSERT_TRUE(server.manager.StartServer());
    const int flooder = socket(AF_INET, SOCK_DGRAM, 0);
    sockaddr_in from = RawConnection::Loopback(0), to = RawConnection::Loopback(server.transport.UdpPort());
    // Another loopback address than the usual one, so the flood and the real client do not share a
    // source.
    from.sin_addr.s_addr = inet_addr("127.0.0.2");
    ASSERT_EQ(bind(flooder, reinterpret_cast<sockaddr*>(&from), sizeof from), 0);
    // ENet's header for no peer yet, and its connect command: one channel, and an id of its own in word 11.
    uint32_t connect[13] = {htonl(0x8FFF0000), htonl(0x82FF0001), htonl(0x0000FFFF),
                            htonl(1400),       htonl(32768),      htonl(1)};
    // More than the 4095 peers that a single ENet host can hold.
    for (uint32_t i = 0; i < 4200; ++i) {
        // A new id each time, since ENet takes a connect with a known id from the same address for
        // a repeat and drops it.
        connect[11] = i;
        sendto(flooder, connect, sizeof connect, 0, reinterpret_cast<sockaddr*>(&to), sizeof to);
        // Lets the server empty its socket now and then, or most of the flood would be lost in a
        // full buffer and test nothing.
        if (i % 100 == 0) Play([] { return false; }, 0.004);
    }
    // An answer proves that the server understood the packets as connects. The flag keeps the test
    // from hanging if there is none.
    EXPECT_GT(recv(flooder, connect, sizeof connect, MSG_DONTWAIT), 0) << "these are connects";
    close(flooder);
    client.settings.port = server.transport.UdpPort();
    ASSERT_TRUE(client.manager.StartClient());
    EXPECT_TRUE(Play([&] { return client.manager.IsConnectedClient(); }));
}

TEST(SocketServer, MakesNoRoomForFragmentsThatAreOnlyAnnounced) {
    SocketPeer server;
    ASSERT_TRUE(server.manager.StartServer());
    // A real ENet host does the handshake, so the server knows this peer and looks at the
    // fragments that follow.
    ENetHost* host = enet_host_create(nullptr, 1, 1, 0, 0);
    const ENetAddress address{htonl(INADDR_LOOPBACK), server.transport.UdpPort()};
    const ENetPeer* stranger = enet_host_connect(host, &address, 1, 0);
    ENetEvent event;
    ASSERT_TRUE(Play([&] { return enet_host_service(host, &event, 0) > 0; }));
    enet_host_flush(host);  // the last word of the handshake

    // Adds the blocks that are mapped separately, because large allocations do not count among the
    // ordinary ones.
    const auto memory = [] { return mallinfo2().uordblks + mallinfo2().hblkhd; };
    const size_t before = memory();
    sockaddr_in to = RawConnection::Loopback(server.transport.UdpPort());
    // Each number starts another reliable message, of which just the first fragment is sent.
    for (uint16_t number = 1; number <= 500; ++number) {
        struct {
            uint16_t peer;
            ENetProtocolSendFragment fragment;
            uint8_t data;
        } ENET_PACKED datagram{htons(stranger->outgoingPeerID | stranger->outgoingSessionID << 12), {}, 0};
        datagram.fragment.header = {ENET_PROTOCOL_COMMAND_SEND_FRAGMENT, 0, htons(number)};
        datagram.fragment.startSequenceNumber = htons(number);
        datagram.fragment.dataLength = htons(sizeof datagram.data);
        // ENet keeps one bit for each announced fragment. For 1 << 20 of them that is 128 KiB a
        // message, or 62.5 MiB for all 500, against the 10 MiB allowed below.
        datagram.fragment.fragmentCount = htonl(1 << 20);
        datagram.fragment.totalLength = htonl(1);
        // Sent from the host's own socket, because the server checks that a peer's packets come
        // from its address and port.
        sendto(host->socket, &datagram, sizeof datagram, 0, reinterpret_cast<sockaddr*>(&to), sizeof to);
    }
    Play([] { return false; }, 0.2);
    EXPECT_LT(memory(), before + (10 << 20));
    enet_host_destroy(host);
}

TEST(SocketClient, RefusesAServerThatNobodyVouchesFor) {
    // The process id keeps test runs at the same time from writing the same file.
    std::string certificate = testing::TempDir() + "certificate-" + std::to_string(getpid());
    WriteCertificate(certificate);
    EncryptedServer server(certificate);
    SocketPeer client;
    client.settings.useWebSockets = client.settings.useEncryption = true;
    client.settings.address = "localhost";
    client.settings.port = server.Port();
    ASSERT_TRUE(client.manager.StartClient());
    ASSERT_TRUE(Play([&] { return !client.manager.IsListening(); }));
    // The event has to name the certificate as the cause, so that it cannot be mistaken for a
    // server that is out of reach.
    EXPECT_EQ(client.manager.transport->lastDisconnect, DisconnectEvent::AuthenticationFailure);
    std::filesystem::remove(certificate);
}

// A player in a child process: connects with the port and the ticket that it is sent, and reports what it sees.
int RunPlayer(LinePipe& test, bool useWebSockets) {
    SocketPeer player;
    player.settings.useWebSockets = useWebSockets;
    // Must match the server's setting, which is part of the configuration hash.
    player.manager.config.connectionApproval = true;
    std::string order;
    // The parent sends two lines, first the port and then the ticket. Without them in time the
    // process ends with 1.
    if (!Play([&] { return test.Hear(order); })) return 1;
    player.settings.port = uint16_t(std::stoi(order));
    if (!Play([&] { return test.Hear(order); })) return 1;
    player.manager.connectionData.assign(order.begin(), order.end());
    player.manager.StartClient();
    // Counts the log entries already passed on, so each is reported once. It goes back to 0 while
    // there is no replica, since the next one starts a new log.
    size_t told = 0;
    bool isOver = Play([&] {
        if (Ref<Room> room = player.Copy()) {
            for (; told < room->log.size(); ++told) test.Say(room->log[told]);
            // Lines that come after the ticket are read only while a room is visible, one a frame,
            // and go to the server as calls with the number 0.
            if (test.Hear(order)) room->SayServerRpc(0, order);
        } else {
            told = 0;
        }
        return !player.manager.IsListening();
    });
    // Said only if the client has really stopped, not if the time ran out, so the parent's test
    // then sees "nothing".
    if (isOver) test.Say("out: " + player.manager.DisconnectReason());
    Play([] { return false; });  // until it is killed
    return 0;
}

class PlayerProcesses : public testing::TestWithParam<Kind> {
protected:
    // The parent's handle on a child. Its lines go through the pipe to the function above, and
    // what the child says comes back through Next.
    struct Player : ChildProcess {
        explicit Player(bool useWebSockets)
            : ChildProcess([=](LinePipe& test) { return RunPlayer(test, useWebSockets); }) {}

        void Start(uint16_t port, const std::string& ticket) {
            Say(std::to_string(port));
            Say(ticket);
        }
        // Runs the parent's own frames while it waits, because the server lives in this process
        // and must keep answering. After 20 seconds it returns a word that makes a failed
        // comparison readable.
        std::string Next() {
            std::string line;
            return Play([&] { return Hear(line); }) ? line : "nothing";
        }
    };

    // Sends up to 1199 random bytes from each of 200 sockets, as datagrams or as connections that
    // never make a proper request.
    void SendNoise(uint16_t port) {
        bool isUdp = GetParam() == Kind::Udp;
        std::mt19937 random(7);
        sockaddr_in address{AF_INET, htons(port), {htonl(INADDR_LOOPBACK)}, {}};
        for (int i = 0; i < 200; ++i) {
            int noise = socket(AF_INET, isUdp ? SOCK_DGRAM : SOCK_STREAM, 0);
            // For UDP this only sets the destination, while for TCP the server has to accept, so a
            // failure here means that it has stopped listening.
            if (connect(noise, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0) ADD_FAILURE();
            Bytes bytes(random() % 1200);
            for (uint8_t& byte : bytes) byte = uint8_t(random());
            (void)!send(noise, bytes.data(), bytes.size(), MSG_NOSIGNAL);
            close(noise);
        }
    }

    // Declared before the players, whose initializers read it.
    bool useWebSockets = GetParam() == Kind::WebSocket;
    // Forked before the server starts, since a child inherits the parent's state.
    Player anna{useWebSockets}, boris{useWebSockets}, clara{useWebSockets}, thief{useWebSockets};
};
INSTANTIATE_TEST_SUITE_P(, PlayerProcesses, testing::Values(Kind::Udp, Kind::WebSocket),
                         testing::PrintToStringParamName());

TEST_P(PlayerProcesses, PlayTogetherAndApart) {
    SocketPeer server;
    // Short, because over UDP the server learns of a killed process only by its silence.
    server.settings.disconnectTimeoutMs = 1000;
    server.manager.config.connectionApproval = true;
    server.manager.approve = [](ClientId, Bytes ticket) -> Task<std::optional<std::string>> {
        // Judges by the first letter: "ticket" is let in and "stolen" is refused. The ticket must
        // not be empty.
        co_return ticket.front() == 't' ? std::nullopt : std::optional("ticket_invalid");
    };
    ASSERT_TRUE(server.manager.StartServer());
    uint16_t port = useWebSockets ? server.transport.WebSocketPort() : server.transport.UdpPort();
    Ref<Room> first = roomTemplate.Instantiate().Get<Room>(), second = roomTemplate.Instantiate().Get<Room>();
    server.manager.Spawn(*first);
    server.manager.Spawn(*second);
    // Different values, so that the first line a player reports tells which room it was shown.
    first->players.Set(1);
    second->players.Set(2);
    // Starts a player, waits until the server counts one client more, shows it the room and
    // returns the first line it reports.
    auto join = [&](Player& player, Room& room) {
        size_t before = server.manager.ConnectedClients().size();
        player.Start(port, "ticket");
        EXPECT_TRUE(Play([&] { return server.manager.ConnectedClients().size() > before; }));
        // The newest client is the last in the list. Its id is not assumed, since refused
        // connections use up ids too.
        room.Show(server.manager.ConnectedClients().back());
        return player.Next();
    };
    EXPECT_EQ(join(anna, *first), "spawn 1");
    EXPECT_EQ(join(boris, *second), "spawn 2");
    thief.Start(port, "stolen");
    EXPECT_EQ(thief.Next(), "out: ticket_invalid");

    // Sent while Anna and Boris are connected and before Clara joins, so both the old connections
    // and the listening port are tested.
    SendNoise(port);
    first->players.Set(3);
    EXPECT_EQ(join(clara, *first), "spawn 3");
    anna.Say("hello");
    ASSERT_TRUE(Play([&] { return first->log.back() == "1 says 0 hello"; }));
    first->HearClientRpc("first");
    second->HearClientRpc("second");
    EXPECT_EQ(anna.Next(), "hears first");
    // Boris sees only the second room, so the call of the first must not come before this line.
    EXPECT_EQ(boris.Next(), "hears second");
    EXPECT_EQ(clara.Next(), "hears first");

    // Ends the process without a goodbye, unlike a shutdown.
    anna.Kill();
    ASSERT_TRUE(Play([&] { return server.manager.ConnectedClients().size() == 2; }));
    // Clara shares the room with the player who is gone and must still be served.
    first->HearClientRpc("after");
    EXPECT_EQ(clara.Next(), "hears after");
    server.manager.Shutdown();
    // The server gave no reason of its own, so the text comes from the layer; only its prefix is
    // compared.
    EXPECT_THAT(clara.Next(), StartsWith("out: [Disconnect Event]"));
}

}  // namespace
