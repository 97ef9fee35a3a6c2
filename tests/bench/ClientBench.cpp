// The real client against the real servers: how long it takes to start and to load a map, and what a fight with nine
// bots costs, without a window and with one. Run it on a quiet machine; only the processor times hold on a busy one.
#include "content/Content.h"
#include "content/match/GameNetwork.h"
#include "engine/frame/Time.h"
#include "engine/storage/Files.h"
#include "engine/websocket/WebSocketClient.h"
#include "game/base/addresses/URIAddresses.h"
#include "game/match/server/ServerConfig.h"
#include "game/net/realtime/NetConfigHash.h"
#include "tests/bench/support/Bots.h"
#include "tests/bench/support/Requests.h"
#include "tests/system/support/MatchSystemTest.h"

#include <benchmark/benchmark.h>

#include <thread>

using namespace engine;
using namespace std::chrono_literals;
using test::Await, test::RunUntil;

namespace {

/// Where the player watches from on Harbour, Foundry and Summit: along open ground, so that all bots are in sight.
const test::Fight::Spectator views[] = {{{10, 0, -10.4f}, -80}, {{12.5f, 0, -8.5f}, -80}, {{10.5f, 0, -20.4f}, -85}};
constexpr int maps = std::size(views);

/// Summed over all its threads, kernel time included.
double ProcessorSeconds(const test::Process& process) {
    clockid_t clock;
    timespec time;
    clock_getcpuclockid(process.Id(), &clock);
    clock_gettime(clock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

double MainThreadSeconds(const test::Process& process) {
    return std::stod(*ReadFile(fmt::format("/proc/{}/schedstat", process.Id()))) / 1e9;
}

struct FrameCost {
    double processMs, mainThreadMs, perSecond;
};

/// The bridge is not polled in between, since its answers cost time too.
FrameCost MeasureFrames(test::Player& player, std::chrono::seconds duration) {
    const auto frame = [&] { return player.client.Call("ping")["frame"].get<double>(); };
    const double first = frame(), process = ProcessorSeconds(player.client), main = MainThreadSeconds(player.client);
    std::this_thread::sleep_for(duration);
    const double frames = frame() - first;
    return {(ProcessorSeconds(player.client) - process) * 1000 / frames,
            (MainThreadSeconds(player.client) - main) * 1000 / frames, frames / double(duration.count())};
}

/// The player is the tenth fighter, and holds the trigger.
FrameCost MeasureFight(test::Player& player, std::chrono::seconds duration) {
    const std::jthread finger(
        [&] { player.client.Call("input.press", {{"name", "Attack"}, {"sec", duration.count()}}); });
    return MeasureFrames(player, duration);
}

/// The servers, one player, and nine bots for each match.
class Arena : public test::MatchSystemTest {
public:
    struct Loading {
        double seconds, processorSeconds;
    };

    explicit Arena(bool hasWindow) {
        static std::once_flag once;
        std::call_once(once, Content::Register);
        clientsHaveWindows = hasWindow;
        if (!std::getenv("DISPLAY")) setenv("SDL_VIDEODRIVER", "offscreen", 0);
        StartServers({{"DeathmatchConfig", {{"lockRoomTime", 1}, {"preTimerSeconds", 6}, {"immortalDelayMS", 500}}}});
        URIAddresses::Hosts() = ServiceHosts::At(backendUrl);
    }
    ~Arena() override { TearDown(); }

    using MatchSystemTest::Enter;
    using MatchSystemTest::Restart;

    /// Returns in mid-fight, with the time from the countdown's end to the loadout on the map.
    Loading StartFight(test::Player& player, int map) {
        player.client.Call("match.join", {{"mode", "Deathmatch"}});
        player.WaitFor("/place", "match");
        fight.reset(new test::Fight{.map = map, .spectator = views[map - 1]});
        AddBots();
        RunUntil([&] { return fight->isCountdownOver.load(); });

        const double start = Time::Real(), processor = ProcessorSeconds(player.client);
        player.client.Call("wait", {{"for", "ui"}, {"path", "Hud.Loadout.Confirm"}, {"timeout", 50}});
        const Loading loading{Time::Real() - start, ProcessorSeconds(player.client) - processor};

        player.ConfirmLoadout();
        player.WaitFor("/character/grounded", true);
        const auto [feet, yaw] = fight->spectator;
        player.client.Call("player.teleport", {{"x", feet.x}, {"y", feet.y + 0.1}, {"z", feet.z}, {"yaw", yaw}});
        RunUntil([&] { return fight->deaths > 0 && fight->shotsSeen > 0; });
        return loading;
    }

    /// Returns when each bot has thrown something.
    void BringHeavyWeapons() {
        fight->isHeavy = true;
        std::this_thread::sleep_for(12s);
    }

    void EndFight(test::Player& player) {
        player.client.Call("match.leave");
        player.WaitForLobby();
        _bots = {};
        if (const auto errors = ErrorLines(); !errors.empty()) throw std::runtime_error(errors.front());
    }

    std::shared_ptr<test::Fight> fight;

private:
    void TestBody() override {}

    /// The node seats a new player in the room that waits for players.
    Json TakeSeat(const std::string& compatKey) {
        const Json hello{{"token", Await(test::LogIn(backendUrl, ++_accounts))},
                         {"protocol", 1},
                         {"compatKey", compatKey},
                         {"netConfigHash", Project::Net::Realtime::NetConfigHash::Of(Content::GameNetworkConfig())}};
        WebSocketClient& node = _nodeLinks.emplace_back("ws" + backendUrl.substr(4) + "/node");
        Json seat;
        const Subscription listening = node.MessageReceived.Subscribe([&](const std::string& text) {
            Json message = ParseJson(text);
            if (message["type"] == "seat.assigned") seat = message["body"];
        });
        node.Connect();
        node.Send(ToText({{"type", "session.hello"}, {"id", 1}, {"body", hello}}));
        node.Send(ToText({{"type", "seat.play"}, {"id", 2}, {"body", {{"mode", "deathmatch"}}}}));
        RunUntil([&] { return node.Dispatch(), !seat.is_null(); });
        return seat;
    }

    void AddBots() {
        using Project::GameServerHosting::ServerConfig;
        const auto config = Await(ServerConfig::Download(URIAddresses::MainConfigsProdactionUSA()));
        test::Swarm swarm{.configHash = Content::GameNetworkConfig().Hash()};
        uint16_t port = 0;
        _nodeLinks.clear();
        for (int bot = 0; bot < 9; ++bot) {
            Json seat = TakeSeat(config.value().compatKey);
            port = seat["server"]["routes"][0]["port"];
            swarm.bots.push_back(std::make_shared<test::Fighter>(bot, seat["ticket"], fight));
        }
        _bots = std::jthread([swarm, port](std::stop_token stop) mutable { swarm.Play(port, stop); });
    }

    int _accounts = 0;
    std::list<WebSocketClient> _nodeLinks;
    std::jthread _bots;
};

void StartToLobby(benchmark::State& state) {
    for (auto _ : state) {
        Arena arena(state.range(0));
        const double start = Time::Real();
        test::Player& player = arena.Enter("player");
        state.counters["s"] = Time::Real() - start;
        state.counters["processor_s"] = ProcessorSeconds(player.client);
        state.counters["main_thread_s"] = MainThreadSeconds(player.client);
    }
}
BENCHMARK(StartToLobby)->ArgName("window")->Arg(0)->Arg(1)->Iterations(1)->Unit(benchmark::kSecond);

/// The histories of log lines and analytics events grow until they are full. Short visits to the range get them there.
void FillHistories(test::Player& player) {
    const auto isFull = [&](const char* history) {
        return player.client.Call(history, {{"since", 1}, {"count", 1}}).contains("lost");
    };
    while (!isFull("log.tail") || !isFull("analytics.events")) {
        player.client.Call("match.join", {{"mode", "Polygon"}});
        player.ConfirmLoadout();
        player.client.Call("match.leave");
        player.WaitForLobby();
    }
}

/// Every map in turn, twice. What the first round loads may stay; the second should add nothing to the live heap. The
/// growth is a median, since a table doubles once when a fight has more objects than any before it.
void HeadlessFights(benchmark::State& state) {
    const auto keepWorst = [&](const char* name, double value) {
        state.counters[name] = std::max<double>(state.counters[name], value);
    };
    for (auto _ : state) {
        Arena arena(false);
        test::Player& player = arena.Enter("player");
        FillHistories(player);
        std::vector<double> growth;
        for (int match = 0; match < 2 * maps; ++match) {
            const double heap = player.client.HeapMiB();
            const auto [seconds, processorSeconds] = arena.StartFight(player, 1 + match % maps);
            keepWorst("load_s", seconds);
            keepWorst("load_processor_s", processorSeconds);
            keepWorst("frame_ms", MeasureFight(player, 4s).processMs);
            arena.BringHeavyWeapons();
            keepWorst("heavy_frame_ms", MeasureFight(player, 4s).processMs);
            arena.EndFight(player);
            std::this_thread::sleep_for(2s);  // the lobby settles
            if (match >= maps) growth.push_back(player.client.HeapMiB() - heap);
        }
        state.counters["peak_MiB"] = player.client.MemoryMiB("VmHWM");
        std::ranges::sort(growth);
        state.counters["growth_KiB_per_match"] = growth[growth.size() / 2] * 1024;
        if (growth[growth.size() / 2] > 0.05) state.SetLabel("MEMORY GROWS");
    }
}
BENCHMARK(HeadlessFights)->Iterations(1)->Unit(benchmark::kSecond);

/// Shares are of the empty lobby's frame rate; `share_by_work` is what they would be on one core. With PICTURES=DIR in
/// the environment, it keeps a picture of what it measured.
void PictureOfFight(benchmark::State& state) {
    const int map = int(state.range(0));
    const bool isPhone = state.range(1);
    const std::string device = isPhone ? "phone" : "pc";
    for (auto _ : state) {
        Arena arena(true);
        test::Player& player = arena.Enter("player", {"--device", device});
        const auto report = [&](const std::string& name, const FrameCost& cost) {
            state.counters[name + "_fps"] = cost.perSecond;
            state.counters[name + "_main_ms"] = cost.mainThreadMs;
            state.counters[name + "_process_ms"] = cost.processMs;
            if (const char* folder = std::getenv("PICTURES")) {
                WriteFile(fmt::format("{}/{}-{}{}.png", folder, device, name, map),
                          player.client.Download("screenshot"));
            }
        };
        std::this_thread::sleep_for(3s);  // shaders are compiled
        const FrameCost lobby = MeasureFrames(player, 10s);
        report("lobby", lobby);
        const auto compare = [&](const std::string& name) {
            // The bridge presses only on-screen buttons, which a PC lacks.
            const FrameCost cost = isPhone ? MeasureFight(player, 10s) : MeasureFrames(player, 10s);
            report(name, cost);
            state.counters[name + "_share"] = cost.perSecond / lobby.perSecond;
            state.counters[name + "_share_by_work"] = lobby.processMs / cost.processMs;
        };
        state.counters["load_s"] = arena.StartFight(player, map).seconds;
        compare("fight");
        arena.BringHeavyWeapons();
        compare("heavy");
        arena.EndFight(player);
    }
}
BENCHMARK(PictureOfFight)
    ->ArgNames({"map", "phone"})
    ->ArgsProduct({benchmark::CreateDenseRange(1, maps, 1), {0, 1}})
    ->Iterations(1)
    ->Unit(benchmark::kSecond);

}  // namespace
