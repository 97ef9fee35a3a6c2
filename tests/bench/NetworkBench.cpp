// What the network costs: our stream against ENet alone, a thousand variables, and a hundred rooms over UDP.
#include "engine/frame/FrameLoop.h"
#include "engine/net/Network.h"
#include "engine/net/NetworkStream.h"
#include "engine/net/transport/SocketTransport.h"
#include "engine/scene/Scenes.h"
#include "tests/bench/support/Swarm.h"

#include <benchmark/benchmark.h>
#include <enet/enet.h>

#include <chrono>
#include <thread>

using namespace engine;

namespace {

using Clock = std::chrono::steady_clock;

// Measures message throughput between two ends in one process, first with bare ENet and then with
// NetworkManager over SocketTransport, and after that the server's cost for a thousand players.
// PositionVariables replaces the sockets by a transport that only counts bytes, while HundredRooms
// drives real sockets from a child process. The managed benchmarks share MakeManager, Remove and
// the static state of Mover, so they have to run one after the other.
constexpr int messages = 20'000;
constexpr int messageBytes = 64;
constexpr int players = 1000;
constexpr int playersPerRoom = 10;
constexpr auto tick = test::Swarm::Tick;
constexpr uint32_t everyFrame = 1'000'000;  ///< a tick rate that no frame rate reaches

// The player object of these benchmarks. Its owner writes position and the server writes place, so
// the two variables exercise opposite directions.
class Mover : public NetworkBehaviour {
public:
    void OnSpawn() override { all.push_back(*this); }

    NetworkVariable<Vector3> position{*this, "position", Zero, WrittenBy::Owner};
    NetworkVariable<Vector3> place{*this, "place"};
    ServerCall<Bytes> SendServerRpc{*this, 1, &Mover::OnSend};

    // In order of spawning, which the room arithmetic in MakeManager relies on.
    static inline std::vector<Ref<Mover>> all;
    // Shared by both ends, since they live in one process: the server's handler raises it and the
    // sending loop waits on it.
    static inline int received = 0;

private:
    void OnSend(const Bytes&) { ++received; }
};

const Template moverTemplate("Mover", [](SceneObject& root) { root.Add<Mover>(); });

NetworkManager& MakeManager(std::unique_ptr<NetworkTransport> transport) {
    // The list is static and would otherwise still hold the movers of the previous benchmark.
    Mover::all.clear();
    auto& manager = SceneObject::Create("Network").Add<NetworkManager>();
    manager.config.playerTemplate = &moverTemplate;
    manager.transport = std::move(transport);
    // Rooms fill one after the other; everybody in one sees the others.
    manager.ClientConnected().SubscribeForever([&](ClientId client) {
        auto& all = Mover::all;
        if (!manager.IsServer()) return;
        // Rounds down to the first member of the newest room. With 23 movers, 22 / 10 * 10 is 20,
        // so the loop covers movers 20 to 22. The new client's mover must already be the last in
        // the list.
        for (size_t i = (all.size() - 1) / playersPerRoom * playersPerRoom; i < all.size(); ++i) {
            // Visibility is set in both directions: the newcomer is shown to the member, then the
            // member to the newcomer.
            all.back()->Show(all[i]->OwnerClientId());
            all[i]->Show(client);
        }
    });
    return manager;
}

void Remove(NetworkManager& manager) {
    manager.Object().Destroy();
    // Runs a frame after the destruction, so that it takes effect before the next benchmark builds
    // its manager.
    FrameLoop::RunFrame();
}

// Builds the packet with which a client introduces itself. The hash covers the configuration, so
// the caller has to pass the settings that the server uses; the player template is filled in here.
Bytes Hello(NetworkConfig config) {
    config.playerTemplate = &moverTemplate;
    Bytes message, packet;
    NetworkSerializer::Writing(message).Write(MessageKind::Hello, config.Hash(), Bytes());
    AppendMessage(packet, message);
    return packet;
}

// Messages from one client to a server

void EnetAlone(benchmark::State& state) {
    enet_initialize();
    // Port 0 lets the system pick a free port. The socket is asked for it below, and the client
    // connects to that address.
    ENetAddress address{htonl(INADDR_LOOPBACK), 0};
    ENetHost* server = enet_host_create(&address, 1, 1, 0, 0);
    ENetHost* client = enet_host_create(nullptr, 1, 1, 0, 0);
    enet_socket_get_address(server->socket, &address);
    address.host = htonl(INADDR_LOOPBACK);
    ENetPeer* peer = enet_host_connect(client, &address, 1, 0);
    int received = 0;
    auto serve = [&](ENetHost* host) {
        ENetEvent event;
        // A timeout of 0 never blocks, which lets one thread serve both hosts in turn.
        while (enet_host_service(host, &event, 0) > 0) {
            if (event.type != ENET_EVENT_TYPE_RECEIVE) continue;
            ++received;
            // A received packet belongs to the receiver, so it would leak without this.
            enet_packet_destroy(event.packet);
        }
    };
    while (peer->state != ENET_PEER_STATE_CONNECTED) serve(client), serve(server);
    const Bytes payload(messageBytes);
    for (auto _ : state) {
        received = 0;
        for (int i = 0; i < messages; ++i) {
            // Sending only queues the packet; it leaves when the host is serviced. Reliable
            // delivery matters, because the loop below waits for every message and a lost one
            // would hang it.
            enet_peer_send(peer, 0, enet_packet_create(payload.data(), payload.size(), ENET_PACKET_FLAG_RELIABLE));
        }
        while (received < messages) serve(client), serve(server);
    }
    state.SetItemsProcessed(state.iterations() * messages);
    enet_host_destroy(client);
    enet_host_destroy(server);
}
BENCHMARK(EnetAlone)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

void OurStream(benchmark::State& state) {
    auto sockets = std::make_unique<SocketTransport>();
    // Taken before the pointer is moved away. The manager then owns the transport, and the
    // reference is still needed for the port.
    SocketTransport& transport = *sockets;
    NetworkManager& server = MakeManager(std::move(sockets));
    // A burst of 20,000 messages is far more than a player sends, so the limits are lifted.
    server.mostMessagesPerSecond = std::numeric_limits<int>::max();
    server.mostBytesPerSecond = std::numeric_limits<size_t>::max();
    server.StartServer();
    sockets = std::make_unique<SocketTransport>();
    // The port can be asked for only after the server has started.
    sockets->settings.port = transport.UdpPort();
    NetworkManager& client = MakeManager(std::move(sockets));
    client.StartClient();
    while (!client.LocalPlayer()) FrameLoop::RunFrame();
    Ref<Mover> mover = client.LocalPlayer().As<Mover>();
    const Bytes payload(messageBytes);
    for (auto _ : state) {
        Mover::received = 0;
        // The whole burst is handed over before a frame runs, as in EnetAlone.
        for (int i = 0; i < messages; ++i) mover->SendServerRpc(payload);
        while (Mover::received < messages) FrameLoop::RunFrame();
    }
    state.SetItemsProcessed(state.iterations() * messages);
    Remove(client);
    Remove(server);
}
BENCHMARK(OurStream)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

// A thousand players in rooms of ten, each of whom moves in every tick

/// Accepts clients and discards what they are sent.
class Void final : public NetworkTransport {
public:
    bool StartServer() override {
        for (ConnectionId id = 1; id <= players; ++id) {
            // Each connection must be announced before its greeting arrives. The tick rate in the
            // greeting matches the one that PositionVariables gives the server.
            _events.push_back({TransportEvent::Connected, id});
            _events.push_back({TransportEvent::Received, id, Hello({.tickRate = everyFrame})});
        }
        return true;
    }
    bool StartClient() override { return false; }
    void Stop() override {}
    // Hands the events over once and leaves the list empty.
    std::vector<TransportEvent> TakeEvents() override { return std::exchange(_events, {}); }
    void Send(ConnectionId, Bytes packet) override { bytes += packet.size(); }
    void Disconnect(ConnectionId, Farewell) override {}

    size_t bytes = 0;

private:
    std::vector<TransportEvent> _events;
};

void PositionVariables(benchmark::State& state) {
    auto transport = std::make_unique<Void>();
    // The transport stays where it is on the heap when its pointer moves, so this reference holds
    // until the server is removed.
    size_t& bytes = transport->bytes;
    NetworkManager& server = MakeManager(std::move(transport));
    server.config.tickRate = everyFrame;
    server.StartServer();
    // The connections and first spawns are dealt with in these frames, and their bytes are dropped
    // by the reset below.
    FrameLoop::RunFrame();
    FrameLoop::RunFrame();
    bytes = 0;
    float step = 0;
    for (auto _ : state) {
        // Every iteration writes a value that differs from the last, so each of the thousand
        // variables has a change to send.
        ++step;
        for (const Ref<Mover>& mover : Mover::all) mover->place.Set({step, 0, 0});
        FrameLoop::RunFrame();
    }
    state.counters["bytes"] = benchmark::Counter(double(bytes), benchmark::Counter::kAvgIterations);
    Remove(server);
}
BENCHMARK(PositionVariables)->Unit(benchmark::kMicrosecond);

// Moves its own player object and ignores the others in its room. Until that object has spawned,
// the id is 0 and the bot does nothing.
struct MovingBot : test::Bot {
    uint32_t object = 0;

    void OnSpawn(const Spawn& spawn) override {
        if (spawn.owner == id) object = spawn.object;
    }
    void Act(int tick) override {
        // Index 0 is position, the variable that the owner may write. The tick serves as x, so the
        // value changes each time.
        if (object) Change(object, 0, Vector3(tick, 0, 0));
    }
};

void HundredRooms(benchmark::State& state) {
    NetworkConfig config;
    config.playerTemplate = &moverTemplate;
    test::Swarm swarm{.configHash = config.Hash()};
    for (int i = 0; i < players; ++i) swarm.bots.push_back(std::make_shared<MovingBot>());
    // The bots run in their own process, which keeps their processor time out of the server's
    // figures.
    test::ChildProcess clients([&](test::LinePipe& test) { return swarm.Run(test); });
    auto sockets = std::make_unique<SocketTransport>();
    SocketTransport& transport = *sockets;
    NetworkManager& server = MakeManager(std::move(sockets));
    server.StartServer();
    clients.Say(std::to_string(transport.UdpPort()));
    auto next = Clock::now();
    auto runTick = [&] {
        // The schedule is absolute: after a late frame the next one starts sooner, so delays don't
        // add up.
        next += tick;
        std::this_thread::sleep_until(next);
        // The clock starts after the sleep, so the reported time is the frame's work and not the
        // wait for it.
        auto start = Clock::now();
        FrameLoop::RunFrame();
        return std::chrono::duration<double>(Clock::now() - start).count();
    };
    while (server.ConnectedClients().size() < players) runTick();
    // Lets the traffic settle after the last player has joined, before anything is measured.
    for (int i = 0; i < 60; ++i) runTick();

    double longest = 0;
    for (auto _ : state) {
        double seconds = runTick();
        state.SetIterationTime(seconds);
        longest = std::max(longest, seconds);
    }
    state.counters["longest_ms"] = longest * 1000;
    // A value below 1000 reveals that clients were lost during the run.
    state.counters["players"] = double(server.ConnectedClients().size());
    Remove(server);
}
// The processor time includes the socket thread.
BENCHMARK(HundredRooms)->Unit(benchmark::kMillisecond)->UseManualTime()->MeasureProcessCPUTime()->Iterations(300);

}  // namespace
