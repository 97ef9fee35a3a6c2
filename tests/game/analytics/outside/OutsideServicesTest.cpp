/*
 * Checks when events may reach the outside services AppMetrica and Firebase. The two treat an
 * early event differently: AppMetrica drops it and counts the loss, while Firebase keeps it until
 * it is ready. On a tester's device both stay silent, and other SDKs are stopped through a
 * registered callback. `sent` collects what arrives at either SDK, in order, so an empty list
 * means nothing got through.
 */
#include "engine/sdk/AppMetrica.h"
#include "engine/sdk/Firebase.h"
#include "engine/storage/Preferences.h"
#include "game/analytics/outside/AppMetricaInit.h"
#include "game/analytics/outside/FirebaseEvents.h"
#include "game/analytics/outside/FirebaseInit.h"
#include "game/analytics/outside/ThirdPartyAnalytics.h"
#include "game/diagnostics/tester/TesterMode.h"
#include "tests/game/support/AnalyticsObserver.h"

namespace {

using engine::Preferences;
using testing::ElementsAre;
using testing::IsEmpty;

class OutsideServicesTest : public engine::test::AnalyticsTest {
protected:
    OutsideServicesTest() {
        ThirdPartyAnalytics::SubscribeAtLaunch();
        engine::AppMetrica::EventSent().SubscribeForever(
            [this](const std::string& name, const std::string& json) { sent.push_back(name + json); });
        engine::FirebaseAnalytics::EventSent().SubscribeForever([this](const std::string&, const auto& parameters) {
            // Keeps only the second parameter, where the first argument of LogAdImpression ends
            // up. The order of parameters is thus part of the check, and std::get throws if it
            // isn't text.
            sent.push_back(std::get<std::string>(parameters[1].second));
        });
    }

    void StartAppMetrica(const std::string& key) {
        // Created inactive so that the key is in place before SetActive lets the component start.
        auto& object = engine::SceneObject::CreateInactive("AppMetrica");
        object.Add<AppMetricaInit>()._apiKey = key;
        object.SetActive(true);
    }

    std::vector<std::string> sent;
    engine::test::LogRecorder log;
};

// A range includes its lower bound but not its upper: 4999 ms is still "0-5s", 5000 is "5-10s".
// The last range is open, and a negative wait falls into the first.
TEST(AppMetricaEvents, PutsTimesIntoRanges) {
    EXPECT_EQ(AppMetricaEvents::LoadTimeRange(4999), "0-5s");
    EXPECT_EQ(AppMetricaEvents::LoadTimeRange(5000), "5-10s");
    EXPECT_EQ(AppMetricaEvents::LoadTimeRange(40000), "40s+");
    EXPECT_EQ(AppMetricaEvents::WaitRange(-1), "0-10s");
    EXPECT_EQ(AppMetricaEvents::ByMode("1x1"), engine::ParseJson(R"({"mode":"1x1"})"));
}

TEST_F(OutsideServicesTest, AppMetricaHearsNothingBeforeItsActivation) {
    AppMetricaEvents::Send(AppMetricaEventName::GameReady);
    // A blank key doesn't activate the SDK, so this event is lost like the one before, making two.
    // Both still show up among the observed products.
    StartAppMetrica(" ");
    AppMetricaEvents::Send(AppMetricaEventName::GameReady);
    EXPECT_THAT(sent, IsEmpty());
    EXPECT_EQ(seen.products.size(), 2u);
    EXPECT_TRUE(log.Contains("DROPPED: not activated (dropped total 2)"));

    StartAppMetrica("0123456789abcdef0123456789abcdef");
    // The log shows only the first eight and last four characters of the key.
    EXPECT_TRUE(log.Contains("key 01234567...cdef,"));
    // Only this event arrives; the two dropped earlier aren't sent after activation. Under nests
    // the properties beneath the mode.
    AppMetricaEvents::Send(AppMetricaEventName::MatchStart, AppMetricaEvents::Under("1x1", {{"wait", "0-10s"}}));
    EXPECT_THAT(sent, ElementsAre(R"(match_start{"1x1":{"wait":"0-10s"}})"));
    frames.Run(20);
    EXPECT_TRUE(log.Contains("items: appmetrica_device_id=OK, appmetrica_uuid=OK"));
}

TEST_F(OutsideServicesTest, FirebaseEventsWaitUntilItIsReady) {
    FirebaseEvents::LogAdImpression("a", "unit", "video", 0.5);
    // Negative revenue is refused, while 0 is valid, so of the three events "a" and "c" are kept.
    FirebaseEvents::LogAdImpression("b", "unit", "video", -1);
    FirebaseEvents::LogAdImpression("c", "unit", "video", 0);
    FirebaseInit init;
    init.Init();
    // A second Init is harmless: the kept events go out once and the config is loaded once.
    init.Init();
    EXPECT_THAT(sent, IsEmpty());
    frames.Run(20);
    EXPECT_THAT(sent, ElementsAre("a", "c"));
    EXPECT_TRUE(init.IsInitialized());
    EXPECT_THAT(seen.TakeNames(), ElementsAre("firebase_config_loaded"));
}

TEST_F(OutsideServicesTest, AFailureOfFirebaseIsToldAndEndsItsPart) {
    engine::FirebaseApp::Answers().dependencyError = std::make_exception_ptr(std::runtime_error("no play services"));
    FirebaseEvents::LogAdImpression("a", "unit", "video", 0.5);
    FirebaseInit init;
    init.Init();
    frames.Run(20);
    // Even an explicit SetReady can't release the kept event after Firebase has failed.
    FirebaseEvents::SetReady();
    EXPECT_THAT(sent, IsEmpty());
    // True after a failure as well: it says the start is over, not that Firebase works.
    EXPECT_TRUE(init.IsInitialized());
    ASSERT_EQ(seen.events.size(), 1u);
    EXPECT_EQ(seen.events[0].properties,
              (AnalyticsProperties{{"status", "UnavailableOther"}, {"raw_error", "no play services"}}));
}

TEST_F(OutsideServicesTest, StayQuietOnDevicesOfTesters) {
    std::vector<bool> calls;
    bool fails = true;
    // The flag is true to stop the SDK and false to let it run. Throwing stands for an SDK that
    // can't be stopped yet.
    ThirdPartyAnalytics::Register(ThirdPartyAnalytics::Sdk::AppsFlyer, [&](bool off) {
        if (fails) throw std::runtime_error("busy");
        calls.push_back(off);
    });
    StartAppMetrica("0123456789abcdef");
    // Both services are made ready first, so the silence below can only come from tester mode.
    FirebaseEvents::SetReady();
    // Outside tester mode there is no wish either way, which differs from a wish to run.
    EXPECT_EQ(ThirdPartyAnalytics::Wanted(ThirdPartyAnalytics::Sdk::AppsFlyer), std::nullopt);

    TesterMode::TurnOn("test");
    const std::string key = "TesterMode.SdkOff.AppsFlyer";
    EXPECT_FALSE(Preferences::Has(key));  // it couldn't be stopped, and the next change tries again
    fails = false;
    // Any change of a tester setting retries the stop. It now succeeds, and only then is the key
    // stored.
    TesterMode::Set(TesterSetting::CloudLog, false);
    EXPECT_EQ(Preferences::GetInt(key), 1);
    AppMetricaEvents::Send(AppMetricaEventName::GameReady);
    FirebaseEvents::LogAdImpression("a", "unit", "video", 0.5);
    EXPECT_THAT(sent, IsEmpty());

    // Lifting the setting calls the SDK with false and removes the key, so TurnOff has nothing
    // left to undo and makes no third call.
    TesterMode::Set(TesterSetting::ThirdPartyAnalyticsOff, false);
    TesterMode::TurnOff();
    EXPECT_THAT(calls, ElementsAre(true, false));
    EXPECT_FALSE(Preferences::Has(key));
    AppMetricaEvents::Send(AppMetricaEventName::GameReady);
    // One "game_ready" only: events from the silent time were dropped, not kept for later.
    EXPECT_THAT(sent, ElementsAre("game_ready"));
}

}  // namespace
