/*
 * Plays interstitial and rewarded ads against a simulated MAX network and checks which callbacks
 * come, how often and in what order. A test sets the network's answers, asks the service for an
 * ad, runs frames and then takes the notes that the callbacks left. Time matters throughout: the
 * pause between interstitials, the retries of failed loads and the closing of a stuck ad are all
 * measured on the engine's clock.
 */
#include "engine/device/Android.h"
#include "engine/frame/AppEvents.h"
#include "tests/game/support/AdsTest.h"

namespace {

using engine::MaxAnswers;
using engine::MaxSdk;
using testing::ElementsAre;
using testing::IsEmpty;

class MaxSDKServiceTest : public AdsTest {
protected:
    // Plays one rewarded ad and returns its callbacks in the order they came. The answers stay set
    // afterwards, so they also decide how the next ad loads.
    std::vector<std::string> PlayRewarded(MaxAnswers answers) {
        MaxSdk::Answers() = answers;
        service.ShowRewarded(Note("reward"), Note("close"));
        frames.Run(100, 0.1);
        return TakeHeard();
    }

    MaxSDKService& service = *MaxSDKService::Instance();
};

TEST_F(MaxSDKServiceTest, LeavesPlayersAloneForAWhileAfterEachAd) {
    // Stops at 59 s, when an ad is loaded but it is too early to show it. The refusal calls
    // "close" at once, without a frame, so the caller can go on.
    frames.RunUntil([] { return engine::Time::Now() >= 59; });
    service.ShowInterstitial(Note("close"));
    EXPECT_THAT(TakeHeard(), ElementsAre("close"));
    EXPECT_TRUE(log.Contains("[Ad] inter: показа нет, с прошлой 59 с, загружена True"));
    EXPECT_FALSE(service.InterstitialDisplayed());

    WaitForInterstitial();
    service.ShowInterstitial(Note("close"));
    // Once an ad is really shown, "close" has to wait for its end.
    EXPECT_THAT(TakeHeard(), IsEmpty());
    frames.Run(200);
    EXPECT_THAT(TakeHeard(), ElementsAre("close"));
    EXPECT_TRUE(service.InterstitialDisplayed());

    WaitForInterstitial();
    // A rewarded ad starts the wait for interstitials anew as well.
    PlayRewarded(MaxSdk::Answers());
    EXPECT_FALSE(service.CanShowInterstitial());
}

TEST_F(MaxSDKServiceTest, EndsEveryRewardedAdOnceAndPaysWhatWasEarned) {
    EXPECT_THAT(PlayRewarded({.hasAds = true}), ElementsAre("reward", "close"));
    EXPECT_THAT(PlayRewarded({.hasAds = true, .rewards = 0}), ElementsAre("close"));
    // Two rewards from the network for one ad still pay once.
    EXPECT_THAT(PlayRewarded({.hasAds = true, .rewards = 2}), ElementsAre("reward", "close"));
    // A reward that arrives after the closing is paid all the same, so "close" doesn't mean that
    // nothing more will come.
    EXPECT_THAT(PlayRewarded({.hasAds = true, .rewardsLate = true}), ElementsAre("close", "reward"));
    EXPECT_THAT(PlayRewarded({.hasAds = true, .failsToDisplay = true}), ElementsAre("close"));
    EXPECT_THAT(PlayRewarded({}), ElementsAre("reward", "close")) << "one was still loaded";
    // The ad left from the earlier load was used up by the call before, so this one has nothing to
    // show and closes without a reward.
    EXPECT_THAT(PlayRewarded({}), ElementsAre("close"));
}

TEST_F(MaxSDKServiceTest, ARefusedRequestTakesNothingFromTheAdOnTheScreen) {
    service.ShowRewarded(Note("reward"), Note("close"));
    frames.Run(5);
    // The second request is turned down at once through its own "close". The callbacks of the ad
    // on the screen must not be replaced by it.
    service.ShowRewarded(Note("other reward"), Note("other close"));
    EXPECT_THAT(TakeHeard(), ElementsAre("other close"));
    frames.Run(100);
    EXPECT_THAT(TakeHeard(), ElementsAre("reward", "close"));
}

TEST_F(MaxSDKServiceTest, ClosesAnAdItselfWhenTheNetworkForgetsTo) {
    MaxSdk::Answers().neverHides = true;
    service.ShowRewarded({}, Note("close"));
    frames.RunUntil([&] { return !heard.empty(); });
    EXPECT_NEAR(engine::Time::Real(), 1 + 1 + 5, 0.2);  // before it, the ad, and the time to report its end
    EXPECT_TRUE(log.Contains("reward: MAX не сообщил о закрытии за 5 с после возврата, закрываем сами"));
    // Closing the ad ourselves must also lead to loading the next one.
    frames.Run(50);
    EXPECT_TRUE(MaxSdk::Rewarded().IsReady(service.REWARDED));
}

TEST_F(MaxSDKServiceTest, AsksForAnotherAdAfterEverLongerPauses) {
    std::vector<int> pauses;
    double last = 0;
    // Notes the whole seconds since the previous answer, whether that was a failure or a load.
    const auto note = [&](auto&&...) {
        pauses.push_back(int(engine::Time::Now() - std::exchange(last, engine::Time::Now())));
    };
    auto failed = MaxSdk::Rewarded().LoadFailed.Subscribe(note);
    auto loaded = MaxSdk::Rewarded().Loaded.Subscribe(note);
    service.ShowRewarded({}, {});
    // Set after the ad has been requested, so the failures hit the loads that follow it. Seven
    // failures and the final success make eight notes. The first has no fixed length; the others
    // double from 2 up to 64 and stay there, 190 s in all, which the run has to outlast.
    MaxSdk::Answers().failingLoads = 7;
    frames.Run(3000, 0.1);
    EXPECT_THAT(pauses, ElementsAre(testing::_, 2, 4, 8, 16, 32, 64, 64));
}

TEST_F(MaxSDKServiceTest, HidesTheSystemBarsAgainAfterAnAd) {
    engine::AndroidSystemBars& bars = engine::Android::SystemBars();
    engine::Android::Answers().apiLevel = 29;
    // A flag that is already set must survive: 0x1 is still part of 0x1707. On API 29 the flags
    // are used, from 30 on the bars are hidden through their own state.
    bars.visibilityFlags = 0x1;
    PlayRewarded({.hasAds = true});
    EXPECT_EQ(bars.visibilityFlags, 0x1707);
    EXPECT_FALSE(bars.areHidden);
    engine::Android::Answers().apiLevel = 30;
    PlayRewarded({.hasAds = true});
    EXPECT_TRUE(bars.areHidden);
    EXPECT_EQ(bars.behavior, 2);
    // Without an activity the bars can't be changed; this is logged.
    engine::Android::Answers().hasActivity = false;
    PlayRewarded({.hasAds = true});
    EXPECT_TRUE(log.Contains("[MaxSDKService] ApplyImmersiveMode: "));
}

TEST_F(MaxSDKServiceTest, ReportsWhatAnAdEarned) {
    PlayRewarded(MaxSdk::Answers());
    EXPECT_THAT(seen.TakeNames(), ElementsAre("ad_revenue"));
}

TEST(MaxSdkInit, StartsTheSdk) {
    engine::test::Frames frames;
    int starts = 0;
    const auto counting = MaxSdk::Initialized().Subscribe([&] { ++starts; });
    engine::SceneObject::Create("Max").Add<MaxSdkInit>();
    frames.Run(5);
    EXPECT_EQ(starts, 1);
}

TEST_F(MaxSDKServiceTest, TheFirstOneStays) {
    engine::SceneObject& later = engine::SceneObject::Create("Later");
    later.Add<MaxSDKService>();
    EXPECT_TRUE(later.IsBeingDestroyed());
    EXPECT_EQ(MaxSDKService::Instance(), engine::Ref(service));
}

}  // namespace
