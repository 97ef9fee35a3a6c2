// Who gets the tutorial, and every way out of it.
#include "engine/scene/Template.h"
#include "game/tutorial/TutorialRewards.h"
#include "game/ui/MainScreen.h"
#include "game/ui/UiController.h"
#include "tests/game/tutorial/TutorialFixture.h"

namespace engine::test {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

class TutorialRunTest : public TutorialFixture {
protected:
    using TutorialFixture::TutorialFixture;

    // Asks through the key and confirms, so the question must be able to open. The result window
    // follows a little later.
    void Skip() {
        Hit(Button::K);
        Tap(Ui().Skip()._yes);
    }
    static bool IsAsking() { return Ui().Skip()._dialog->IsActive(); }
    static bool IsMenuOpen() { return UiController::Instance()->MainScreen()->InFocus(); }
    static int32_t Coins() { return Progress().resource.GetAmmount(ResourceType::Obolin); }
};

TEST_F(TutorialRunTest, IsOnlyForNewPlayers) {
    Launch(TutorialLaunchMode::Never);
    EXPECT_EQ(Exit(0), TutorialExit::None);

    // A recorded first match is enough to count as an old player.
    Progress().analyticsEvents.events.push_back("FIRST_START_MATCH");
    Launch();
    EXPECT_EQ(Exit(0), TutorialExit::None);

    // The match record is cleared first, so that the completed tutorial alone has to keep the
    // player out.
    Progress().analyticsEvents.events.clear();
    Progress().tutorial.Complete("FirstSessionTutorial");
    Launch();
    EXPECT_EQ(Exit(0), TutorialExit::None);
    EXPECT_THAT(events, IsEmpty());
}

TEST_F(TutorialRunTest, IsLeftOutWhenItsContentFailsOrStalls) {
    Assets::Trial(Tutorial::ContentKey).fails = true;
    Launch();
    EXPECT_EQ(Exit(), TutorialExit::None);
    EXPECT_THAT(events.back(), StartsWith("load_failed error="));
    EXPECT_TRUE(log.Contains("[FirstSessionTutorial] Content load failed: "));

    // Replaces the whole trial, which also clears the earlier failure.
    Assets::Trial(Tutorial::ContentKey) = {.isStalled = true};
    // With the game clock stopped, the time limit has to count real time. The content is still
    // awaited after 29 seconds and given up within the next 2.
    Time::SetScale(0);
    Launch();
    EXPECT_EQ(Exit(29), std::nullopt);
    EXPECT_EQ(Exit(2), TutorialExit::None);
    EXPECT_EQ(events.back(), "load_failed error=timeout");
    EXPECT_TRUE(FirstSessionTutorial::IsNewByData(Progress())) << "the next start tries again";
}

TEST_F(TutorialRunTest, LeadsToTheLobbyWhenItsSceneOrLevelIsBroken) {
    // Static because the registered content keeps a pointer to it, and the registration may
    // outlast this test.
    static const Template bare("Bare Level", [](SceneObject&) {});
    Assets::Register<TutorialContent>("Bare", {}, [] { return std::make_shared<TutorialContent>(&bare); });
    Scenes::Register("Empty", [] {});
    settings->Content.key = "Bare";

    // Three depths of failure: a scene that does not exist, one without a session, and the real
    // room with a level that lacks its markers. Each must end in the lobby, with its cause in the
    // log and no reward.
    for (const auto& [scene, reason] : {std::pair{"Nowhere", "Scene 'Nowhere' is not in the build settings."},
                                        {"Empty", "TutorialSession is missing in scene 'Empty'."},
                                        {"TutorialRoom", "has no TutorialMapMarkers"}}) {
        settings->SceneName = scene;
        Launch();
        EXPECT_EQ(Exit(), TutorialExit::Lobby) << scene;
        EXPECT_TRUE(log.Contains(reason)) << scene;
        EXPECT_THAT(events.back(),
                    StartsWith("finished result=failed kills=0 reward_coins=0 reward_skin= step=0 step_id= error="));
    }
    EXPECT_EQ(Coins(), 0);
}

TEST_F(TutorialRunTest, EndsInOrderWhenItsSceneGoesDuringAStep) {
    Launch();
    // Replaces the tutorial's scene while the first step waits for the player to move. The run
    // must end as cancelled at that step and log a single error.
    stage.Load([] {});
    EXPECT_EQ(Exit(), TutorialExit::Lobby);
    EXPECT_THAT(events.back(), HasSubstr("step=1 step_id=move error=OperationCanceled"));
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("Tutorial failed, going to the lobby")));
}

TEST_F(TutorialRunTest, RewardsASkipOnceAndDoesNotWaitLongForTheSave) {
    Launch();
    Skip();
    ASSERT_TRUE(ResultOpens(0.3));
    EXPECT_EQ(Ui().Result()._title->Text(), "Welcome to the arena!");
    EXPECT_FALSE(Ui().Result()._stats->IsActive());
    EXPECT_TRUE(Ui().Result()._skinIcon->sprite);
    // One saved text must hold both the finished tutorial and the skin, so that neither can be
    // stored without the other.
    EXPECT_THAT(storage->saved, Contains(testing::AllOf(HasSubstr("FirstSessionTutorial"), HasSubstr("Burnout"))));

    frames.Run(20);
    Tap(Ui().Result()._toBattle);
    // Leaving waits for the save, but only up to a limit: still waiting after 2.8 seconds, in
    // battle within 0.4 more.
    EXPECT_EQ(Exit(2.8), std::nullopt);
    EXPECT_EQ(Exit(0.4), TutorialExit::Battle);
    EXPECT_THAT(events, ElementsAre(StartsWith("eligible group=tutorial config_source="), "started",
                                    "finished result=skipped kills=0 reward_coins=300 reward_skin=SCAR:Burnout "
                                    "step=1 step_id=move",
                                    "exit exit=battle"));
    EXPECT_TRUE(Progress().weaponSelectStorage.IsUsingSkin({WeaponKey::SCAR, "Burnout"}));
    EXPECT_THAT(log.Errors(), IsEmpty());

    stage.Load([] {});
    events.clear();
    // A forced run for a player who has already finished reports no eligibility and pays nothing,
    // so the coins stay at 300.
    Launch(TutorialLaunchMode::Always);
    Skip();
    ASSERT_TRUE(ResultOpens());
    EXPECT_THAT(events, ElementsAre("started", HasSubstr("reward_coins=0 reward_skin= ")));
    EXPECT_EQ(Coins(), 300);
}

TEST_F(TutorialRunTest, EscapeClosesTheQuestionAndNeverTheResult) {
    Launch();
    Hit(Button::K);
    EXPECT_TRUE(IsAsking());
    Hit(Button::Escape);
    // One press closes the question and must not open the menu as well.
    EXPECT_FALSE(IsAsking() || IsMenuOpen());

    // With no question open, the same key now brings up the menu, and 30 frames let it appear.
    Hit(Button::Escape);
    frames.Run(30);
    Finger(frames).Tap(Ui()._pauseExitButton->Object());
    ASSERT_TRUE(IsAsking()) << "the skip button has moved into the menu";
    Tap(Ui().Skip()._yes);
    ASSERT_TRUE(ResultOpens());

    // Neither key may close the result or put the question over it, since the player still has to
    // choose where to go.
    Hit(Button::Escape);
    Hit(Button::K);
    EXPECT_TRUE(Ui().Result()._window->IsActive());
    EXPECT_FALSE(IsAsking());
    // Closes the window behind the tutorial's back; it has to return within 0.1 seconds.
    Ui().Result()._window->Close();
    ASSERT_TRUE(ResultOpens(0.1)) << "whoever else closes it";
    frames.Run(20);
    Tap(Ui().Result()._toLobby);
    EXPECT_EQ(Exit(), TutorialExit::Lobby);
}

TEST_F(TutorialRunTest, ShowsTheResultWithoutAnIconThatDoesNotCome) {
    // The icon never arrives, so the result holds back for more than 2 seconds and then opens
    // without it. The skin's name is shown all the same.
    Assets::Trial("WeaponSkins/SCAR/Burnout").isStalled = true;
    Launch();
    Skip();
    EXPECT_FALSE(ResultOpens(2));
    ASSERT_TRUE(ResultOpens(2));
    EXPECT_FALSE(Ui().Result()._skinIcon->IsEnabled());
    EXPECT_EQ(Ui().Result()._skinName->Text(), "Skin: Burnout");
}

struct TutorialRunOnPhone : TutorialRunTest {
    TutorialRunOnPhone() : TutorialRunTest(DeviceKind::Phone) {}
};

TEST_F(TutorialRunOnPhone, BackClosesTheQuestionFirstAndThenWorksTheMenu) {
    Launch();
    Tap(Ui().Skip()._button);
    ASSERT_TRUE(IsAsking());
    // The three presses close the question, open the menu and close the menu, in that order. The
    // question must stay closed throughout.
    for (bool opensMenu : {false, true, false}) {
        Hit(Button::Escape);
        EXPECT_FALSE(IsAsking());
        EXPECT_EQ(IsMenuOpen(), opensMenu);
    }
}

}  // namespace engine::test
