// What the network costs: our stream against ENet alone, a thousand variables, and a hundred rooms over UDP.
#include "engine/net/Network.h"
#include "engine/frame/FrameLoop.h"
#include "engine/net/NetworkStream.h"
#include "engine/net/SocketTransport.h"
#include "engine/scene/Scenes.h"
#include "tests/support/ChildProcess.h"

#include <benchmark/benchmark.h>
#include <enet/enet.h>

#include <chrono>
#include <thread>

using namespace engine;

namespace {

using Clock = std::chrono::steady_clock;

constexpr int messages = 20'000;
constexpr int messageBytes = 64;
constexpr int players = 1000;
constexpr int playersPerRoom = 10;
constexpr std::chrono::nanoseconds tick{1'000'000'000 / 30};
constexpr uint32_t everyFrame = 1'000'000;  ///< a tick rate that no frame rate reaches

class Mover : public NetworkBehaviour {
public:
    void OnSpawn() override { all.push_back(*this); }

    NetworkVariable<Vector3> position{*this, "position", Zero, WrittenBy::Owner};
    NetworkVariable<Vector3> place{*this, "place"};
    ServerCall<Bytes> SendServerRpc{*this, 1, &Mover::OnSend};

    static inline std::vector<Ref<Mover>> all;
    static inline int received = 0;

private:
    void OnSend(const Bytes&) { ++received; }
};

const Template moverTemplate("Mover", [](SceneObject& root) { root.Add<Mover>(); });

NetworkManager& MakeManager(std::unique_ptr<NetworkTransport> transport) {
    Mover::all.clear();
    auto& manager = SceneObject::Create("Network").Add<NetworkManager>();
    manager.config.playerTemplate = &moverTemplate;
    manager.transport = std::move(transport);
    // Rooms fill one after the other; everybody in one sees the others.
    manager.ClientConnected().SubscribeForever([&](ClientId client) {
        auto& all = Mover::all;
        if (!manager.IsServer()) return;
        for (size_t i = (all.size() - 1) / playersPerRoom * playersPerRoom; i < all.size(); ++i) {
            all.back()->Show(all[i]->OwnerClientId());
            all[i]->Show(client);
        }
    });
    return manager;
}

void Remove(NetworkManager& manager) {
    manager.Object().Destroy();
    FrameLoop::RunFrame();
}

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
    ENetAddress address{htonl(INADDR_LOOPBACK), 0};
    ENetHost* server = enet_host_create(&address, 1, 1, 0, 0);
    ENetHost* client = enet_host_create(nullptr, 1, 1, 0, 0);
    enet_socket_get_address(server->socket, &address);
    address.host = htonl(INADDR_LOOPBACK);
    ENetPeer* peer = enet_host_connect(client, &address, 1, 0);
    int received = 0;
    auto serve = [&](ENetHost* host) {
        ENetEvent event;
        while (enet_host_service(host, &event, 0) > 0) {
            if (event.type != ENET_EVENT_TYPE_RECEIVE) continue;
            ++received;
            enet_packet_destroy(event.packet);
        }
    };
    while (peer->state != ENET_PEER_STATE_CONNECTED) serve(client), serve(server);
    const Bytes payload(messageBytes);
    for (auto _ : state) {
        received = 0;
        for (int i = 0; i < messages; ++i) {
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
    SocketTransport& transport = *sockets;
    NetworkManager& server = MakeManager(std::move(sockets));
    server.mostMessagesPerSecond = std::numeric_limits<int>::max();
    server.mostBytesPerSecond = std::numeric_limits<size_t>::max();
    server.StartServer();
    sockets = std::make_unique<SocketTransport>();
    sockets->settings.port = transport.UdpPort();
    NetworkManager& client = MakeManager(std::move(sockets));
    client.StartClient();
    while (!client.LocalPlayer()) FrameLoop::RunFrame();
    Ref<Mover> mover = client.LocalPlayer().As<Mover>();
    const Bytes payload(messageBytes);
    for (auto _ : state) {
        Mover::received = 0;
        for (int i = 0; i < messages; ++i) mover->SendServerRpc(payload);
        while (Mover::received < messages) FrameLoop::RunFrame();
    }
    state.SetItemsProcessed(state.iterations() * messages);
    Remove(client);
    Remove(server);
}
BENCHMARK(OurStream)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

// A thousand players in rooms of ten, each of whom moves in every tick

/// Lets clients in and swallows what they are sent.
class Void final : public NetworkTransport {
public:
    bool StartServer() override {
        for (ConnectionId id = 1; id <= players; ++id) {
            _events.push_back({TransportEvent::Connected, id});
            _events.push_back({TransportEvent::Received, id, Hello({.tickRate = everyFrame})});
        }
        return true;
    }
    bool StartClient() override { return false; }
    void Stop() override {}
    std::vector<TransportEvent> TakeEvents() override { return std::exchange(_events, {}); }
    void Send(ConnectionId, Bytes packet) override { bytes += packet.size(); }
    void Disconnect(ConnectionId, Farewell) override {}

    size_t bytes = 0;

private:
    std::vector<TransportEvent> _events;
};

void PositionVariables(benchmark::State& state) {
    auto transport = std::make_unique<Void>();
    size_t& bytes = transport->bytes;
    NetworkManager& server = MakeManager(std::move(transport));
    server.config.tickRate = everyFrame;
    server.StartServer();
    FrameLoop::RunFrame();
    FrameLoop::RunFrame();
    bytes = 0;
    float step = 0;
    for (auto _ : state) {
        ++step;
        for (const Ref<Mover>& mover : Mover::all) mover->place.Set({step, 0, 0});
        FrameLoop::RunFrame();
    }
    state.counters["bytes"] = benchmark::Counter(double(bytes), benchmark::Counter::kAvgIterations);
    Remove(server);
}
BENCHMARK(PositionVariables)->Unit(benchmark::kMicrosecond);

/// All the players in one process: each sends its position thirty times a second.
int RunPlayers(test::LinePipe& test) {
    std::string port;
    while (!test.Hear(port)) std::this_thread::sleep_for(tick);
    enet_initialize();
    ENetAddress address{htonl(INADDR_LOOPBACK), uint16_t(std::stoi(port))};
    ENetHost* host = enet_host_create(nullptr, players, 1, 0, 0);
    struct Player {
        ENetPeer* peer;
        uint32_t object = 0;
    };
    std::vector<Player> all(players);
    auto send = [](ENetPeer* peer, const Bytes& packet) {
        enet_peer_send(peer, 0, enet_packet_create(packet.data(), packet.size(), ENET_PACKET_FLAG_RELIABLE));
    };
    auto read = [](Player& player, ENetPacket* received) {
        auto packet = NetworkSerializer::Reading({received->data, received->dataLength});
        while (!player.object && packet.BytesLeft()) {
            size_t length;
            packet.Packed(length);
            NetworkSerializer message = packet.Take(length);
            MessageKind kind;
            message.Fields(kind);
            if (kind != MessageKind::Spawn) continue;
            uint32_t id, source;
            ClientId owner;
            bool isPlayer;
            message.Packed(id);
            message.Fields(source);
            message.Packed(owner);
            message.Fields(isPlayer);
            if (isPlayer) player.object = id;
        }
    };
    size_t connecting = 0;
    float step = 0;
    for (auto next = Clock::now();; next += tick) {
        for (int i = 0; i < 50 && connecting < all.size(); ++i, ++connecting) {
            all[connecting].peer = enet_host_connect(host, &address, 1, 0);
            all[connecting].peer->data = &all[connecting];
        }
        ++step;
        for (Player& player : all) {
            if (!player.object) continue;
            Bytes message, packet;
            auto wire = NetworkSerializer::Writing(message);
            wire.Write(MessageKind::Changes);
            wire.Packed(player.object);
            wire.Write(uint8_t{0}, Vector3(step, 0, 0));
            AppendMessage(packet, message);
            send(player.peer, packet);
        }
        do {
            ENetEvent event;
            while (enet_host_service(host, &event, 1) > 0) {
                if (event.type == ENET_EVENT_TYPE_CONNECT) send(event.peer, Hello({}));
                if (event.type != ENET_EVENT_TYPE_RECEIVE) continue;
                read(*static_cast<Player*>(event.peer->data), event.packet);
                enet_packet_destroy(event.packet);
            }
        } while (Clock::now() < next);
    }
}

void HundredRooms(benchmark::State& state) {
    test::ChildProcess swarm(RunPlayers);
    auto sockets = std::make_unique<SocketTransport>();
    SocketTransport& transport = *sockets;
    NetworkManager& server = MakeManager(std::move(sockets));
    server.StartServer();
    swarm.Say(std::to_string(transport.UdpPort()));
    auto next = Clock::now();
    auto runTick = [&] {
        next += tick;
        std::this_thread::sleep_until(next);
        auto start = Clock::now();
        FrameLoop::RunFrame();
        return std::chrono::duration<double>(Clock::now() - start).count();
    };
    while (server.ConnectedClients().size() < players) runTick();
    for (int i = 0; i < 60; ++i) runTick();

    double longest = 0;
    for (auto _ : state) {
        double seconds = runTick();
        state.SetIterationTime(seconds);
        longest = std::max(longest, seconds);
    }
    state.counters["longest_ms"] = longest * 1000;
    state.counters["players"] = double(server.ConnectedClients().size());
    Remove(server);
}
// The processor time covers the thread of the sockets too.
BENCHMARK(HundredRooms)->Unit(benchmark::kMillisecond)->UseManualTime()->MeasureProcessCPUTime()->Iterations(300);

}  // namespace
