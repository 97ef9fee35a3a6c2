#include "game/ads/AdManager.h"

#include "content/sounds/GameMixer.h"
#include "engine/storage/Preferences.h"
#include "game/ads/AdBreak.h"
#include "game/audio/AudioController.h"
#include "game/profile/AnalyticsSave.h"
#include "game/profile/DataBase.h"
#include "game/profile/identity/ABTestService.h"
#include "tests/game/support/AdsTest.h"

namespace {

using engine::MaxSdk;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

class AdManagerTest : public AdsTest {
protected:
    void ShowRewardAd() { AdManager::ShowRewardAd("daily_obolin", Note("reward"), Note("finished")); }
    void PlayToTheEnd() {
        // The wait has a limit, and running into it fails the test. The assertion leaves only this
        // helper, so the calling test goes on after a failure.
        ASSERT_TRUE(frames.RunUntil([] { return !AdManager::IsShowed(); }, 20));
    }
};

TEST_F(AdManagerTest, HoldsTheGameForOneAdAtATime) {
    DataBase::SetPlayerData(std::make_unique<PlayerData>());
    Content::AddAudioController(engine::SceneObject::Create("Volumes")).Init();
    // Reads the gain afresh at each call, so it can be compared before, during and after the ad.
    const auto loudness = [] { return AudioController::GetMixerGroup(AudioMixerGroupType::Master)->Gain(); };
    frames.Run(5);
    ASSERT_FLOAT_EQ(loudness(), 1);

    ShowRewardAd();
    EXPECT_LT(loudness(), 0.01f);
    EXPECT_TRUE(AdManager::IsShowed());
    EXPECT_EQ(controls->State(), ControlState::DontMoveAndRotate);
    EXPECT_FALSE(AdManager::CanShowInterstitial());

    AdManager::ShowRewardAd("reward_skin", Note("second reward"), Note("second finished"));
    AdManager::ShowAd("lobby_cycle", Note("third finished"));
    // Both refused requests are answered at once and only with their "finished"; the second
    // rewarded ad pays nothing.
    EXPECT_THAT(TakeHeard(), ElementsAre("second finished", "third finished"));
    EXPECT_TRUE(log.Contains("An attempt to show an ad when an ad is already being displayed"));

    PlayToTheEnd();
    // The reward comes before the end, and the first ad is unaffected by the two requests made
    // meanwhile.
    EXPECT_THAT(TakeHeard(), ElementsAre("reward", "finished"));
    EXPECT_FLOAT_EQ(loudness(), 1);
    EXPECT_EQ(controls->State(), ControlState::Free);
    EXPECT_THAT(seen.TakeNames(), ElementsAre("ad_revenue", "reward_ad_watched"));
}

TEST_F(AdManagerTest, PaysNothingForAnAdThatWasNotWatched) {
    // The ad plays to its end but grants nothing, so only "finished" may be heard.
    MaxSdk::Answers().rewards = 0;
    ShowRewardAd();
    PlayToTheEnd();
    frames.Run(100);
    // The other way to go unpaid: the ad never appears. The caller must still hear that it is
    // over, or it would wait forever.
    MaxSdk::Answers().failsToDisplay = true;
    ShowRewardAd();
    PlayToTheEnd();
    EXPECT_THAT(TakeHeard(), ElementsAre("finished", "finished"));
    EXPECT_THAT(seen.TakeNames(), Not(Contains("reward_ad_watched")));
}

TEST_F(AdManagerTest, PaysAtTheEndOnAPortalThatTellsOnlyOfThat) {
    tessaro->_platform = Tessaro::Platform::CRAZY_GAMES;
    // Here the reward is reported late. The caller must still hear "reward" before "finished", and
    // each only once.
    MaxSdk::Answers().rewardsLate = true;
    ShowRewardAd();
    frames.Run(200);
    EXPECT_THAT(TakeHeard(), ElementsAre("reward", "finished"));
}

TEST_F(AdManagerTest, RefusesAnAdForNoPlace) {
    // A placement of blanks counts as empty. The exception comes before anything has started, so
    // neither callback is called.
    for (const char* placement : {"", "  "}) {
        EXPECT_THROW(AdManager::ShowAd(placement, Note("finished")), std::invalid_argument);
        EXPECT_THROW(AdManager::ShowRewardAd(placement, Note("reward"), Note("finished")), std::invalid_argument);
    }
    EXPECT_THAT(heard, IsEmpty());
    EXPECT_FALSE(AdManager::IsShowed());
}

TEST_F(AdManagerTest, TellsWhetherAnInterstitialWasSeen) {
    // Asked for without waiting until an interstitial is due: the caller is answered at once, and
    // the event says that nothing was displayed.
    AdManager::ShowAd("lobby_cycle", Note("too early"));
    EXPECT_THAT(TakeHeard(), ElementsAre("too early"));
    EXPECT_EQ(seen.events.back().properties.at("displayed"), "0");
    WaitForInterstitial();
    // An exception from the caller's callback must not keep the manager from sending its event and
    // freeing the controls.
    AdManager::ShowAd("lobby_cycle", [] { throw std::runtime_error("a fault of the caller"); });
    PlayToTheEnd();
    EXPECT_EQ(seen.events.back().properties.at("displayed"), "1");
    EXPECT_EQ(controls->State(), ControlState::Free);
}

TEST_F(AdManagerTest, LeavesTheControlsOfALaterSceneAlone) {
    ShowRewardAd();
    // The controls that the ad blocked are gone. Their successor has asked for a state of its own,
    // which the end of the ad must not reset to Free.
    controls->Object().Destroy();
    frames.Run(1);
    controls = engine::SceneObject::Create("Next").Add<LobbyStateController>();
    controls->EnableState(ControlState::DontMove);
    PlayToTheEnd();
    EXPECT_EQ(controls->State(), ControlState::DontMove);
}

TEST_F(AdManagerTest, PaysTestersWithoutAnAd) {
    // Only 1 counts as skipped; any other stored number, such as this 2, must not hand out
    // rewards.
    engine::Preferences::SetInt("AdManager.SkipRewardAds", 2);
    EXPECT_FALSE(AdManager::IsRewardAdsSkipped());
    AdManager::SetRewardAdsSkipped(true);
    EXPECT_EQ(engine::Preferences::GetInt("AdManager.SkipRewardAds"), 1);
    EXPECT_EQ(AdBreak::ElapsedSeconds(), 0);
    // Ten seconds pass, so the 0 at the end shows that even a skipped ad restarts the time since
    // the last one.
    frames.Run(100, 0.1);
    ShowRewardAd();
    EXPECT_THAT(TakeHeard(), ElementsAre("reward", "finished"));
    EXPECT_EQ(controls->State(), ControlState::Free);
    EXPECT_THAT(seen.TakeNames(), IsEmpty());
    EXPECT_EQ(AdBreak::ElapsedSeconds(), 0);
}

// An interstitial is held back only if a profile exists, the test mode is Accepted, the variant is
// 1 and the first match has not been started. Each step below changes one of these.
TEST_F(AdManagerTest, SparesSomeNewcomersUntilTheirFirstMatch) {
    using enum ABTestService::TestMode;
    WaitForInterstitial();
    const auto resolve = [](ABTestService::TestMode mode, int variant) {
        ABTestService::Init();
        ABTestService::Initialization(mode, variant).Forget();
    };
    resolve(Accepted, 1);
    EXPECT_TRUE(AdManager::CanShowInterstitial()) << "there is no profile yet";
    DataBase::SetPlayerData(std::make_unique<PlayerData>());
    EXPECT_FALSE(AdManager::CanShowInterstitial());
    AdManager::ShowAd("lobby_entry", Note("finished"));
    EXPECT_THAT(TakeHeard(), ElementsAre("finished"));
    EXPECT_FALSE(AdManager::IsShowed());

    // Variant 0 is the group that sees ads as usual.
    resolve(Accepted, 0);
    EXPECT_TRUE(AdManager::CanShowInterstitial());
    // Variant 1 has no effect while the test is disabled.
    resolve(Disabled, 1);
    EXPECT_TRUE(AdManager::CanShowInterstitial());
    resolve(Accepted, 1);
    // Restores the case that was spared above and adds the first match, so the event alone makes
    // the difference.
    AnalyticsSave::TryAddEvent("FIRST_START_MATCH");
    EXPECT_TRUE(AdManager::CanShowInterstitial());
}

}  // namespace
