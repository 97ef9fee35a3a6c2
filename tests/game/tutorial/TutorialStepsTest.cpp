// The four steps in the real level, with the real weapons.
#include "game/character/OwnerShooterController.h"
#include "game/localisation/LocalizationManager.h"
#include "game/world/training/Mannequin.h"
#include "tests/game/tutorial/TutorialFixture.h"
#include "tests/support/WidgetProblems.h"

namespace engine::test {

using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

// Plays the four tutorial steps by feeding button and finger events and by placing the player,
// then reads the outcome from the card, the hints, the markers and the recorded events. The
// constructor launches the level, so a test starts in the first step. The helpers build on one
// another: ShootDown aims through Aim, which places the player through Stand, and ReachGrenadeStep
// uses both to get past the first enemy. They run frames themselves, so game time passes inside
// them and counts towards hints and time limits.
class TutorialSteps : public TutorialFixture {
protected:
    explicit TutorialSteps(DeviceKind device = DeviceKind::Pc) : TutorialFixture(device) { Launch(); }

    static bool IsShown(const Ref<Component>& widget) { return widget->Object().IsActiveInHierarchy(); }
    static std::string Subtitle() { return Ui().Card()._subtitle->Text(); }
    static int Living(const std::vector<Ref<Mannequin>>& group) {
        return int(std::ranges::count_if(group, [](auto& unit) { return unit->VitalSigns().IsAlive(); }));
    }
    // Returns on the first frame with the wanted title, or false once the time is used up. A
    // failed wait has still moved the game on, which the check of the praise below relies on.
    bool TitleBecomes(const std::string& title, double seconds = 6) {
        return frames.RunUntil([&] { return Ui().Card()._title->Text() == title; }, seconds);
    }

    /// A positive pitch looks down.
    void Stand(const Vector3& at, float yaw, float pitch = 0) {
        // The frame after the placement lets the game react to the new pose before the caller
        // reads any text or hint.
        Session()._player->ForceSetPositionFromGame(at + Up * 0.03f, yaw, pitch);
        frames.Run(1);
    }
    void Aim(const Vector3& from, const Ref<Mannequin>& unit) {
        // Yaw 0 looks along +z and 90 along +x, hence atan2 of x over z. The pitch drops the aim
        // half a unit over the distance: about 2.9 degrees at ten units.
        const Vector3 way = unit->Object().Position() - from;
        Stand(from, glm::degrees(std::atan2(way.x, way.z)), glm::degrees(std::atan2(0.5f, Length(way))));
    }
    void ShootDown(const Ref<Mannequin>& unit) {
        DeviceFeed::Push(ButtonEvent{Button::MouseLeft, true});
        // Aim runs one frame a round, so the player is put back to the origin and turned to the
        // target anew while the button stays down. The loop gives up after 500 frames.
        for (int frame = 0; frame < 500 && unit->VitalSigns().IsAlive(); ++frame) Aim(Zero, unit);
        // The button goes up before the assertion, which leaves the function when it fails and
        // would otherwise keep the weapon firing.
        DeviceFeed::Push(ButtonEvent{Button::MouseLeft, false});
        ASSERT_FALSE(unit->VitalSigns().IsAlive());
    }
    // Also works straight after the launch, without any movement key: the throw tests call it
    // first thing.
    void ReachGrenadeStep() {
        Stand(Zero, 0);
        frames.Run(30);
        ShootDown(Session()._standingEnemy);
        ASSERT_TRUE(TitleBecomes("Take the grenade"));
    }
};

TEST_F(TutorialSteps, LeadThroughMovingAndAiming) {
    EXPECT_EQ(Subtitle(), "Move with W, A, S and D");
    EXPECT_TRUE(IsShown(Ui().Hints()._keys));
    // Walking for 0.8 seconds hides the key hint but does not finish the step; the second press of
    // W does.
    Hold(Button::W, 0.8);
    EXPECT_FALSE(IsShown(Ui().Hints()._keys));
    DeviceFeed::Push(ButtonEvent{Button::W, true});
    ASSERT_TRUE(TitleBecomes("Great!", 2));
    DeviceFeed::Push(ButtonEvent{Button::W, false});
    EXPECT_EQ(Ui().Card()._header->Text(), "Step 1 of 4 done");
    // The two waits add up: still no new title after 1.8 seconds, but there within 0.2 more, so
    // the praise stays for about two seconds.
    EXPECT_FALSE(TitleBecomes("Take out the enemy", 1.8)) << "the praise has its time";
    ASSERT_TRUE(TitleBecomes("Take out the enemy", 0.2));
    EXPECT_TRUE(IsShown(Ui().Hints()._turn) && IsShown(Ui().Markers()._marker));

    Stand(Zero, 355);
    EXPECT_EQ(Subtitle(), "Move the mouse to look around") << "five degrees, the short way round";
    Stand(Zero, 90);
    frames.Run(100);
    EXPECT_THAT(Subtitle(), HasSubstr("hold the left mouse button"));
    EXPECT_FALSE(IsShown(Ui().Hints()._turn) || IsShown(Ui().Markers()._marker));
    // The player faces +x here, so what lies ahead along +z is to the left, and the arrow has to
    // sit in the left quarter of the screen.
    EXPECT_LT(Ui().Markers()._edgeArrow->WorldCenter().x, Screen::Width() / 4);

    Hit(Button::Escape);
    // The turn hint was still hidden after 100 frames of play. The 200 frames in the menu must not
    // count towards it, while 40 more after the menu closes bring it up.
    frames.Run(200);
    EXPECT_FALSE(IsShown(Ui().Hints()._turn)) << "time stands still in the menu";
    Hit(Button::Escape);
    frames.Run(40);
    EXPECT_TRUE(IsShown(Ui().Hints()._turn));

    ShootDown(Session()._standingEnemy);
    Hit(Button::K);
    EXPECT_FALSE(Ui().Skip()._dialog->IsActive()) << "a step that is won can't be skipped";
}

TEST_F(TutorialSteps, CanBeFinishedByWhoDoesEverythingWrongFirst) {
    for (float yaw : {90.f, 180.f}) {
        Stand({0, 0, -7}, yaw);
        Hold(Button::W, 6);
        Hold(Button::Space, 0.2);
    }
    EXPECT_LT(Length(Session()._player->Object().Position()), 13) << "the walls hold";
    Stand({0, 0, -7}, 180);
    // Thirty seconds of fire facing along -z must leave the player able to win the step
    // afterwards.
    Hold(Button::MouseLeft, 30);
    ReachGrenadeStep();

    const auto& group = Session()._grenadeEnemies;
    ShootDown(group[1]);
    frames.Run(2);
    EXPECT_EQ(Ui().Toast()._text->Text(), "Use the grenade for this group");
    EXPECT_EQ(Subtitle(), "Bullets won't do here: take the grenade");
    EXPECT_TRUE(frames.RunUntil([&] { return Living(group) == 3; }, 1.3));
    ASSERT_TRUE(TitleBecomes("Blow up the whole group", 9)) << "it is put into the player's hands";

    Stand({0, 0, -7}, 0, 85);
    // A pitch of 85 sends the grenades almost straight down at the player's feet. These four and
    // the hit that follows make the throws=5 of the event.
    for (int wasted = 0; wasted < 4; ++wasted) {
        frames.Run(75);
        Hit(Button::MouseLeft);
    }
    EXPECT_TRUE(TitleBecomes("Almost! Throw another one"));
    frames.Run(200);
    Aim(Zero, group[1]);
    Hit(Button::MouseLeft);
    ASSERT_TRUE(TitleBecomes("Stop the runners", 8));
    EXPECT_THAT(events, Contains("step_completed throws=5 grenade_forced=1 step=3 step_id=grenade"));

    for (int left = 3; left > 0; --left) {
        // The subtitle needs a moment to follow the last kill. Each round shoots the first runner
        // still alive, so the text counts 3, 2, 1.
        frames.Run(2);
        EXPECT_EQ(Subtitle(), fmt::format("Still to go: {}", left));
        ShootDown(std::ranges::find_if(Session()._runners, [](auto& slot) { return slot.Unit->IsAlive(); })->Unit);
    }
    ASSERT_TRUE(ResultOpens());
    // The eight kills are the standing enemy, the one shot with bullets, three by grenade and
    // three runners.
    EXPECT_EQ(events.back(), "finished result=completed kills=8 reward_coins=300 reward_skin=SCAR:Burnout");
    EXPECT_EQ(Ui().Result()._kills->Text(), "8");
    // Walking into the walls takes twelve seconds and the wasted fire thirty, so the run ends in
    // its second minute.
    EXPECT_THAT(Ui().Result()._time->Text(), testing::MatchesRegex("1:[0-5][0-9]"));
    EXPECT_THAT(log.Errors(), IsEmpty());
}

struct Throw {
    Vector3 from;
    float yaw, pitch;
};
// googletest finds this by argument type and prints the parameter with it: the last throw of the
// list reads z6_pitch5.
void PrintTo(const Throw& made, std::ostream* out) { *out << "z" << made.from.z << "_pitch" << made.pitch; }

struct TutorialThrows : TutorialSteps, testing::WithParamInterface<Throw> {};

TEST_P(TutorialThrows, RoughlyAtTheGroupBlowItUp) {
    ReachGrenadeStep();
    Stand(GetParam().from, GetParam().yaw, GetParam().pitch);
    Hit(Button::Digit4);
    frames.Run(40);
    Hit(Button::MouseLeft);
    EXPECT_TRUE(TitleBecomes("Great!")) << Living(Session()._grenadeEnemies) << " still stand";
}

// The throws are deliberately rough. From x 3 and z 6, a yaw of -25 crosses the middle line at
// about z 12.4.
INSTANTIATE_TEST_SUITE_P(, TutorialThrows,
                         testing::Values(Throw{Zero, 0, 0}, Throw{Zero, 8, -12}, Throw{Zero, -6, 10},
                                         Throw{{0, 0, -5}, 0, 2}, Throw{{3, 0, 6}, -25, 5}));

TEST_F(TutorialSteps, KeepEveryTextOnItsCard) {
    using Texts = TutorialTexts;
    StepCard& card = Ui().Card();
    Screen::Set({1024, 768});
    frames.Run(30);
    for (const auto& [title, subtitle] : {std::pair{Texts::AimTitle, Texts::AimFirePc},
                                          {Texts::AimTitle, Texts::AimAuto},
                                          {Texts::GrenadeAgainTitle, Texts::GrenadeThrowPc}}) {
        card.SetTitle(TutorialContext::Text(title));
        card.SetSubtitle(TutorialContext::Text(subtitle));
        for (const auto& language : MembersOf<Language>()) {
            LocalizationManager::SetLanguage(Language(language.value));
            // The new language gets one frame to reach the layout before the card is measured.
            frames.Run(1);
            EXPECT_THAT(WidgetProblems(card.Object()), IsEmpty()) << language.name;
            EXPECT_LT(card._panel->Rect().WorldCorners()[2].x, Ui().Skip()._button->Rect().WorldCorners()[0].x);
        }
    }
}

struct TutorialStepsOnPhone : TutorialSteps {
    TutorialStepsOnPhone() : TutorialSteps(DeviceKind::Phone) {}
};

TEST_F(TutorialStepsOnPhone, AreDoneByPressingWhereTheFingerPoints) {
    const TutorialHints& hints = Ui().Hints();
    Finger thumb(frames);
    // The thumb stays down through three moves of 50 and lifts once the step is won, so the stick
    // is held all the while.
    thumb.Press(hints._joystick->Object());
    for (int i = 0; i < 3; ++i) thumb.MoveBy({0, 50});
    ASSERT_TRUE(TitleBecomes("Great!"));
    thumb.Lift();

    Aim(Zero, Session()._standingEnemy);
    ASSERT_TRUE(TitleBecomes("Take the grenade")) << "the weapon fires by itself";
    // The position of the hint finger is read again for each tap, because it points at a different
    // control once the grenade is in hand.
    thumb.Tap(hints.Finger().Object().Position());
    ASSERT_TRUE(TitleBecomes("Blow up the whole group", 0.1));
    Aim(Zero, Session()._grenadeEnemies[1]);
    frames.Run(40);
    thumb.Tap(hints.Finger().Object().Position());
    EXPECT_TRUE(TitleBecomes("Great!"));
    EXPECT_FALSE(IsShown(hints._finger));
}

}  // namespace engine::test
