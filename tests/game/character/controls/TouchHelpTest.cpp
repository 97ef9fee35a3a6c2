/*
 * Drives the help that a touch player gets, namely the pull of the aim, the automatic fire and the
 * jump onto ledges, together with the buttons shown for them, on a stage set up as a phone. A test
 * arms the player through the shared Fight, places enemies and obstacles ahead along z, lets
 * frames run and then reads the yaw, the attack events or the input that the help wrote to
 * InputListeneer. Several tests put many cases through one player and one world, so a case has to
 * take away its enemy and obstacle and let some frames pass before the next begins.
 */
#include "content/effects/FireAndSmoke.h"
#include "content/places/Buildings.h"
#include "content/places/Mechanisms.h"
#include "content/places/Paints.h"
#include "game/character/controls/MobileInputControl.h"
#include "game/character/view/ViewChanger.h"
#include "game/character/view/ViewShooterVFX.h"
#include "game/hud/loadout/SwitchWeaponsPanel.h"
#include "game/input/touch/InputListeneerMobile.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "game/weapons/views/effects/SmokeZone.h"
#include "tests/game/character/Fight.h"

#include <gtest/gtest.h>

namespace engine::test {
namespace {

class TouchHelp : public testing::Test {
protected:
    // Runs while the fixture's members still exist, so an error logged at any time in a test fails
    // it, even if its own checks pass.
    void TearDown() override { EXPECT_EQ(log.Errors(), std::vector<std::string>{}); }

    ControlSettingsData& settings() { return DataBase::PlayerData().settings.controlSettings; }
    // The remainder lies between -180 and 180, so a yaw of 359.9 reads as about -0.1 and can be
    // compared with 0.
    float Yaw() { return std::remainder(fight.body().MotionIndicators().PositionData().yRotation, 360.f); }

    // Members are built in this order: the fight takes the stage, so the stage must come first,
    // and the log already exists when the fight is built.
    Stage stage{DeviceKind::Phone};
    LogRecorder log;
    Fight fight{stage};
};

TEST_F(TouchHelp, PullsTowardsAnEnemyOnlyWhoCanBeSeenAndFought) {
    struct Case {
        const char* name;
        Vector3 feet;
        bool pulls, isAiming = true, isAlive = true, hasWall = false, isOn = true;
    };
    // The first case is the one that works, and the next four change a single condition of it. The
    // last two move the enemy instead: 2.5 m aside is too far, and 1.5 m aside at only 0.5 m ahead
    // is about 72 degrees off the view.
    const Case cases[] = {
        {"near the crosshair", {1, 0, 10}, true},
        {.name = "from the hip", .feet = {1, 0, 10}, .pulls = false, .isAiming = false},
        {.name = "dead", .feet = {1, 0, 10}, .pulls = false, .isAlive = false},
        {.name = "behind a wall", .feet = {1, 0, 10}, .pulls = false, .hasWall = true},
        {.name = "switched off", .feet = {1, 0, 10}, .pulls = false, .isOn = false},
        {"beyond the magnet", {2.5f, 0, 10}, false},
        {"within the magnet, out of the cone", {1.5f, 0, 0.5f}, false},
    };
    // Without automatic fire the turn of the view is the only help under test.
    settings().SetAutoShooting(false);
    fight.Arm(WeaponKey::M16);
    for (const Case& test : cases) {
        // Turns the player back to yaw 0, since a case that pulled has left it at about 5.7
        // degrees.
        fight.player->ForceSetPositionFromGame(Up * 0.02f, 0, 0);
        fight.Run(0.1);
        settings().SetAutoAim(test.isOn);
        const Content::Fighter enemy = Fight::AddEnemy(test.feet);
        enemy.target.SetActive(test.isAlive);
        // The wall exists in every case. At z = 5 it stands between the player and the enemy at z
        // = 10, at z = -5 it is behind the player and hides nobody.
        SceneObject& wall = Fight::AddBlock({0, 0, test.hasWall ? 5 : -5}, {9, 9, 1});
        InputListeneer::SetInputWeapons({.altAction = {.pressDown = test.isAiming, .pressed = test.isAiming}});
        fight.Run(1.5);
        // An enemy 1 m aside and 10 m ahead is at atan(1 / 10), about 5.7 degrees. Where nothing
        // may pull, the yaw has to stay at 0.
        EXPECT_NEAR(Yaw(), test.pulls ? 5.7f : 0, 0.2f) << test.name;
        // Aiming ends and the enemy and wall go before the next case, or they would still be there
        // when it measures.
        InputListeneer::SetInputWeapons({});
        enemy.target.Object().Destroy();
        wall.Destroy();
        fight.Run(0.5);
    }
}

TEST_F(TouchHelp, AttacksByEachWeaponsProfileWhileAnEnemyIsInItsZone) {
    for (const WeaponKey weapon : {WeaponKey::P226, WeaponKey::M16, WeaponKey::Minigun, WeaponKey::Bow}) {
        SCOPED_TRACE(EnumName(weapon));
        fight.Arm(weapon);
        int attacks = 0;
        const Subscription counting = fight.weapons().OnAttackEvent.Subscribe([&](auto&&...) { ++attacks; });
        // Read after Arm, because the delay belongs to the profile of the weapon now in hand.
        const float delay = fight.weapons().CurrentWeapon()->Data().autoAttackProfile.CurrentSettings().duration;
        const Content::Fighter enemy = Fight::AddEnemy({0, 0.4f, 6});
        // Stops 0.04 s short of the profile's delay, when the attack must not be pressed yet. The
        // 4 s that follow have to bring at least two attacks, so the help goes on after the first.
        fight.Run(delay - 0.04);
        EXPECT_FALSE(InputListeneer::InputWeapons().attack.pressed);
        fight.Run(4);
        EXPECT_GE(attacks, 2);

        enemy.target.SetActive(false);
        // Gives an attack that has already begun time to end before the count starts again from
        // zero.
        fight.Run(0.5);
        attacks = 0;
        fight.Run(2);
        EXPECT_EQ(attacks, 0);
        // Equal to a default InputButton means that no part of the press is left behind, not just
        // that nothing is fired.
        EXPECT_EQ(InputListeneer::InputWeapons().attack, InputButton{});
        enemy.target.Object().Destroy();
    }
}

TEST_F(TouchHelp, HoldsItsFireForAReload) {
    ButtonUICustom& button = *Scenes::FindAll<MobileInputControlShooter>().front()->_rechargeButton;
    Fight::AddEnemy({0, 0.4f, 9});
    for (const WeaponKey weapon : {WeaponKey::SCAR, WeaponKey::P226, WeaponKey::AWP}) {
        fight.Arm(weapon);
        int attacks = 0, reloads = 0;
        const auto counting = fight.weapons().OnAttackEvent.Subscribe([&](auto&&...) { ++attacks; });
        const auto countingReloads = fight.weapons().OnStartRechargeEvent.Subscribe([&] { ++reloads; });
        // Waits for the first shot, so that the reload is asked for while the automatic fire is at
        // work.
        stage.frames.RunUntil([&] { return attacks > 0; }, 2);
        PointerEvent finger;
        // The finger stays down for the whole 4 s with the enemy still in view. Exactly one reload
        // means that the resting finger does not start another and that the automatic fire does
        // not break it off and begin again.
        button.OnPointerDown(finger);
        fight.Run(4);
        EXPECT_EQ(reloads, 1) << EnumName(weapon) << ", with a finger that rests on the button";
        button.OnPointerUp(finger);
    }
}

TEST_F(TouchHelp, FiresAtNobodyWhomThePlayerCannotSee) {
    fight.Arm(WeaponKey::SCAR);
    int attacks = 0;
    const Subscription counting = fight.weapons().OnAttackEvent.Subscribe([&](auto&&...) { ++attacks; });
    // Tells whether a shot falls within the given time. It shares the counter with the
    // subscription above and clears it after a short wait, so that a shot from the step before is
    // not counted.
    const auto fires = [&](double seconds = 0.5) {
        fight.Run(0.1);  // a shot may be on its way
        attacks = 0;
        fight.Run(seconds);
        return attacks > 0;
    };
    Fight::AddEnemy({0, 0.4f, 12});
    EXPECT_TRUE(fires());

    constexpr float radius = 4;
    SmokeZone& smoke = Effects::AddSmokeCloud(SceneObject::Create("Grenade"));
    smoke.SetValues(radius, 99, Curve::Linear(0, 0, 1, 1));
    smoke.Play(1);
    // The player is at 0, the enemy at 12 and the cloud reaches 4 m to either side. At 18 it spans
    // 14 to 22, beyond the enemy; at 12 it covers the enemy; at 6 it spans 2 to 10, between them;
    // at 4 and 0 it reaches the player; at -5 it ends at -1, behind the player.
    for (const auto [place, isHidden] :
         {std::pair(18.f, false), {12, true}, {6, true}, {4, true}, {0, true}, {-5, false}}) {
        smoke.Object().SetPosition({0, 0, place});
        EXPECT_EQ(fires(), !isHidden) << "smoke " << place << " m ahead";
    }

    // The cloud was left at -5, where it hides nobody, so it is the flash alone that stops the
    // fire here.
    PlayerShooterComponents::Instance()->_viewShooterVFXController->Flash().Play({0, 1, 5}, 1);
    EXPECT_FALSE(fires(1.5));
    fight.Run(1);
    EXPECT_TRUE(fires()) << "the flash has faded";
}

TEST_F(TouchHelp, FiresOverTheCoverOfADuckedPlayerOnlyWhatPassesIt) {
    ViewChanger::SetView(ViewType::TPS);
    InputListeneer::SetInputMotion({.crouch = {.pressed = true}});
    // The block reaches from the ground to a height of 1 m and stands half a metre ahead of the
    // player.
    Fight::AddBlock({0, 0.5f, 0.6f}, {6, 1, 0.2f});
    Fight::AddEnemy({0.85f, 0, 12});
    // Cover, enemy and stance are the same for both weapons, so the different outcome comes from
    // the weapon.
    for (const auto [weapon, fires] : {std::pair(WeaponKey::SCAR, false), {WeaponKey::AWP, true}}) {
        fight.Arm(weapon);
        int attacks = 0;
        const Subscription counting = fight.weapons().OnAttackEvent.Subscribe([&](auto&&...) { ++attacks; });
        fight.Run(2);
        EXPECT_EQ(attacks > 0, fires) << EnumName(weapon);
    }
}

TEST_F(TouchHelp, StrikesWhoIsInAKnifesReachInBothViews) {
    fight.Arm(WeaponKey::Knife);
    for (const ViewType view : {ViewType::FPS, ViewType::TPS}) {
        ViewChanger::SetView(view);
        // Lets the change of view settle before an enemy is there to strike.
        fight.Run(1.5);
        int attacks = 0;
        const Subscription counting = fight.weapons().OnAttackEvent.Subscribe([&](auto&&...) { ++attacks; });
        const Content::Fighter enemy = Fight::AddEnemy({0, 0.4f, 1.2f});
        fight.Run(2);
        EXPECT_GE(attacks, 1) << int(view);
        enemy.target.Object().Destroy();
        fight.Run(0.5);
    }
}

TEST_F(TouchHelp, FiresThroughGlassUnlessItsOwnBlastWouldReachThePlayer) {
    // The enemy stands 10 m ahead, beyond the pane in all three cases. The same pane at 2 m lets
    // the pistol fire but holds the launcher, which may fire once the pane is 7 m away.
    for (const auto [weapon, glass, fires] : {std::tuple(WeaponKey::P226, 2.f, true),
                                              {WeaponKey::GrenadeLauncher, 2, false},
                                              {WeaponKey::GrenadeLauncher, 7, true}}) {
        fight.Arm(weapon);
        // A new pane for every case, as the shots of the one before may have broken it.
        SceneObject& place = SceneObject::Create("Place");
        Content::AddBreakable(place, Content::Colors().glass, {Forward * glass, {4, 4, 0.06f}}, 1);
        int attacks = 0;
        const Subscription counting = fight.weapons().OnAttackEvent.Subscribe([&](auto&&...) { ++attacks; });
        const Content::Fighter enemy = Fight::AddEnemy({0, 0.4f, 10});
        fight.Run(2);
        EXPECT_EQ(attacks > 0, fires) << EnumName(weapon) << " with glass " << glass << " m ahead";
        enemy.target.Object().Destroy();
        place.Destroy();
    }
}

TEST_F(TouchHelp, TheAttackButtonIsThereOnlyWhileTheWeaponDoesNotFireByItself) {
    const auto& panel = *Scenes::FindAll<MobileInputControlShooter>().front();
    // Lists the attack, alternative action and reload buttons, in that order.
    const auto shown = [&] {
        return std::vector{panel._attackButton->Object().IsActive(), panel._altActionButton->Object().IsActive(),
                           panel._rechargeButton->Object().IsActive()};
    };
    // Before a weapon is armed none of the three buttons is shown.
    EXPECT_EQ(shown(), (std::vector{false, false, false}));
    fight.Arm(WeaponKey::M16);
    EXPECT_EQ(shown(), (std::vector{false, true, true}));

    Fight::AddEnemy({0, 0.4f, 6});
    fight.frames.RunUntil([] { return InputListeneer::InputWeapons().attack.pressed; });
    // The automatic fire is holding the attack at this moment. Switching it off has to release the
    // press and bring the button up at once, as no frame runs before the checks.
    settings().SetAutoShooting(false);
    EXPECT_FALSE(InputListeneer::InputWeapons().attack.pressed);
    EXPECT_EQ(shown(), (std::vector{true, true, true}));
}

TEST_F(TouchHelp, TheControlsAreGoneWhileThePlayerIsDead) {
    fight.Arm(WeaponKey::M16);
    const SceneObject& panel = *Scenes::FindAll<MobileInputControlShooter>().front()->_panel;
    const SceneObject& weapons = SwitchWeaponsPanel::Instance()->Object();
    EXPECT_TRUE(panel.IsActive() && weapons.IsActive());
    fight.player->SI_Die();
    EXPECT_FALSE(panel.IsActive() || weapons.IsActive());
    // A weapon given to a dead player must not bring the controls back; that is left to the
    // respawn.
    fight.Arm(WeaponKey::SCAR);
    EXPECT_FALSE(panel.IsActive() || weapons.IsActive());
    fight.player->Respawn(Up * 0.05f, 0, 0);
    EXPECT_TRUE(panel.IsActive() && weapons.IsActive());

    // This time the dead body is destroyed and not respawned, so the panel has to come back for a
    // new body. The test does not touch fight.player after this.
    fight.player->SI_Die();
    fight.player->Object().Destroy();
    fight.Run(0.1);
    Content::MatchOwnCharacter.Instantiate(Up * 0.05f, Identity).Get<OwnerShooterController>()->Init(nullptr);
    fight.Run(0.1);
    EXPECT_TRUE(panel.IsActive()) << "the next body lives";
}

TEST_F(TouchHelp, JumpsOntoALowLedgeAndAtNoKerbWallOrRailing) {
    Joystick& stick = *Scenes::FindAll<Joystick>().front();
    PointerEvent finger, pushed;
    finger.position = {400, 300};
    pushed.position = {400, 700};
    int jumps = 0;
    fight.body().MotionIndicators().OnJumpEvent.SubscribeForever([&] { ++jumps; });
    // Walks forward from the origin for two seconds with the stick pushed up, then checks the way
    // covered, the jumps and the height reached. The jump input has to be clear again while the
    // stick is still pushed.
    const auto walkAgainst = [&](float height, bool isJumped, bool isTaken) {
        fight.player->ForceSetPositionFromGame(Up * 0.02f, 0, 0);
        jumps = 0;
        stick.OnBeginDrag(finger);
        stick.OnDrag(pushed);
        fight.Run(2);
        EXPECT_GT(fight.player->Object().Position().z, 1.5f);
        // A bool compares as 0 or 1, so a ledge that needs a jump must take exactly one.
        EXPECT_EQ(jumps, isJumped) << height;
        EXPECT_NEAR(fight.player->Object().Position().y, isTaken ? height : 0, 0.05f) << height;
        EXPECT_EQ(InputListeneer::InputMotion().jump, InputButton{});
        stick.OnEndDrag(pushed);
    };
    // The lowest block is walked up without a jump, those from 0.5 to 1.1 m take one, and for 1.4
    // m and more no jump is even tried.
    for (const auto [height, isJumped, isTaken] : {std::tuple(0.25f, false, true),
                                                   {0.5f, true, true},
                                                   {0.8f, true, true},
                                                   {1.1f, true, true},
                                                   {1.4f, false, false},
                                                   {3, false, false}}) {
        // Centred at half its height, the block stands on the ground with its top at the given
        // height. Its front is at z = 12 - 20 / 2 = 2.
        SceneObject& block = Fight::AddBlock({0, height / 2, 12}, {4, height, 20});
        walkAgainst(height, isJumped, isTaken);
        block.Destroy();
        fight.Run(0.1);
    }
    Content::AddRailing(SceneObject::Create("Place"), Content::Colors().metal, {-2, 0, 2}, {2, 0, 2});
    // The height serves only as the label of a failure here, since the player is expected to stay
    // on the ground.
    walkAgainst(0.85f, false, false);
}

}  // namespace
}  // namespace engine::test
