/*
 * Checks the shared analytics context and the timed scopes that run beside it. Sessions, lobby
 * visits and match flows move counters and the current scope, and later events take their labels
 * from there. Scopes send step events as frames pass, so how far a test runs the frames decides
 * which steps it sees. Order matters throughout: what a match leaves behind on ending shapes the
 * next lobby visit.
 */
#include "game/analytics/collector/AnalyticsContext.h"

#include "game/analytics/ServersConnectionAnalytics.h"
#include "game/analytics/StartupFlowAnalytics.h"
#include "game/analytics/collector/AnalyticsScopes.h"
#include "tests/game/support/AnalyticsObserver.h"

namespace {

using namespace Project::Scripts::Analytics::Facades;
using testing::ElementsAre;
using testing::IsEmpty;

class AnalyticsContextTest : public engine::test::AnalyticsTest {
protected:
    // Refers to the single instance that the static calls change, so each check reads the current
    // state without fetching it again.
    const AnalyticsContext& context = AnalyticsContext::Instance();
};

TEST_F(AnalyticsContextTest, CountsLobbiesAndMatches) {
    AnalyticsContext::BeginSession();
    AnalyticsContext::BeginLobbyVisit();
    EXPECT_EQ(context.lobbyEntrySource, "startup");
    EXPECT_EQ(AnalyticsScopes::Current(), AnalyticsScope::Lobby);

    AnalyticsContext::BeginMatchFlow(GameModeType::Polygon, AnalyticsConnectionPath::Solo);
    AnalyticsContext::MarkMatchEntered(GameModeType::Polygon);
    // Polygon isn't counted as a match, so the number stays 0 even after it was entered.
    EXPECT_EQ(context.MatchNumber(), 0);
    AnalyticsContext::EndMatchFlow();

    AnalyticsContext::BeginMatchFlow(GameModeType::Deathmatch, AnalyticsConnectionPath::Solo);
    // Deathmatch is counted as soon as its flow begins, before MarkMatchEntered.
    EXPECT_EQ(context.MatchNumber(), 1);
    EXPECT_EQ(context.LobbyNumber(), 1);
    AnalyticsContext::ReportPlayers(3, 10);
    AnalyticsContext::ReportPlayers(5, 10);
    EXPECT_EQ(context.playersMin, 3);
    EXPECT_EQ(context.playersMax, 5);
    AnalyticsContext::MarkMatchEntered(GameModeType::Deathmatch);
    AnalyticsContext::RememberFinishedMatch("win", 1, AnalyticsMatchEnding::Disconnect);
    AnalyticsContext::EndMatchFlow();
    // Outside a match flow a map name is ignored, so no later event can carry the map of a match
    // that is over.
    AnalyticsContext::SetMapName("nowhere");
    EXPECT_EQ(context.mapName, "");
    AnalyticsContext::BeginLobbyVisit();
    // The entry source comes from how the last match ended, here with Disconnect.
    EXPECT_EQ(context.lobbyEntrySource, "after_disconnect");

    // A new session keeps the counters: two lobby visits and one counted match so far.
    AnalyticsContext::BeginSession();
    EXPECT_EQ(context.LobbyNumber(), 2);
    EXPECT_EQ(context.MatchNumber(), 1);
}

TEST_F(AnalyticsContextTest, BoundsItsLabels) {
    // 20 entries, two of them with an empty name or value, come down to 16. The warning counts all
    // 20 as given, and values of 70 characters are cut to 64.
    AnalyticsProperties tests{{"", "x"}, {"x", ""}};
    for (int i = 0; i < 18; ++i) tests[std::to_string(i)] = std::string(70, 'v');
    engine::test::LogRecorder log;
    AnalyticsContext::SetAbTests(tests);
    EXPECT_EQ(context.abTests.size(), 16u);
    EXPECT_EQ(context.abTests.at("0").size(), 64u);
    EXPECT_TRUE(log.Contains("A/B tests: 20, sending the first 16"));

    // Regions are trimmed and put in lower case, and a leading "region." is removed: " Region.RU "
    // becomes "ru". "US" is reported as "world".
    const std::pair<const char*, const char*> regions[] = {
        {" Region.RU ", "ru"}, {"US", "world"}, {" Eu-West", "eu-west"}};
    for (auto& [given, normal] : regions) {
        AnalyticsContext::SetServerRegion(given);
        EXPECT_EQ(context.serverRegion, normal);
    }
}

TEST_F(AnalyticsContextTest, LeavesSourcesForOneEvent) {
    AnalyticsContext::SetExitSource("button");
    // Reading the source also clears it, so a second event can't inherit the reason of the first
    // and gets "unknown".
    EXPECT_EQ(AnalyticsContext::ConsumeExitSource(), "button");
    EXPECT_EQ(AnalyticsContext::ConsumeExitSource(), "unknown");
}

TEST_F(AnalyticsContextTest, TicksWhileAScopeRuns) {
    AnalyticsScopes::Begin(AnalyticsScope::Lobby, "a");
    AnalyticsScopes::Begin(AnalyticsScope::FinishScreen, "b");
    // Takes the events and empties the list, so each call returns only new steps. It dereferences
    // each value, so events without one must not occur in this test.
    auto steps = [&] {
        std::vector<double> seconds;
        for (auto& event : std::exchange(seen.events, {})) seconds.push_back(*event.value);
        return seconds;
    };
    frames.Run(40, 0.1);
    // The same run id doesn't restart the clock. 4 s and 91 s add up to 95 s, which passes the 90
    // s step; a restart would have sent 1 and 3 twice. The finish screen scope sends no steps of
    // its own.
    AnalyticsScopes::Begin(AnalyticsScope::Lobby, "a");  // the same run goes on
    frames.Run(910, 0.1);
    EXPECT_THAT(steps(), ElementsAre(1, 3, 5, 10, 20, 30, 60, 90));
    EXPECT_EQ(AnalyticsScopes::RunId(AnalyticsScope::Lobby), "a");

    // A new id starts the steps over. The jump of 11 s passes 1, 3, 5 and 10 at once, and only the
    // last is sent.
    AnalyticsScopes::Begin(AnalyticsScope::Lobby, "c");
    frames.Skip(11);  // a stall is reported once
    frames.Run(2, 0.1);
    EXPECT_THAT(steps(), ElementsAre(10));
    AnalyticsScopes::End(AnalyticsScope::Lobby);
    frames.Run(100, 1);
    EXPECT_THAT(steps(), IsEmpty());
}

TEST_F(AnalyticsContextTest, FollowsTheStartOfTheApp) {
    StartupFlowAnalytics::AppStart();
    // 35 frames of 0.1 s make 3.5 s, which passes the marks at 1 s and 3 s. Each mark sends one
    // session step and one startup checkpoint.
    frames.Run(35, 0.1);
    EXPECT_THAT(seen.TakeNames(), ElementsAre("app_start", "session_time_step", "startup_time_checkpoint",
                                              "session_time_step", "startup_time_checkpoint"));
    ServersConnectionAnalytics::LobbyEntered();
    // Only the first entry ends the startup and sends events; its 3.5 s fall into the "0-5s"
    // range.
    ServersConnectionAnalytics::LobbyEntered();
    EXPECT_THAT(seen.TakeNames(), ElementsAre("lobby_entered", "loading_completed"));
    EXPECT_THAT(seen.TakeProducts(), ElementsAre(R"(game_ready {"load_time":"0-5s","entry":"lobby"})"));
    EXPECT_FALSE(AnalyticsScopes::IsActive(AnalyticsScope::Startup));

    engine::test::LogRecorder log;
    StartupFlowAnalytics::AppStart();
    EXPECT_TRUE(log.Contains("AppStart called twice"));
    // Another 32 s, so 35.5 s since the start, is long enough for "bounce_rate" to be sent.
    frames.Run(320, 0.1);
    EXPECT_THAT(seen.TakeNames(), testing::Contains("bounce_rate"));
}

}  // namespace
