// The game server on one core, with a hundred rooms of ten players. What counts is the processor time of the whole
// process for each tick, beside that of ENet alone when it relays the same players' packets.
#include "content/Content.h"
#include "content/DataFiles.h"
#include "content/match/GameNetwork.h"
#include "content/weapons/WeaponCatalogue.h"
#include "engine/frame/FrameLoop.h"
#include "engine/net/transport/SocketTransport.h"
#include "engine/text/TimeText.h"
#include "game/match/modes/GameSettings.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/players/WeaponLimits.h"
#include "game/match/rooms/RoomManager.h"
#include "game/match/server/GameServer.h"
#include "tests/bench/support/Bots.h"

#include <benchmark/benchmark.h>
#include <enet/enet.h>

#include <sched.h>
#include <sstream>
#include <thread>

using namespace engine;
using namespace Project;
using namespace Project::Contracts;

namespace {

using Clock = std::chrono::steady_clock;

constexpr int rooms = 100;
constexpr int playersPerRoom = 10;
constexpr int players = rooms * playersPerRoom;

// Player 37 gets id 38 and room 3, as 37 / 10 is 3 in whole numbers. The build, server, run and
// signing key have to equal those OurServer starts with. A ticket lasts 60 seconds from its
// writing, which comes before the server starts.
std::string TicketOf(int player, GameModeType mode) {
    const TicketPayload ticket{.pid = player + 1,
                               .sid = std::to_string(player),
                               .nm = fmt::format("Player{}", player),
                               .rm = std::to_string(player / playersPerRoom),
                               .md = GameModes::ToWire(mode),
                               .ck = "build",
                               .gs = "gs",
                               .run = "run",
                               .exp = UnixMilliseconds(Time::Utc()) + 60'000};
    return SignedTicket::Write(ticket, "key");
}

// Lobby players walk by themselves, while every ten fighters in a row share one Fight: player 20
// opens a new one, and 21 to 29 join it. The tickets' room ids form the same groups.
test::Swarm MakeSwarm(GameModeType mode, bool isRelayedOnly = false) {
    test::Swarm swarm{.configHash = Content::GameNetworkConfig().Hash()};
    std::shared_ptr<test::Fight> fight;
    for (int player = 0; player < players; ++player) {
        if (mode == GameModeType::Lobby) {
            swarm.bots.push_back(std::make_shared<test::Walker>(player, TicketOf(player, mode)));
            continue;
        }
        if (player % playersPerRoom == 0) fight.reset(new test::Fight{.isRelayedOnly = isRelayedOnly});
        swarm.bots.push_back(std::make_shared<test::Fighter>(player, TicketOf(player, mode), fight));
    }
    return swarm;
}

/// Threads started afterwards inherit it.
void StayOnOneCore() {
    cpu_set_t cores;
    CPU_ZERO(&cores);
    CPU_SET(sched_getcpu(), &cores);
    sched_setaffinity(0, sizeof cores, &cores);
}

/// Bytes are per player and second.
struct Figures {
    double msPerTick, mainThreadMs, bytesIn, bytesOut, deathsPerSecond;
};

// Both clocks passed here count processor time, not elapsed time, so sleeping until a tick is due
// adds nothing.
double ProcessorMs(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
}

/// Measures ten seconds, after `warmUp` seconds. `runTick` is given the moment at which the tick is due. A server that
/// falls behind skips ticks, so the time is divided by the ticks that were due.
Figures Measure(test::LinePipe& clients, int warmUp, const std::function<void(Clock::time_point)>& runTick,
                const std::function<int()>& countDeaths) {
    constexpr int seconds = 10;
    const auto runFor = [&](int duration) {
        const auto end = Clock::now() + std::chrono::seconds(duration);
        // A tick is due 1/30 s after the last one, or at once if that moment has gone: when a tick
        // due at 0 ends at 50 ms, the next is due at 50 ms, not at 33.
        for (auto next = Clock::now(); next < end;) runTick(next = std::max(next + test::Swarm::Tick, Clock::now()));
    };
    runFor(warmUp);
    std::string traffic;
    // Throws away the lines reported during the warm-up, so the sums below hold only those that
    // came later.
    while (clients.Hear(traffic)) {
    }
    const double process = ProcessorMs(CLOCK_PROCESS_CPUTIME_ID), thread = ProcessorMs(CLOCK_THREAD_CPUTIME_ID);
    const int deaths = countDeaths();
    runFor(seconds);
    // 300 ticks fall due in ten seconds, so 900 ms of processor time make 3 ms a tick. The byte
    // counts aren't named here and start at zero, which the sums below rely on.
    Figures figures{.msPerTick = (ProcessorMs(CLOCK_PROCESS_CPUTIME_ID) - process) / (seconds * 30),
                    .mainThreadMs = (ProcessorMs(CLOCK_THREAD_CPUTIME_ID) - thread) / (seconds * 30),
                    .deathsPerSecond = double(countDeaths() - deaths) / seconds};
    // Each line holds two totals for all players. The first counts as the server's output, the
    // second as its input: 5,000,000 bytes add 500 to the figure, after division by 10 seconds and
    // 1000 players.
    for (double out, in; clients.Hear(traffic) && std::istringstream(traffic) >> out >> in;) {
        figures.bytesOut += out / seconds / players;
        figures.bytesIn += in / seconds / players;
    }
    return figures;
}

Figures OurServer(GameModeType mode) {
    test::Swarm swarm = MakeSwarm(mode);
    test::ChildProcess clients([&](test::LinePipe& test) { return swarm.Run(test); });
    // Comes after the clients' process has started. A child inherits the affinity, so the other
    // way round the clients would compete with the server for its one core.
    StayOnOneCore();

    GameSettings::Apply(ToText(DataFiles::ReadTable("config/GameSettings.json")));
    WeaponLimits::Apply(WeaponCatalogue::Items(), "");
    MultiplayerManager& network = Content::AddGameServerNetwork();
    const auto server = GameServerHosting::GameServer::Start(network, "127.0.0.1",
                                                             {.instanceId = "gs",
                                                              .runId = "run",
                                                              .compatKey = "build",
                                                              .apiUrl = "http://127.0.0.1:1",
                                                              .playerCapacity = players,
                                                              .keys = {.tickets = "key"}});
    const bool isMatch = mode != GameModeType::Lobby;
    std::vector<Room*> opened;
    for (int room = 0; room < rooms; ++room) {
        const std::string id = std::to_string(room);
        // The ids run from 0 to 99, as TicketOf works them out, and all the rooms are open before
        // the clients learn the port.
        opened.push_back(RoomManager::Instance().GetOrCreateRoom(
            {.Mode = mode, .RoomId = id, .MatchId = isMatch ? id : "", .Capacity = playersPerRoom}));
    }
    clients.Say(std::to_string(dynamic_cast<SocketTransport&>(*network.transport).UdpPort()));

    const auto runTick = [](Clock::time_point due) {
        std::this_thread::sleep_until(due);
        FrameLoop::RunFrame();
    };
    const auto countDeaths = [&] {
        int deaths = 0;
        for (Room* room : opened) {
            if (!room->Sheet()) continue;
            for (const auto& [player, entry] : room->Sheet()->Entries()) deaths += entry.Deaths;
        }
        return deaths;
    };
    // A match has a countdown, and its first deaths take a while.
    const Figures figures = Measure(clients, isMatch ? 28 : 5, runTick, countDeaths);
    for (const Room* room : opened) {
        // A room short of players would cost less and make the figures look better, so the run
        // fails instead.
        if (room->CurrentPlayerCount() != playersPerRoom) throw std::runtime_error("A room has lost players");
    }
    return figures;
}

/// Once a tick, each player gets one packet with all that the others of the room have sent. In between it waits in
/// ENet, which handles each datagram as it comes, or else it sleeps: the least that ENet can cost.
Figures EnetAlone(bool sleeps) {
    test::Swarm swarm = MakeSwarm(GameModeType::Deathmatch, true);
    test::ChildProcess clients([&](test::LinePipe& test) { return swarm.Run(test); });
    StayOnOneCore();

    enet_initialize();
    // Port 0 lets the system choose a free one, which enet_socket_get_address reads back for the
    // clients.
    ENetAddress address{htonl(INADDR_LOOPBACK), 0};
    ENetHost* host = enet_host_create(&address, players, 1, 0, 0);
    // Asks for 4 MiB. In the sleeping variant a whole tick's datagrams wait in this buffer, and
    // the system drops what doesn't fit.
    enet_socket_set_option(host->socket, ENET_SOCKOPT_RCVBUF, 4 << 20);
    enet_socket_get_address(host->socket, &address);
    clients.Say(std::to_string(address.port));

    std::vector<Bytes> outgoing(players);
    const auto relay = [&](const ENetEvent& event) {
        if (event.type != ENET_EVENT_TYPE_RECEIVE) return;
        // A peer's id is its slot in the host's table, and slots stand in for players: sender 37
        // belongs to 30 to 39, and its data goes to the nine others.
        const int sender = event.peer->incomingPeerID, first = sender / playersPerRoom * playersPerRoom;
        const uint8_t* data = event.packet->data;
        for (int other = first; other < first + playersPerRoom; ++other) {
            if (other != sender) outgoing[other].insert(outgoing[other].end(), data, data + event.packet->dataLength);
        }
        enet_packet_destroy(event.packet);
    };
    const auto runTick = [&](Clock::time_point due) {
        if (sleeps) std::this_thread::sleep_until(due);
        // Whole milliseconds, rounded down: 12.7 gives 12. The floor of zero matters, as a
        // negative number would turn into a huge wait when cast to uint32_t.
        const auto msLeft = [&] { return std::max<int64_t>((due - Clock::now()) / std::chrono::milliseconds(1), 0); };
        // It also gives up after 256 datagrams that raise no event, such as acknowledgements.
        do {
            // Every event starts the wait anew with what is left of the tick. After a sleep
            // nothing is left, so ENet just hands over what has arrived.
            for (ENetEvent event; enet_host_service(host, &event, uint32_t(msLeft())) > 0;) relay(event);
        } while (std::exchange(host->totalReceivedPackets, 0) >= 256);
        // Slots and buffers are walked in step, so the peer must move on even when nothing is
        // sent. Buffers of absent peers are emptied as well, or old data would pile up for them.
        for (ENetPeer* peer = host->peers; auto& packet : outgoing) {
            if (peer->state == ENET_PEER_STATE_CONNECTED && !packet.empty()) {
                enet_peer_send(peer, 0, enet_packet_create(packet.data(), packet.size(), ENET_PACKET_FLAG_RELIABLE));
            }
            packet.clear();
            ++peer;
        }
        // Without it the queued packets would wait for the next enet_host_service call.
        enet_host_flush(host);
    };
    return Measure(clients, 4, runTick, [] { return 0; });
}

/// Each server gets a fresh process: rooms, threads and the CPU affinity can't be undone.
Figures InOwnProcess(const std::function<Figures()>& serve) {
    test::ChildProcess server([&](test::LinePipe& parent) {
        try {
            Content::Register();
            // The order of these names has to match the fields of Figures and the reading on the
            // other side, for nothing in the line labels them.
            const auto [all, main, in, out, deaths] = serve();
            parent.Say(fmt::format("{} {} {} {} {}", all, main, in, out, deaths));
        } catch (const std::exception& error) {
            parent.Say(error.what());
        }
        return 0;
    });
    std::string line;
    while (!server.Hear(line)) std::this_thread::sleep_for(std::chrono::milliseconds(100));
    Figures figures;
    auto& [all, main, in, out, deaths] = figures;
    // An error message, such as that of a room short of players, doesn't read as five numbers, so
    // the line itself becomes the exception here.
    if (!(std::istringstream(line) >> all >> main >> in >> out >> deaths)) throw std::runtime_error(line);
    return figures;
}

void Report(benchmark::State& state, const Figures& figures) {
    state.counters["process_ms"] = figures.msPerTick;
    state.counters["main_thread_ms"] = figures.mainThreadMs;
    state.counters["bytes_from_player_per_s"] = figures.bytesIn;
    state.counters["bytes_to_player_per_s"] = figures.bytesOut;
}

void HundredLobbies(benchmark::State& state) {
    for (auto _ : state) Report(state, InOwnProcess([] { return OurServer(GameModeType::Lobby); }));
}
BENCHMARK(HundredLobbies)->Iterations(1)->Unit(benchmark::kSecond);

void HundredDeathmatches(benchmark::State& state) {
    for (auto _ : state) {
        const Figures ours = InOwnProcess([] { return OurServer(GameModeType::Deathmatch); });
        const Figures sleeping = InOwnProcess([] { return EnetAlone(true); });
        const Figures waiting = InOwnProcess([] { return EnetAlone(false); });
        // The comparison means something only if the sleeping server relays about as much. With
        // 20,000 bytes a second for the waiting one, less than 10,000 here ends the run.
        if (sleeping.bytesOut < waiting.bytesOut / 2) throw std::runtime_error("ENet alone has fallen behind");
        Report(state, ours);
        state.counters["deaths_per_s"] = ours.deathsPerSecond;
        state.counters["enet_bytes_to_player_per_s"] = waiting.bytesOut;
        state.counters["times_enet"] = ours.msPerTick / waiting.msPerTick;
        state.counters["times_enet_once_a_tick"] = ours.msPerTick / sleeping.msPerTick;
    }
}
BENCHMARK(HundredDeathmatches)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
