// Many players in one process of their own. They run nothing of the game: each says hello, and tells where it is thirty
// times a second once the server has given it an object.
#pragma once

#include "engine/net/NetworkConfig.h"
#include "engine/net/NetworkSerializer.h"
#include "engine/net/NetworkStream.h"
#include "tests/support/ChildProcess.h"

#include <enet/enet.h>

#include <chrono>
#include <thread>

namespace engine::test {

class Swarm {
public:
    static constexpr std::chrono::nanoseconds Tick{1'000'000'000 / 30};

    struct Player {
        int number;
        ENetPeer* peer = nullptr;
        ClientId id = 0;
        uint32_t connection = 0;  ///< the object that stands for it
        uint32_t object = 0;      ///< whose first field it writes

        void Send(const Bytes& message) const {
            Bytes packet;
            AppendMessage(packet, message);
            enet_peer_send(peer, 0, enet_packet_create(packet.data(), packet.size(), ENET_PACKET_FLAG_RELIABLE));
        }
    };

    int size = 0;
    uint64_t configHash = 0;
    std::function<Bytes(int number)> connectionData;
    /// The server has shown the player an object of its own. The answer is whether that is the one to move.
    std::function<bool(const Player&, bool isConnection)> onOwnObject;
    /// The value of the moving object's first field.
    std::function<void(NetworkSerializer&, const Player&, float seconds)> writePlace;
    std::function<void(const Player&)> everySecond = [](auto&) {};

    /// Plays until it is killed. Begins when it hears a port, and says once a second how many bytes came and went.
    int Run(LinePipe& test) {
        std::string port;
        while (!test.Hear(port)) std::this_thread::sleep_for(Tick);
        enet_initialize();
        const ENetAddress address{htonl(INADDR_LOOPBACK), uint16_t(std::stoi(port))};
        ENetHost* host = enet_host_create(nullptr, size_t(size), 1, 0, 0);
        std::vector<Player> players(size);
        int connecting = 0;
        auto next = std::chrono::steady_clock::now();
        for (int tick = 0;; ++tick, next += Tick) {
            for (int i = 0; i < 50 && connecting < size; ++i, ++connecting) {
                Player& player = players[connecting];
                player = {connecting, enet_host_connect(host, &address, 1, 0)};
                player.peer->data = &player;
            }
            for (const Player& player : players) {
                if (!player.object) continue;
                Move(player, float(tick) / 30);
                if ((tick + player.number) % 30 == 0) everySecond(player);
            }
            do {
                ENetEvent event;
                while (enet_host_service(host, &event, 1) > 0) Handle(event);
            } while (std::chrono::steady_clock::now() < next);
            if (tick % 30) continue;
            test.Say(
                fmt::format("{} {}", std::exchange(host->totalReceivedData, 0), std::exchange(host->totalSentData, 0)));
        }
    }

private:
    void Move(const Player& player, float seconds) const {
        Bytes message;
        auto wire = NetworkSerializer::Writing(message);
        wire.Write(MessageKind::Changes);
        uint32_t object = player.object;
        wire.Packed(object);
        wire.Write(uint8_t{0});
        writePlace(wire, player, seconds);
        player.Send(message);
    }

    void Handle(const ENetEvent& event) const {
        auto& player = *static_cast<Player*>(event.peer->data);
        if (event.type == ENET_EVENT_TYPE_CONNECT) {
            Bytes hello;
            NetworkSerializer::Writing(hello).Write(MessageKind::Hello, configHash, connectionData(player.number));
            player.Send(hello);
        }
        if (event.type != ENET_EVENT_TYPE_RECEIVE) return;
        auto packet = NetworkSerializer::Reading({event.packet->data, event.packet->dataLength});
        while (!player.object && packet.BytesLeft()) {
            size_t length;
            packet.Packed(length);
            Read(player, packet.Take(length));
        }
        enet_packet_destroy(event.packet);
    }

    void Read(Player& player, NetworkSerializer message) const {
        MessageKind kind;
        message.Fields(kind);
        if (kind == MessageKind::Welcome) return message.Fields(player.id);
        if (kind != MessageKind::Spawn) return;
        uint32_t object, source;
        ClientId owner;
        bool isConnection;
        message.Packed(object);
        message.Fields(source);
        message.Packed(owner);
        message.Fields(isConnection);
        if (owner != player.id) return;
        if (isConnection) player.connection = object;
        if (onOwnObject(player, isConnection)) player.object = object;
    }
};

}  // namespace engine::test
