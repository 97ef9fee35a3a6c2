/*
 * Plays ad breaks with a simulated clock and checks the countdown, the blocked controls and when
 * the lobby and polygon controllers start a break. Enter adds a controller to the scene, the
 * frames let time pass, and Breaks reads from the log which breaks began. The tests thus depend on
 * the wording of the log as well as on the timing.
 */
#include "content/ui/AdBreakOverlay.h"
#include "engine/storage/Preferences.h"
#include "game/ads/AdBreakController.h"
#include "game/ads/AdManager.h"
#include "game/input/InputListeneer.h"
#include "game/localisation/LocalizationManager.h"
#include "tests/game/support/AdsTest.h"

namespace {

using engine::Ref;
using testing::ElementsAre;

class AdBreakTest : public AdsTest {
protected:
    AdBreakTest() { adBreak = Content::AddAdBreak(); }

    template <class Controller>
    engine::SceneObject& Enter() {
        // The frame gives the controller the chance to start before the test goes on.
        engine::SceneObject& object = engine::SceneObject::Create("Controller");
        object.Add<Controller>();
        frames.Run(1);
        return object;
    }
    /// Which breaks have begun, and how.
    std::vector<std::string> Breaks() const {
        std::vector<std::string> breaks;
        // Has to match the logged text exactly, or no break would be found. The message continues
        // with the placement and either "отсчёт", with a countdown, or "без отсчёта", without one.
        constexpr std::string_view start = "[Ad] перерыв ";
        for (const auto& line : log.lines) {
            if (line.message.starts_with(start)) breaks.push_back(line.message.substr(start.size()));
        }
        return breaks;
    }
    bool IsCovered() const { return adBreak->_content->IsActive(); }

    Ref<AdBreak> adBreak;
};

TEST_F(AdBreakTest, CountsDownBeforeEachAd) {
    for (int round = 0; round < 2; ++round) {
        WaitForInterstitial();
        // The timer rounds up, so 2.5 seconds begin at "3 s" and the last text is "1 s", never "0
        // s".
        adBreak->DelayToShow = 2.5f;
        adBreak->Play("lobby_cycle", true);
        // A second call during a countdown changes nothing: the log shows one break for each
        // round.
        adBreak->Play("lobby_cycle", true);
        std::vector<std::string> texts;
        while (!AdManager::IsShowed()) {
            ASSERT_TRUE(IsCovered());
            ASSERT_EQ(controls->State(), ControlState::DontMoveAndRotate);
            ASSERT_TRUE(InputListeneer::AreMenuKeysBlocked());
            // Notes a text only when it changes, since the same one stays for many frames.
            if (texts.empty() || texts.back() != adBreak->_timer->Text()) texts.push_back(adBreak->_timer->Text());
            frames.Run(1);
        }
        EXPECT_THAT(texts, ElementsAre("Ad in 3 s", "Ad in 2 s", "Ad in 1 s"));
        EXPECT_FLOAT_EQ(adBreak->_bg->color.a, 0.75f);
        frames.RunUntil([] { return !AdManager::IsShowed(); });
        EXPECT_FALSE(IsCovered());
        EXPECT_EQ(controls->State(), ControlState::Free);
    }
    EXPECT_THAT(Breaks(), ElementsAre("lobby_cycle: отсчёт", "lobby_cycle: отсчёт"));
}

TEST_F(AdBreakTest, GoesQuietlyWithItsScene) {
    WaitForInterstitial();
    adBreak->Play("lobby_cycle", true);
    frames.Run(10);
    // The countdown has begun and holds the controls. Destroying the object must give them back
    // and must not let the ad follow.
    adBreak->Object().Destroy();
    frames.Run(200);
    EXPECT_EQ(controls->State(), ControlState::Free);
    EXPECT_FALSE(AdManager::IsShowed());
    for (const auto& line : log.lines) EXPECT_NE(line.type, engine::LogType::Exception) << line.message;
}

TEST_F(AdBreakTest, TheNewestOneCounts) {
    AdBreak& newer = Content::AddAdBreak();
    // Adding a second one marks the first for destruction, so Instance has just one candidate.
    EXPECT_TRUE(adBreak->Object().IsBeingDestroyed());
    EXPECT_EQ(AdBreak::Instance(), Ref(newer));
}

TEST_F(AdBreakTest, ComesAtTheEntranceOnlyAWhileAfterTheLastAd) {
    Enter<AdBreakLobbyController>().Destroy();
    EXPECT_THAT(Breaks(), ElementsAre()) << "the first time";
    // 610 frames of 0.1 seconds are 61 seconds, enough for the entrance to bring an ad again.
    frames.Run(610, 0.1);
    Enter<AdBreakLobbyController>();
    EXPECT_THAT(Breaks(), ElementsAre("lobby_entry: без отсчёта"));
}

TEST_F(AdBreakTest, ComesAgainAndAgainWhileThePlayerIsFree) {
    Enter<AdBreakPolygonController>();
    frames.Run(610, 0.1);
    EXPECT_THAT(Breaks(), ElementsAre());
    // Brings the total to 64 seconds; the break begins in these last three.
    frames.Run(30, 0.1);
    EXPECT_THAT(Breaks(), ElementsAre("polygon_cycle: отсчёт"));

    // An open window postpones it, and it starts without a countdown if the time ran out meanwhile.
    frames.Run(300, 0.1);
    ControlStateRequest window(ControlState::DontMove);
    // Lasts 90 seconds, so the break falls due while the window holds the controls. It starts
    // within two seconds of the release.
    frames.Run(900, 0.1);
    EXPECT_EQ(Breaks().size(), 1u);
    window.Release();
    frames.Run(20, 0.1);
    EXPECT_EQ(Breaks().back(), "polygon_cycle: без отсчёта");
    EXPECT_EQ(Breaks().size(), 2u);

    // Any rewarded ad postpones it.
    frames.Run(500, 0.1);
    AdManager::ShowRewardAd("daily_obolin", {}, {});
    // 50 seconds before and 50 after the rewarded ad exceed the wait of the first break, so the ad
    // must have started the count anew.
    frames.Run(500, 0.1);
    EXPECT_EQ(Breaks().size(), 2u);
}

}  // namespace
