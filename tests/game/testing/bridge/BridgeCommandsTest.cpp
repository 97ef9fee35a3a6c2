/*
 * Plays both sides of the agent bridge: a second thread sends commands as an agent would, while
 * the test's own thread runs the frames in which the game answers. Ask ties the two together and
 * returns parsed JSON; tests of a stalled game or a departed agent use Send and look at the status
 * itself. The fixture sets up the network and the clock before it starts BridgeHost, and the last
 * test starts and stops the host itself to see whose request wins.
 */
#include "game/testing/bridge/BridgeCommands.h"

#include "engine/device/Android.h"
#include "engine/device/DeviceProfile.h"
#include "engine/frame/FrameLoop.h"
#include "engine/storage/Preferences.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/app/ClientApp.h"
#include "game/testing/AccountReset.h"
#include "game/testing/bridge/BridgeHost.h"
#include "game/testing/bridge/commands/BridgeAnalytics.h"
#include "game/testing/bridge/commands/BridgeCombat.h"
#include "tests/support/Frames.h"
#include "tests/support/OwnNetwork.h"
#include "tests/support/TemporaryData.h"

#include <atomic>
#include <future>

using namespace testing;
using engine::Json;

namespace {

/// Runs on, and jumps ahead when it is told to. Threads of the bridge read it.
struct JumpingClock : engine::ClockSource {
    double Real() const override {
        return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count() + ahead;
    }
    engine::UtcTime Utc() const override { return {}; }
    // Atomic because the test's thread raises it while bridge threads are inside Real().
    std::atomic<double> ahead = 0;
};

struct BridgeCommandsTest : Test {
    BridgeCommandsTest() {
        engine::test::EnterOwnNetwork();
        engine::Time::UseClock(clock);
        BridgeHost::Run("test", true);
    }

    /// Asks on a thread of its own, as an agent does.
    static std::future<BridgeResponse> Send(BridgeRequest request) {
        // The request is copied into the lambda, so the new thread keeps its own after Send
        // returns. With a deferred launch wait_for would not report ready, and the loops that wait
        // for it would not end.
        return std::async(std::launch::async, [request] { return BridgeCommands::Handle(request); });
    }

    static Json Ask(const std::string& command, const Json& args = Json::object()) {
        auto answer = Send({command, args});
        // Commands are carried out in frames, and this thread is the one that runs them. Calling
        // get() straight away would block it with no frame to answer, so it waits a millisecond,
        // runs a frame and looks again.
        while (answer.wait_for(std::chrono::milliseconds(1)) != std::future_status::ready)
            engine::FrameLoop::RunFrame();
        return engine::ParseJson(answer.get().Body());
    }

    // Members are built before the constructor's body, so the temporary data is in place when the
    // host starts.
    engine::test::TemporaryData data;
    std::shared_ptr<JumpingClock> clock = std::make_shared<JumpingClock>();
};

TEST_F(BridgeCommandsTest, AnswersForAFrozenGameAndDropsWhatCameTooLate) {
    // No frame runs here. A millisecond of waiting moves the clock on by a second, so the bridge
    // soon gives up, answers 503 and drops the command instead of leaving it for a later frame.
    auto state = Send({"state"});
    while (state.wait_for(std::chrono::milliseconds(1)) != std::future_status::ready) clock->ahead += 1;
    const BridgeResponse response = state.get();
    EXPECT_EQ(response.Status(), 503);
    EXPECT_TRUE(engine::ParseJson(response.Body())["commandDropped"]);
    // PING is answered on this very thread with no frame run, so an agent can learn how long the
    // game has been frozen.
    EXPECT_GE(engine::ParseJson(BridgeCommands::Handle({"PING"}).Body())["secondsSinceLastFrame"], 11);
}

TEST_F(BridgeCommandsTest, EndsACommandWhoseAgentHasGone) {
    // The third field tells whether the agent has gone, here yes from the start. No match is
    // entered, so the wait has nothing else to end it early.
    auto response = Send({"wait", {{"for", "place"}, {"value", "match"}}, [] { return true; }});
    engine::FrameLoop::RunFrame();
    EXPECT_EQ(response.get().Status(), 499);
}

TEST_F(BridgeCommandsTest, RefusesWithATextThatHelps) {
    struct Case {
        const char* command;
        Json args;
        const char* error;
    };
    // Many arguments are strings, as they arrive from a query. '5.0' does not pass for a whole
    // number, nor 'nan' for a number, and a blank placement counts as empty. 'none' is read as
    // None whatever its case and refused as no mode, while 'Deathmatch' passes that check and
    // stops at the app layer, which this test does not install.
    for (const Case& c : {
             Case{"nosuch", {}, "нет команды 'nosuch', список: /help"},
             Case{"log.tail", {{"count", "5.0"}}, "count: ожидается целое число, пришло '5.0'"},
             Case{"log.tail", {{"min", "fatal"}}, "min: допустимо log, warning, error"},
             Case{"log.tail", {{"since", 9999}}, "since=9999 больше конца журнала"},
             Case{"log.tail", {{"run", "00000000"}}, "курсор из запуска 00000000, а сейчас запуск"},
             Case{"net.block", {{"target", "wifi"}}, "target: http, node, gs или all"},
             Case{"net.block", {{"target", "all"}, {"on", "maybe"}}, "on: ожидается 1 или 0, пришло 'maybe'"},
             Case{"wait", {{"for", "luck"}}, "for: допустимо ui, text, place, flow, log, event, scene"},
             Case{"wait", {{"for", "log"}, {"timeout", "nan"}}, "timeout: ожидается число, пришло 'nan'"},
             Case{"wait", {{"for", "scene"}, {"name", "x"}, {"timeout", 0}}, "не дождались за 0 с; сейчас: "},
             Case{"ui.click", {}, "нужен id, path или text"},
             Case{"wait", {{"for", "flow"}}, "нужен value=<состояние> или problem=<окно>"},
             Case{"match.join", {{"mode", "none"}}, "mode=None не режим"},
             Case{"match.join", {{"mode", "Deathmatch"}}, "слой приложения ещё не запущен"},
             Case{"match.leave", {}, "игрок не в бою, а в "},
             Case{"app.decide", {{"choice", "stay"}}, "choice: continue или lobby"},
             Case{"party.invite", {}, "playerId: нужен id игрока"},
             Case{"party.leave", {}, "службы узла ещё не запущены"},
             Case{"ads.show", {{"type", "reward"}, {"placement", " "}}, "placement: нужно непустое имя"},
             Case{"testwindow.open", {}, "тестового окна нет: игра ещё не загрузила первую сцену"},
             Case{"cloudlog.set", {}, "нужен on=0|1 и/или name=<имя>"},
             Case{"cloudlog.set", {{"name", "../up"}}, "имя не принято: только латиница, цифры и дефис"},
             Case{"cloudlog.mark", {}, "журнал выключен: cloudlog.set on=1"},
             Case{"net.disconnect", {}, "нет соединения с геймсервером"},
             Case{"net.disconnect", {{"target", "node"}}, "нет ни связи с узлом, ни попытки подключения"},
         }) {
        const Json answer = Ask(c.command, c.args);
        EXPECT_FALSE(answer["ok"]);
        // Only the beginning is compared, since some messages go on with what varies, such as the
        // current run.
        EXPECT_THAT(answer["error"].get<std::string>(), StartsWith(c.error));
        // A refusal carries no cursor, unlike a successful answer such as that of ui.list.
        EXPECT_FALSE(answer.contains("cursor"));
    }
}

TEST_F(BridgeCommandsTest, TellsWhatTheAppRefuses) {
    // Without the app layer match.join would stop at an earlier refusal and not reach the app's
    // own state, shown here as "-".
    Project::App::ClientApp::InstallAppLayer();
    EXPECT_THAT(Ask("match.join", {{"mode", "duel"}})["error"], StartsWith("mode: допустимо None, Lobby, "));
    EXPECT_THAT(Ask("match.join", {{"mode", "game1vs1"}})["error"],
                StartsWith("команда отвергнута в состоянии -: Play(Duel, Bridge, agent_bridge): "));
    EXPECT_EQ(Ask("app.retry")["retried"], true);
    const Json state = Ask("state");
    EXPECT_TRUE(state["net"]["flow"].is_null());
    EXPECT_GT(state["app"]["memory"]["rss_mb"], 1);
}

TEST_F(BridgeCommandsTest, OffersTheLeversOfTesters) {
    // The type and the amount are judged before the missing profile: 0 fails on the amount, 1 gets
    // as far as the profile.
    EXPECT_EQ(Ask("player.grant", {{"type", "gem"}, {"amount", 0}})["error"], "amount: нужно положительное число");
    EXPECT_EQ(Ask("player.grant", {{"type", "gem"}, {"amount", 1}})["error"], "прогресс игрока ещё не загружен");
    EXPECT_EQ(Ask("player.grant", {{"type", "gold"}})["error"], "type: допустимо Obolin, Gem");
    EXPECT_EQ(Ask("account.restore")["error"], "прежний id не сохранён: возвращать нечего");
    EXPECT_EQ(Ask("account.new")["nextLaunch"], "новый аккаунт");
    // Shifts add up: 24 and 24 give +48. With set=1 the hours replace the sum, so 0 clears the
    // shift and the warning goes with it.
    EXPECT_EQ(Ask("time.shift", {{"hours", 24}})["shift"], "+24 ч");
    EXPECT_TRUE(Ask("time.shift", {{"hours", 24}}).contains("warning"));
    EXPECT_EQ(Ask("state")["account"]["timeShift"], "+48 ч");
    EXPECT_FALSE(Ask("time.shift", {{"hours", 0}, {"set", 1}}).contains("warning"));
    EXPECT_EQ(Ask("region.force", {{"region", "eu"}})["error"], "region: Prod или Dev");
    EXPECT_EQ(Ask("region.force", {{"region", "dev"}})["nextOnDevice"]["region"], "Dev");
    EXPECT_EQ(Ask("bridge.autostart", {{"on", 1}})["autostart"], true);
    EXPECT_GE(Ask("app.freeze", {{"sec", 0}})["frozen"], 0.1);
}

TEST_F(BridgeCommandsTest, SwitchesTesterMode) {
    EXPECT_EQ(Ask("tester.state")["state"], "undecided");
    // The arguments are right, but settings can be changed only while the mode is on, so the order
    // of these steps matters.
    EXPECT_EQ(Ask("tester.set", {{"setting", "CloudLog"}, {"on", 0}})["error"], "режим выключен: tester.on");
    EXPECT_EQ(Ask("tester.on")["settings"]["ThirdPartyAnalyticsOff"], true);
    EXPECT_EQ(Ask("tester.set", {{"setting", "CloudLog"}})["error"], "нужен on=0|1");
    // Names of settings ignore case. The setting is off at once, yet the second flag tells that
    // its effect lasts until a restart.
    const Json state = Ask("tester.set", {{"setting", "thirdpartyanalyticsoff"}, {"on", 0}});
    EXPECT_EQ(state["settings"]["ThirdPartyAnalyticsOff"], false);
    EXPECT_EQ(state["settings"]["ThirdPartyAnalyticsOffUntilRestart"], true);
    EXPECT_EQ(Ask("tester.off")["state"], "off");
}

TEST_F(BridgeCommandsTest, ReadsTheLogByCursor) {
    const Json cursor = Ask("ui.list")["cursor"];
    // The cursor is the number the next entry will get, so line i has first + i and the error
    // first + 2500. This holds only if nothing else is logged meanwhile.
    const int64_t first = cursor["log"];
    for (int i = 0; i < 2500; ++i) engine::Log::Info("line {}", i);
    engine::Log::Write({engine::LogType::Error, std::string(2001, 'x'), "stack"});

    Json page = Ask("log.tail", {{"since", first}, {"run", cursor["run"]}, {"count", 2}, {"grep", "LINE"}});
    EXPECT_EQ(page["lost"], 501);
    EXPECT_EQ(page["entries"][0]["msg"], "line 501");
    EXPECT_EQ(page["next"], first + 503);
    // Only info lines and one error are left, so min=warn finds that error. Its 2001 letters are
    // cut to 2000 and an ellipsis.
    page = Ask("log.tail", {{"count", 1}, {"min", "warn"}});
    EXPECT_EQ(page["entries"][0]["msg"], std::string(2000, 'x') + "…");
    EXPECT_EQ(page["entries"][0]["stack"], "stack");
    EXPECT_EQ(page["next"], first + 2501);
    // With since, the wait also looks through entries written before it was sent.
    EXPECT_EQ(Ask("wait", {{"for", "log"}, {"grep", "line 2400"}, {"since", first}})["found"]["seq"], first + 2400);
}

TEST_F(BridgeCommandsTest, ShowsEventsOfAnalytics) {
    BridgeAnalytics::Add("collector", "match_entered", true,
                         {{"category_1", "duel"}, {"map_name", ""}, {"properties", Json::object()}, {"user", 1}});
    BridgeAnalytics::Add("firebase", "match_exit", false, {{"a", 1}});
    // A collector event is shown in short: fields such as category_1 are lifted to the top, empty
    // ones are left out, and data is held back unless full=1 asks for it. The firebase event shows
    // its data anyway, and false as its third argument shows up as dropped. Both filters ignore
    // case, and name may be a part.
    const Json events = Ask("analytics.events", {{"name", "MATCH"}})["events"];
    EXPECT_EQ(events[0]["category_1"], "duel");
    EXPECT_FALSE(events[0].contains("map_name") || events[0].contains("properties"));
    EXPECT_FALSE(events[0].contains("data") || events[0].contains("user") || events[0].contains("dropped"));
    EXPECT_TRUE(events[1]["dropped"]);
    EXPECT_EQ(events[1]["data"]["a"], 1);
    EXPECT_EQ(Ask("analytics.events", {{"source", "Collector"}, {"full", 1}})["events"][0]["data"]["user"], 1);
}

TEST_F(BridgeCommandsTest, ShowsAmongPlayersOnlyWhatHappensToTheAgent) {
    BridgeCombat::Add({.clientId = 1, .playerId = "7", .isMe = true, .before = 150, .after = 127.5f});
    // Not the agent's own, so it is left out and "others" tells why. It still takes a number: next
    // is 3 after two events, and a cursor moves past what was not shown.
    BridgeCombat::Add({.clientId = 2, .before = 150, .after = 0});
    const Json answer = Ask("health.events");
    EXPECT_EQ(answer["others"], "только на Dev и в редакторе");
    ASSERT_EQ(answer["events"].size(), 1u);
    EXPECT_EQ(answer["events"][0]["delta"], -22.5);
    EXPECT_EQ(answer["next"], 3);
}

TEST_F(BridgeCommandsTest, NeverShowsTheIdThatOpensTheAccount) {
    engine::Preferences::SetText("gameID", "gameID_secret_0123456789");
    AccountReset::RequestFresh();
    AccountReset::ApplyAtLaunch();
    // Read back after ApplyAtLaunch, which acts on the request as a launch would and may replace
    // the stored id.
    const std::string id = engine::Preferences::GetText("gameID");
    const Json account = Ask("state")["account"];
    EXPECT_EQ(account["gameId"], AccountReset::Masked(id));
    EXPECT_THAT(account["thisLaunch"], StartsWith("новый аккаунт " + AccountReset::Masked(id)));
}

TEST_F(BridgeCommandsTest, TellsOfTheMatchUnderWay) {
    EXPECT_TRUE(Ask("state")["match"].is_null());
    // The flow alone gives the match a mode; its status is still None.
    AnalyticsContext::BeginMatchFlow(GameModeType::Game1vs1, {});
    const Json match = Ask("state")["match"];
    EXPECT_EQ(match["mode"], "Game1vs1");
    EXPECT_EQ(match["status"], "None");
}

TEST_F(BridgeCommandsTest, StopsAndStartsAgain) {
    const Json run = Ask("ping")["run"];
    BridgeHost::Stop();
    engine::FrameLoop::RunFrame();
    EXPECT_FALSE(BridgeHost::IsRunning());
    EXPECT_TRUE(BridgeHost::Run("again", true));
    // The run id outlives the host: a restart within one process keeps it, so cursors an agent
    // already holds are not refused as coming from another run.
    EXPECT_EQ(Ask("ping")["run"], run);
    EXPECT_EQ(Ask("state")["cursor"]["run"], run);
}

// Does without the fixture, whose constructor already starts the host. Requests pile up from step
// to step, and the answer names the one that won: the launch extra goes before the flag, the saved
// setting before both, and a one-time restart before the setting.
TEST(BridgeHostTest, StartsWhenSomebodyAskedForIt) {
    const engine::test::TemporaryData data;
    const engine::test::LogRecorder log;
    engine::test::EnterOwnNetwork();
    // Stops the host after a start, so that the next call begins from a stopped one. Ping still
    // tells who started it; an empty string means that it did not start.
    const auto startedBy = [] {
        BridgeHost::StartIfRequested();
        if (!BridgeHost::IsRunning()) return std::string();
        BridgeHost::Stop();
        engine::FrameLoop::RunFrame();
        return BridgeHost::Ping()["startedBy"].get<std::string>();
    };

    // The extra alone is not enough: the same one works further down, once metaData marks the
    // build.
    engine::Android::Answers().launchExtras = {"agent_bridge"};
    EXPECT_EQ(startedBy(), "");
    EXPECT_TRUE(log.Contains("сборка не APK для тестов"));
    setenv("HALVEX_BRIDGE", " 1 ", 1);
    EXPECT_EQ(startedBy(), "флаг debug.halvex.bridge");
    engine::Android::Answers().metaData = {"agent_bridge_adb"};
    EXPECT_EQ(startedBy(), "запуск по ADB");
    BridgeHost::SetStartOnLaunch(true);
    BridgeHost::StartOnceOnNextLaunch();
    EXPECT_EQ(startedBy(), "перезапуск командой app.restart");
    // The call before used up the one-time request, so the lasting setting is named now.
    EXPECT_EQ(startedBy(), "тестовое окно");
    // Batch mode keeps the host off though the flag and the setting still ask for it.
    engine::DeviceProfile::Current().isBatchMode = true;
    EXPECT_EQ(startedBy(), "");
}

}  // namespace
