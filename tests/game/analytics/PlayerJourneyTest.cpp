/*
 * Drives the analytics facades the way a player's session would and checks which events come out.
 * The calls are static and share one context, so a step like entering a match changes what later
 * calls send. The observer `seen` gathers two separate streams, named events and product events.
 * TakeNames and TakeProducts each empty their own stream, so a check covers only what came since
 * the last take. `frames` moves time forward without real waiting.
 */
#include "engine/device/Android.h"
#include "engine/device/DeviceProfile.h"
#include "game/analytics/AdAnalytics.h"
#include "game/analytics/ControlsAnalytics.h"
#include "game/analytics/FirstTimeAnalytics.h"
#include "game/analytics/LobbyAnalytics.h"
#include "game/analytics/SdkInitializationAnalytics.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/analytics/probes/AppLifecycleTracker.h"
#include "game/analytics/probes/LowMemoryTracker.h"
#include "game/profile/DataBase.h"
#include "tests/game/support/AnalyticsObserver.h"

namespace {

using namespace Project::Scripts::Analytics::Facades;
using testing::ElementsAre;
using testing::IsEmpty;

class PlayerJourneyTest : public engine::test::AnalyticsTest {
protected:
    // Begins a flow and marks it entered, but never ends it, so a second call starts a new flow
    // over the one still open.
    void Play(GameModeType mode) {
        AnalyticsContext::BeginMatchFlow(mode, AnalyticsConnectionPath::Solo);
        AnalyticsContext::MarkMatchEntered(mode);
    }
};

// The two streams count the first shot by different rules. The named event goes out once, in the
// first match entered, even Polygon; the product event waits for a match that isn't Polygon.
// Neither repeats on later shots.
TEST_F(PlayerJourneyTest, AppMetricaCountsTheFirstShotInARealMatch) {
    DataBase::SetPlayerData(std::make_unique<PlayerData>());
    // With no match entered yet, a shot sends nothing and must not use up the one-time event,
    // which is still expected below.
    FirstTimeAnalytics::TryFirstShot();
    EXPECT_THAT(seen.TakeNames(), IsEmpty());
    for (auto mode : {GameModeType::Polygon, GameModeType::Polygon}) {
        Play(mode);
        FirstTimeAnalytics::TryFirstShot();
    }
    EXPECT_THAT(seen.TakeNames(), ElementsAre("first_shot"));
    EXPECT_THAT(seen.TakeProducts(), IsEmpty());
    Play(GameModeType::Deathmatch);
    FirstTimeAnalytics::TryFirstShot();
    FirstTimeAnalytics::TryFirstShot();
    EXPECT_THAT(seen.TakeNames(), IsEmpty());
    EXPECT_THAT(seen.TakeProducts(), ElementsAre("first_shot"));
}

// Four matches give three events, so the fourth match is past the newcomer limit. Each match
// grants 0 and then 10, and the pair leaves a single event.
TEST_F(PlayerJourneyTest, NewcomersAreFollowedForThreeMatches) {
    for (int match = 1; match <= 4; ++match) {
        Play(GameModeType::Deathmatch);
        AnalyticsContext::RememberFinishedMatch("win", 1, AnalyticsMatchEnding::Finish);
        FirstTimeAnalytics::NewcomerCurrencyGranted(ResourceType::Obolin, 0);
        FirstTimeAnalytics::NewcomerCurrencyGranted(ResourceType::Obolin, 10);
    }
    // A fatal check, because the lines below index into the list and would read past its end if
    // fewer events came.
    ASSERT_EQ(seen.events.size(), 3u);
    EXPECT_EQ(seen.events[1].properties.at("newcomer_step"), "match_2_finished");
    EXPECT_EQ(seen.events[1].properties.at("currency_type"), "obolin");
}

TEST_F(PlayerJourneyTest, TellsOfAdsOnlyWhatIsKnown) {
    // An unknown outcome, passed as {}, leaves the "displayed" property out, while a known false
    // is written as "0". Neither counts as a watched ad in the product stream.
    AdAnalytics::InterstitialAdWatched("", {});
    AdAnalytics::InterstitialAdWatched("", false);
    EXPECT_EQ(seen.events[0].properties.count("displayed"), 0u);
    EXPECT_EQ(seen.events[1].properties.at("displayed"), "0");
    EXPECT_THAT(seen.TakeProducts(), IsEmpty());
    // Only a shown ad reaches the product stream, and an empty placement is sent there as
    // "unknown".
    AdAnalytics::InterstitialAdWatched("", true);
    EXPECT_THAT(seen.TakeProducts(), ElementsAre(R"(ad_interstitial {"placement":"unknown"})"));
    seen.TakeNames();
    AdAnalytics::AdRevenue("", "", "", "", -1);
    EXPECT_THAT(seen.TakeNames(), IsEmpty());
}

TEST_F(PlayerJourneyTest, KeyboardAndMouseHaveNoLayout) {
    AnalyticsProperties properties;
    ControlsAnalytics::AddMatchProperties(properties);
    EXPECT_EQ(properties.size(), 3u);
    engine::DeviceProfile::Current().kind = engine::DeviceKind::Pc;
    // Cleared so that the three properties of the first call can't hide whether the PC profile
    // adds some.
    properties.clear();
    ControlsAnalytics::AddMatchProperties(properties);
    EXPECT_TRUE(properties.empty());
}

TEST_F(PlayerJourneyTest, NamesWhatOpensTheShop) {
    engine::test::LogRecorder log;
    // One source has two spellings: the named event says "scene", the product event
    // "lobby_object". Changing one must not change the other.
    LobbyAnalytics::ShopOpened(ShopPage::Weapons, LobbyAnalytics::LobbyOpenSource::Scene);
    EXPECT_EQ(seen.events.back().properties.at("open_source"), "scene");
    EXPECT_THAT(seen.TakeProducts(), ElementsAre(R"(shop_open {"weapon":{"source":"lobby_object"}})"));
    seen.TakeNames();
    // Three refused calls: each is logged and sends nothing. A page number without a name, such as
    // 7, is printed as the number.
    LobbyAnalytics::MatchSelected(GameModeType::Lobby);
    LobbyAnalytics::MatchSelected(GameModeType::Game1x1WithBet);
    LobbyAnalytics::ShopClosed(ShopPage(7));
    EXPECT_THAT(seen.TakeNames(), IsEmpty());
    EXPECT_TRUE(log.Contains("MatchSelected: Lobby is not a selectable match."));
    EXPECT_TRUE(log.Contains("MatchSelected: Unsupported game mode: Game1x1WithBet."));
    EXPECT_TRUE(log.Contains("ShopClosed: Unsupported shop page: 7."));
}

TEST_F(PlayerJourneyTest, MeasuresAbsencesThatTheDeviceSleptThrough) {
    // Before a session begins, pauses and resumes are ignored, and the early pause must not be
    // paired with a resume that comes after BeginSession.
    AppLifecycleTracker::ReportPause(true);
    AnalyticsContext::BeginSession();
    AppLifecycleTracker::ReportPause(false);
    EXPECT_THAT(seen.TakeNames(), IsEmpty());
    AppLifecycleTracker::ReportPause(true);
    // A repeated pause while already paused adds no second "app_backgrounded".
    AppLifecycleTracker::ReportPause(true);
    frames.Skip(2);
    // Moves only the clock's start, so 598 s pass without a frame. With the 2 s skipped above, the
    // absence is 600 s, or 600000 ms.
    frames.clock->start += std::chrono::seconds(598);
    AppLifecycleTracker::ReportPause(false);
    EXPECT_EQ(AppLifecycleTracker::LastPausedMs(), 600000);
    EXPECT_THAT(seen.TakeNames(), ElementsAre("app_backgrounded", "app_resumed"));
}

TEST_F(PlayerJourneyTest, TellsOfLowMemoryNowAndThen) {
    LowMemoryTracker::Subscribe();
    // Subscribing twice is allowed.
    LowMemoryTracker::Subscribe();
    AnalyticsContext::BeginSession();
    for (int i = 0; i < 70; ++i) {
        engine::Android::LowMemory().Raise();
        frames.Skip(10);
    }
    // 70 signals, 10 s apart, cover 700 s and still leave just 20 events. The count takes in every
    // event seen, not a single name.
    EXPECT_EQ(seen.events.size(), 20u);
}

TEST_F(PlayerJourneyTest, TimesTheStagesOfTheSdkLayer) {
    // A failure reported before Started sends nothing, as the final list of names shows.
    SdkInitializationAnalytics::Failed(std::runtime_error("early"));
    SdkInitializationAnalytics::Started();
    frames.Skip(2);
    SdkInitializationAnalytics::ParametersLoaded("Russian", "");
    EXPECT_EQ(seen.events.back().durationMs, 2000);
    // The failed stage is the one that was under way: parameters were already loaded, so it is
    // "managers_creation". The error text is prefixed with the exception's type. After a failure,
    // ManagersCreated sends nothing more.
    SdkInitializationAnalytics::Failed(std::runtime_error("no service"));
    EXPECT_EQ(seen.events.back().properties,
              (AnalyticsProperties{{"failed_stage", "managers_creation"}, {"raw_error", "runtime_error: no service"}}));
    SdkInitializationAnalytics::ManagersCreated();
    EXPECT_THAT(seen.TakeNames(), ElementsAre("sdk_init_started", "sdk_parameters_loaded", "sdk_init_failed_final"));
}

}  // namespace
