/*
 * Tests the services around ads: reports of ad revenue to AppsFlyer, the age question, and the
 * pausing of the game while an ad is up. The attribution tests play a rewarded ad through the
 * SDK's ad manager and record what reaches AppsFlyer. The other two need no ad: they create the
 * service or the bridge themselves and look at preferences, time scale and audio.
 */
#include "engine/audio/Audio.h"
#include "engine/scene/Scenes.h"
#include "engine/sdk/AppsFlyer.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/events/EventSystem.h"
#include "game/ads/AgeGate.h"
#include "game/analytics/outside/ThirdPartyAnalytics.h"
#include "game/diagnostics/tester/TesterMode.h"
#include "game/sdk/ads/AdManagerBridge.h"
#include "game/sdk/ads/AppsFlyerAdAndIAPCallbacks.h"
#include "tests/game/support/AdsTest.h"

namespace {

using engine::AppsFlyer;
using engine::AppsFlyerTexts;
using engine::MaxSdk;
using engine::Preferences;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

class AttributionTest : public AdsTest {
protected:
    AttributionTest() {
        AppsFlyer::AdRevenueSent().SubscribeForever([this](const auto& revenue, const AppsFlyerTexts& texts) {
            sent.push_back(revenue.monetizationNetwork + revenue.currency);
            additional = texts;
        });
    }
    void WatchAd() {
        tessaro->AdManager().ShowRewardAd({}, {}, {}, false);
        frames.Run(200);
    }

    std::vector<std::string> sent;
    AppsFlyerTexts additional;
};

TEST_F(AttributionTest, HearsWhatAdsEarnUnlessATesterWantsSilence) {
    ThirdPartyAnalytics::SubscribeAtLaunch();
    engine::SceneObject::Create("AppsFlyer").Add<AppsFlyerAdAndIAPCallbacks>();
    EXPECT_TRUE(AppsFlyer::IsRunning());
    WatchAd();
    EXPECT_THAT(sent, ElementsAre("Stand-inUSD"));
    EXPECT_THAT(additional, ElementsAre(Pair("ad_unit", "a83f05be71d4e0c2"), Pair("ad_type", "REWARDED")));

    TesterMode::TurnOn("test");
    EXPECT_FALSE(AppsFlyer::IsRunning());
    WatchAd();
    // Still one entry from the first ad: tester mode has stopped AppsFlyer, so the second ad isn't
    // reported there.
    EXPECT_EQ(sent.size(), 1u);
    EXPECT_THAT(seen.TakeNames(), ElementsAre("ad_revenue", "ad_revenue")) << "the game's own analytics go on";
}

TEST_F(AttributionTest, ComesBackAfterASilentRun) {
    // Sets up what a silent run leaves behind, a stopped SDK that is marked as started. Creating
    // the component has to get it running again.
    AppsFlyer::StopSdk(true);
    ThirdPartyAnalytics::Started(ThirdPartyAnalytics::Sdk::AppsFlyer, true);
    engine::SceneObject::Create("AppsFlyer").Add<AppsFlyerAdAndIAPCallbacks>();
    EXPECT_TRUE(AppsFlyer::IsRunning());
}

TEST(AgeGate, RemembersTheAnswer) {
    engine::test::TemporaryData data;
    engine::test::Frames frames;
    std::string chosen;
    AgeGatePopup::OnAgeChosen().SubscribeForever([&](const std::string& ageGroup) { chosen = ageGroup; });
    const auto popup = std::make_shared<engine::Template>("Age", [](engine::SceneObject& root) {
        root.Add<AgeGatePopup>([&](AgeGatePopup& made) {
            // One button can serve for all four answers because the test calls Select itself and
            // presses none of them.
            made.under13 = made.between13and15 = made.over16 = made.over18 = root.Add<engine::PushButton>();
        });
    });
    // Stands for one launch of the game. It is called twice on the same preferences, so the second
    // call shows what was remembered.
    const auto start = [&] {
        engine::SceneObject::Create("Gate").Add<AgeGateService>([&](AgeGateService& gate) {
            gate.requireAgeGate = true;
            gate.popup = popup;
        });
        frames.Run(2);
    };
    start();
    EXPECT_TRUE(engine::EventSystem::Current());
    // The popup exists but is inactive at this point, so the search has to include inactive
    // objects.
    const auto popups = engine::Scenes::FindAll<AgeGatePopup>(true);
    ASSERT_EQ(popups.size(), 1u);
    EXPECT_FALSE(popups[0]->Object().IsActive());

    popups[0]->Select("age_13_15");
    EXPECT_EQ(chosen, "age_13_15");
    EXPECT_EQ(Preferences::GetText("age_group"), "age_13_15");
    start();
    // Empty means both that the answered popup is gone and that the second launch made no new one.
    EXPECT_THAT(engine::Scenes::FindAll<AgeGatePopup>(true), IsEmpty());
}

TEST(AdManagerBridge, LetsTheGameGoOnAsItWas) {
    engine::test::Frames frames;
    Tessaro::AdManagerBridge ads(Tessaro::Platform::VK);
    EXPECT_TRUE(ads.IsCanShowSticky());
    EXPECT_FALSE(Tessaro::AdManagerBridge(Tessaro::Platform::CRAZY_GAMES).IsCanShowSticky());
    ads.PauseGameplay();
    // Pauses don't add up: after two of them a single ResumeGameplay brings back time and sound.
    ads.PauseGameplay();
    EXPECT_TRUE(ads.IsShowing());
    EXPECT_EQ(engine::Time::Scale(), 0);
    EXPECT_TRUE(engine::Audio::IsPaused());
    ads.ResumeGameplay(true);
    EXPECT_EQ(engine::Time::Scale(), 1);
    EXPECT_FALSE(engine::Audio::IsPaused());

    engine::Time::SetScale(0.5f);
    ads.OnPauseStateChanged(true);
    ads.OnPauseStateChanged(false);
    EXPECT_EQ(engine::Time::Scale(), 0.5f);
    // The scale of 2 isn't picked up by the next pause. The 0.5 kept from the first
    // OnPauseStateChanged(true) is what comes back.
    engine::Time::SetScale(2);
    ads.OnPauseStateChanged(true);
    ads.OnPauseStateChanged(false);
    EXPECT_EQ(engine::Time::Scale(), 0.5f) << "it returns to the state before the first pause";
}

}  // namespace
