// The game server at work: a hundred lobbies, in each of which ten players walk. What counts is that every tick fits
// into its 33 milliseconds on one core.
#include "content/match/GameNetwork.h"
#include "engine/frame/FrameLoop.h"
#include "engine/net/SocketTransport.h"
#include "engine/text/TimeText.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/players/PlayerMotionData.h"
#include "game/match/rooms/RoomManager.h"
#include "game/match/server/GameServer.h"
#include "tests/bench/Swarm.h"

#include <benchmark/benchmark.h>

#include <sched.h>
#include <sstream>

using namespace engine;
using namespace Project;
using namespace Project::Contracts;

namespace {

using Clock = std::chrono::steady_clock;

constexpr int rooms = 100;
constexpr int playersPerRoom = 10;
constexpr uint32_t ping = 1025992436, enterRoom = 380263688;

Bytes TicketOf(int player) {
    const TicketPayload ticket{.pid = player + 1,
                               .sid = std::to_string(player),
                               .nm = fmt::format("Player{}", player),
                               .rm = std::to_string(player / playersPerRoom),
                               .ck = "build",
                               .gs = "gs",
                               .run = "run",
                               .exp = UnixMilliseconds(Time::Utc()) + 60'000};
    return TicketBytes::Of(SignedTicket::Write(ticket, "key"));
}

template <class... Arguments>
void Call(const test::Swarm::Player& player, uint32_t call, Arguments... arguments) {
    Bytes message;
    auto wire = NetworkSerializer::Writing(message);
    wire.Write(MessageKind::Call);
    uint32_t object = player.connection;
    wire.Packed(object);
    wire.Write(call);
    (wire.Argument(arguments), ...);
    player.Send(message);
}

/// Comes in by the connection object, and walks with the other one.
bool EnterOrWalk(const test::Swarm::Player& player, bool isConnection) {
    if (isConnection) Call(player, enterRoom, std::optional<SkinData>(SkinData{}), false, int32_t{0});
    return !isConnection;
}

void Walk(NetworkSerializer& wire, const test::Swarm::Player& player, float seconds) {
    const float angle = seconds + float(player.number);
    wire.Write(PlayerMotionData{.position = {5 * std::cos(angle), 0, 5 * std::sin(angle)}, .yRotation = angle * 57});
}

void StayOnOneCore() {
    cpu_set_t cores;
    CPU_ZERO(&cores);
    CPU_SET(sched_getcpu(), &cores);
    sched_setaffinity(0, sizeof cores, &cores);
}

void HundredLobbies(benchmark::State& state) {
    test::Swarm swarm{.size = rooms * playersPerRoom,
                      .configHash = Content::GameNetworkConfig().Hash(),
                      .connectionData = TicketOf,
                      .onOwnObject = EnterOrWalk,
                      .writePlace = Walk,
                      .everySecond = [](const test::Swarm::Player& player) { Call(player, ping); }};
    test::ChildProcess clients([&](test::LinePipe& test) { return swarm.Run(test); });
    StayOnOneCore();  // the threads that start now as well

    MultiplayerManager& network = Content::AddGameServerNetwork();
    const auto server = GameServerHosting::GameServer::Start(network, "127.0.0.1",
                                                             {.instanceId = "gs",
                                                              .runId = "run",
                                                              .compatKey = "build",
                                                              .apiUrl = "http://127.0.0.1:1",
                                                              .playerCapacity = 1000,
                                                              .keys = {.tickets = "key"}});
    for (int room = 0; room < rooms; ++room) {
        RoomManager::Instance().GetOrCreateRoom(
            {.Mode = GameModeType::Lobby, .RoomId = std::to_string(room), .Capacity = playersPerRoom});
    }
    clients.Say(std::to_string(dynamic_cast<SocketTransport&>(*network.transport).UdpPort()));

    auto next = Clock::now();
    auto runTick = [&] {
        next += test::Swarm::Tick;
        std::this_thread::sleep_until(next);
        const auto start = Clock::now();
        FrameLoop::RunFrame();
        return std::chrono::duration<double>(Clock::now() - start).count();
    };
    auto playersInside = [] {
        int players = 0;
        for (int room = 0; room < rooms; ++room) {
            players += RoomManager::Instance().FindRoom(std::to_string(room))->CurrentPlayerCount();
        }
        return players;
    };
    while (playersInside() < rooms * playersPerRoom) runTick();
    for (int i = 0; i < 60; ++i) runTick();

    std::string traffic;
    while (clients.Hear(traffic)) {
    }
    double longest = 0, received = 0, sent = 0, seconds = 0;
    for (auto _ : state) {
        const double time = runTick();
        state.SetIterationTime(time);
        longest = std::max(longest, time);
        while (clients.Hear(traffic)) {
            double in, out;
            std::istringstream(traffic) >> in >> out;
            received += in;
            sent += out;
            ++seconds;
        }
    }
    const double playerSeconds = std::max(1.0, seconds) * rooms * playersPerRoom;
    state.counters["longest_ms"] = longest * 1000;
    state.counters["players"] = playersInside();
    state.counters["bytes_to_player_per_s"] = received / playerSeconds;
    state.counters["bytes_from_player_per_s"] = sent / playerSeconds;
}
BENCHMARK(HundredLobbies)->Unit(benchmark::kMillisecond)->UseManualTime()->MeasureProcessCPUTime()->Iterations(300);

}  // namespace
