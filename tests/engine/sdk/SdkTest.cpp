/*
 * Tries out ads, sign-in, app updates, analytics and remote configuration without their real
 * services, mostly by setting the wanted outcome through Answers. A test sets the outcome, makes
 * the call and then runs frames, because results arrive later through events, callbacks or tasks.
 * Answers are reached through static functions and stay as they are until changed, so the later
 * steps of a test build on the earlier ones. Remote configuration takes its values from files in
 * the data folder, which are written before the configuration is used.
 */
#include "engine/sdk/AppMetrica.h"
#include "engine/sdk/AppUpdateManager.h"
#include "engine/sdk/AppsFlyer.h"
#include "engine/sdk/Firebase.h"
#include "engine/sdk/FirebaseRemoteConfig.h"
#include "engine/sdk/MaxSdk.h"
#include "engine/sdk/PlayGames.h"
#include "engine/storage/Files.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

namespace engine {

using testing::ElementsAre;

class MaxSdkTest : public testing::Test {
protected:
    MaxSdkTest() {
        MaxAds& ads = MaxSdk::Rewarded();
        // Makes a handler that takes any arguments and ignores them, so one helper fits events
        // with different signatures.
        auto note = [this](const char* event) { return [this, event](auto&&...) { events.push_back(event); }; };
        ads.Loaded.SubscribeForever(note("loaded"));
        ads.LoadFailed.SubscribeForever(note("load failed"));
        ads.Displayed.SubscribeForever(note("displayed"));
        ads.DisplayFailed.SubscribeForever(note("display failed"));
        ads.RewardReceived.SubscribeForever(note("reward"));
        ads.RevenuePaid.SubscribeForever(note("revenue"));
        ads.Hidden.SubscribeForever(note("hidden"));
    }

    /// What happens from a load to the end of the show.
    std::vector<std::string> Play(MaxAnswers answers) {
        events.clear();
        MaxSdk::Answers() = answers;
        // Switched on for each case, so that a case has to name only what differs from a normal
        // show.
        MaxSdk::Answers().hasAds = true;
        MaxSdk::Rewarded().Load("unit");
        frames.Run(60, 0.1);
        MaxSdk::Rewarded().Show("unit");
        frames.Run(60, 0.1);
        // Whatever the outcome, no ad is left ready: it was either used up or never loaded.
        EXPECT_FALSE(MaxSdk::Rewarded().IsReady("unit"));
        return events;
    }

    test::Frames frames;
    std::vector<std::string> events;
};

TEST_F(MaxSdkTest, PlaysEveryOutcome) {
    EXPECT_THAT(Play({}), ElementsAre("loaded", "displayed", "revenue", "reward", "hidden"));
    // Showing an ad that failed to load is answered with "display failed", so the caller is not
    // left waiting.
    EXPECT_THAT(Play({.failingLoads = 1}), ElementsAre("load failed", "display failed"));
    EXPECT_THAT(Play({.failsToDisplay = true}), ElementsAre("loaded", "display failed"));
    EXPECT_THAT(Play({.neverHides = true}), ElementsAre("loaded", "displayed", "revenue", "reward"));
    // Rewards can come after the ad is hidden and more than once, so "hidden" does not mean that
    // no reward will follow.
    EXPECT_THAT(Play({.rewards = 2, .rewardsLate = true}),
                ElementsAre("loaded", "displayed", "revenue", "hidden", "reward", "reward"));
}

TEST(PlayGames, SignsInOnlyWhenToldTo) {
    test::Frames frames;
    std::vector<SignInStatus> answers;
    auto note = [&](SignInStatus status) { answers.push_back(status); };
    PlayGames::SignInSilently(note);
    // The callback does not run within the call itself, only in a later frame.
    EXPECT_TRUE(answers.empty());
    frames.Run(10);
    EXPECT_THAT(answers, ElementsAre(SignInStatus::InternalError));
    EXPECT_FALSE(PlayGames::IsAuthenticated());

    // Replaces the whole set of answers, so fields not named here go back to their defaults.
    PlayGames::Answers() = {.manualSignIn = SignInStatus::Success, .userId = "g1"};
    PlayGames::SignInManually(note);
    frames.Run(10);
    EXPECT_THAT(answers, ElementsAre(SignInStatus::InternalError, SignInStatus::Success));
    EXPECT_EQ(PlayGames::UserId(), "g1");
    // Takes effect at once, even though the sign-in before it succeeded.
    PlayGames::Answers().deniesAuthentication = true;
    EXPECT_FALSE(PlayGames::IsAuthenticated());
    PlayGames::Answers().startError = "no service";
    // A start error is thrown by the call itself and does not reach the callback.
    EXPECT_THROW(PlayGames::SignInSilently(note), std::runtime_error);
}

TEST(AppUpdateManager, AnswersForTheStore) {
    test::Frames frames;
    // The manager is a temporary and gone after this line; the task must still finish without it.
    auto info = AppUpdateManager().GetAppUpdateInfo();
    frames.Run(10);
    EXPECT_EQ(info.Result().availability, UpdateAvailability::UpdateNotAvailable);
    AppUpdateManager::Answers().updateErrorCode = "ErrorUserCanceled";
    auto update = AppUpdateManager().StartImmediateUpdate();
    frames.Run(10);
    // An update that the user cancels is no failed task: the error code is its result.
    EXPECT_EQ(update.Result(), "ErrorUserCanceled");
    AppUpdateManager::Answers().creationError = "no service";
    EXPECT_THROW(AppUpdateManager(), std::runtime_error);
}

TEST(Analytics, SendsOnlyWhatItMay) {
    test::Frames frames;
    std::vector<std::string> sent;
    auto note = [&](const std::string& name, auto&) { sent.push_back(name); };
    AppMetrica::EventSent().SubscribeForever(note);
    AppsFlyer::EventSent().SubscribeForever(note);
    FirebaseAnalytics::EventSent().SubscribeForever(note);

    // Events reported before activation are dropped and not kept for later, or this one would turn
    // up in the list.
    AppMetrica::ReportEvent("too early");
    AppMetrica::Activate({.apiKey = "key"});
    AppMetrica::ReportEvent("metrica");
    AppMetrica::SetDataSendingEnabled(false);
    AppMetrica::ReportEvent("switched off");

    AppsFlyer::InitSdk("key", "app", nullptr);
    AppsFlyer::SendEvent("not started", {});
    // InitSdk alone is not enough to send; events go out only between StartSdk and StopSdk.
    AppsFlyer::StartSdk();
    AppsFlyer::SendEvent("flyer", {});
    AppsFlyer::StopSdk(true);
    AppsFlyer::SendEvent("stopped", {});

    // Collection is on from the beginning here, without any call to start it.
    FirebaseAnalytics::LogEvent("firebase", {{"value", 0.5}});
    FirebaseAnalytics::SetAnalyticsCollectionEnabled(false);
    FirebaseAnalytics::LogEvent("switched off", {});
    EXPECT_THAT(sent, ElementsAre("metrica", "flyer", "firebase"));
}

class RemoteConfigTest : public testing::Test {
protected:
    // Runs frames until the task is done, then hands out its result. For a failed task this
    // throws, which the throttling test relies on.
    template <class T>
    T Wait(Task<T> task) {
        frames.RunUntil([&] { return task.IsDone(); });
        return task.Result();
    }

    // Declared before frames, so it is set up first and torn down last.
    test::TemporaryData data;
    test::Frames frames;
};

TEST_F(RemoteConfigTest, ValuesOfTheFileCountOnceActivated) {
    WriteFile(DataFolder() / "remote_config.json", R"({"count": 3, "list": ["Bow", 1.5], "on": true, "text": "a b"})");
    auto& config = FirebaseRemoteConfig::DefaultInstance();
    Wait(config.SetDefaultsAsync({{"count", 4}, {"hours", 1.5}}));
    Wait(config.FetchAsync(0));
    // Fetching alone changes nothing that can be read: the file says 3, but the default of 4 still
    // counts.
    EXPECT_EQ(config.GetValue("count").LongValue(), 4);
    EXPECT_EQ(config.GetValue("count").source, ValueSource::DefaultValue);

    EXPECT_TRUE(Wait(config.ActivateAsync()));
    // Nothing was fetched since the last activation, so there is nothing new to activate.
    EXPECT_FALSE(Wait(config.ActivateAsync()));
    EXPECT_EQ(config.GetValue("count").LongValue(), 3);
    EXPECT_EQ(config.GetValue("count").source, ValueSource::RemoteValue);
    // A list reads as compact JSON text, without the space that the file has after the comma.
    EXPECT_EQ(config.GetValue("list").StringValue(), R"(["Bow",1.5])");
    EXPECT_TRUE(config.GetValue("on").BooleanValue());
    // The file has no "hours", so the default stays in force beside the remote values.
    EXPECT_EQ(config.GetValue("hours").DoubleValue(), 1.5);
    EXPECT_THROW(config.GetValue("text").LongValue(), std::invalid_argument);
    // An unknown key reads as 0, whereas text that is no number throws.
    EXPECT_EQ(config.GetValue("none").LongValue(), 0);
    // Four keys from the file and "hours" from the defaults; "count" is in both but counts once,
    // and asking for "none" added nothing.
    EXPECT_EQ(config.AllValues().size(), 5);
}

TEST_F(RemoteConfigTest, ActiveValuesStayForTheNextLaunch) {
    WriteFile(DataFolder() / "remote_config_active.json", R"({"fetchTime": 1700000000000, "values": {"count": "2"}})");
    auto& config = FirebaseRemoteConfig::DefaultInstance();
    // Stored values can be read before initialization is awaited, and the text "2" converts to a
    // number.
    EXPECT_EQ(config.GetValue("count").LongValue(), 2);
    // The file holds milliseconds: 1700000000000 / 1000 = 1700000000 seconds.
    EXPECT_EQ(Wait(config.EnsureInitializedAsync()).fetchTime.time_since_epoch(), std::chrono::seconds(1700000000));

    FirebaseRemoteConfig::Answers().isThrottled = true;
    EXPECT_THROW(Wait(config.FetchAsync(0)), std::runtime_error);
    EXPECT_EQ(config.Info().lastFetchFailureReason, FetchFailureReason::Throttled);
    // A failed fetch leaves the active values untouched.
    EXPECT_EQ(config.GetValue("count").LongValue(), 2);
}

}  // namespace engine
