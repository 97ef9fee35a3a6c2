/*
 * Plays the network side of many clients through one ENet host on one thread. In each tick Play
 * opens some more connections, then gives the connected bots their turns and handles what has
 * arrived between them. What a bot writes gathers in its _outgoing buffer and leaves after Act as
 * one reliable packet, so the Hello queued on connecting goes out with the bot's next turn.
 */
#include "tests/bench/support/Swarm.h"

#include <enet/enet.h>

#include <thread>

namespace engine::test {

void Bot::Send(MessageKind kind, uint32_t object, const std::function<void(NetworkSerializer&)>& writeRest) {
    Bytes message;
    auto wire = NetworkSerializer::Writing(message);
    wire.Write(kind);
    wire.Packed(object);
    writeRest(wire);
    AppendMessage(_outgoing, message);
}

// A packet is a row of messages, each after its packed length. Take cuts one off, so an unhandled
// kind or fields left unread don't shift the start of the next message.
void Bot::Read(NetworkSerializer packet) {
    while (packet.BytesLeft()) {
        size_t length;
        packet.Packed(length);
        NetworkSerializer message = packet.Take(length);
        MessageKind kind;
        message.Fields(kind);
        if (kind == MessageKind::Welcome) {
            message.Fields(id);
        } else if (kind == MessageKind::Spawn) {
            Spawn spawn;
            message.Packed(spawn.object);
            message.Fields(spawn.source);
            message.Packed(spawn.owner);
            message.Fields(spawn.isConnection);
            OnSpawn(spawn);
        } else if (kind == MessageKind::Changes || kind == MessageKind::Call) {
            uint32_t object;
            message.Packed(object);
            OnMessage(kind, object, message);
        }
    }
}

void Swarm::Play(uint16_t port, std::stop_token stop, const std::function<void(size_t, size_t)>& onSecond) {
    constexpr size_t turnsPerTick = 32, connectsPerTick = 50;
    enet_initialize();
    const ENetAddress address{htonl(INADDR_LOOPBACK), port};
    // One peer for each bot, and one channel. The null address means that nobody can connect to
    // this host; the last zeros leave the bandwidth unlimited.
    ENetHost* host = enet_host_create(nullptr, bots.size(), 1, 0, 0);
    enet_socket_set_option(host->socket, ENET_SOCKOPT_RCVBUF, 4 << 20);
    std::vector<ENetPeer*> peers;

    const auto handle = [this](const ENetEvent& event) {
        Bot& bot = *static_cast<Bot*>(event.peer->data);
        if (event.type == ENET_EVENT_TYPE_CONNECT) {
            Bytes hello;
            NetworkSerializer::Writing(hello).Write(MessageKind::Hello, configHash, bot.ConnectionData());
            AppendMessage(bot._outgoing, hello);
        } else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
            // Unsequenced packets count as copies and aren't read, but they must be destroyed too,
            // since ENet hands a received packet over to the caller.
            const bool isCopy = event.packet->flags & ENET_PACKET_FLAG_UNSEQUENCED;
            if (!isCopy) bot.Read(NetworkSerializer::Reading({event.packet->data, event.packet->dataLength}));
            enet_packet_destroy(event.packet);
        }
    };
    const auto act = [](ENetPeer& peer, int tick) {
        Bot& bot = *static_cast<Bot*>(peer.data);
        bot.Act(tick);
        const Bytes packet = std::exchange(bot._outgoing, {});
        if (packet.empty()) return;
        enet_peer_send(&peer, 0, enet_packet_create(packet.data(), packet.size(), ENET_PACKET_FLAG_RELIABLE));
    };

    auto next = std::chrono::steady_clock::now();
    for (int tick = 0; !stop.stop_requested(); ++tick) {
        // At most 50 connections begin in a tick, so 1000 bots need 20 ticks. Peers open in the
        // order of the bots, which makes peers.size() the index of the next one.
        for (size_t i = 0; i < connectsPerTick && peers.size() < bots.size(); ++i) {
            Bot* bot = bots[peers.size()].get();
            peers.emplace_back(enet_host_connect(host, &address, 1, 0))->data = bot;
        }
        for (size_t turn = 0; turn < turnsPerTick; ++turn) {
            // Turn 0 serves peers 0, 32, 64 and so on, turn 1 serves 1, 33, 65, so a peer acts at
            // most once a tick.
            for (size_t i = turn; i < peers.size(); i += turnsPerTick) {
                if (peers[i]->state == ENET_PEER_STATE_CONNECTED) act(*peers[i], tick);
            }
            for (ENetEvent event; enet_host_service(host, &event, 0) != 0;) handle(event);
            // Sleeping until a moving deadline, about 1.04 ms further each turn, lets a late turn
            // be caught up instead of slowing the tick.
            std::this_thread::sleep_until(next += Tick / turnsPerTick);
        }
        if (tick % 30 != 0 || !onSecond) continue;
        onSecond(std::exchange(host->totalReceivedData, 0), std::exchange(host->totalSentData, 0));
    }
    for (ENetPeer* peer : peers) enet_peer_disconnect_now(peer, 1);
    enet_host_destroy(host);
}

int Swarm::Run(LinePipe& test) {
    std::string port;
    while (!test.Hear(port)) std::this_thread::sleep_for(Tick);
    // A default stop token never asks for a stop, so Play goes on until the process ends.
    Play(uint16_t(std::stoi(port)), {}, [&](size_t in, size_t out) { test.Say(fmt::format("{} {}", in, out)); });
    return 0;
}

}  // namespace engine::test
