/*
 * Drives an armed player's weapons through button presses and waits, and judges the outcome by the
 * messages in sent, the weapon in hand and whether running is allowed. Carry or Equip provides the
 * weapons, then Hold, Tap and Release work the buttons while Wait lets time pass. Since shots can
 * be delayed, the tests look at sent both right after a press and some time later.
 */
#include "engine/render/cameras/Camera.h"
#include "game/character/camera/PlayerCamera.h"
#include "game/character/view/ViewChanger.h"
#include "game/hud/loadout/SwitchWeaponsPanel.h"
#include "game/weapons/core/models/WeaponModel.h"
#include "game/weapons/core/modules/AimingModule.h"
#include "game/weapons/core/modules/SpreadModule.h"
#include "game/weapons/kinds/bullets/Bullet.h"
#include "tests/game/weapons/support/ArmedPlayer.h"

using namespace engine;
using namespace engine::test;
using enum WeaponKey;
using testing::IsEmpty;

namespace {

using Loadout = ArmedPlayer;

TEST_F(Loadout, LastGrenadeGivesWayToALoadedGunAndFistsStandInForIt) {
    Carry({SCAR, P226, Knife, Grenade});
    EXPECT_EQ(weapons->WeaponSlotCount(), 4);
    // Fists come after the carried weapons and are not counted as a slot, so four slots go with a
    // list that ends in Fists.
    EXPECT_EQ(weapons->Weapons().back().id.weaponKey, Fists);
    // Empties the SCAR so that the search for a replacement has to pass over it.
    Ammo().Set(0, 0);

    // The trigger goes down with the SCAR in hand and comes up with the grenade in hand, which
    // must not throw it.
    Hold(true);
    SwitchWeaponsPanel::Instance()->ChangeWeapon(3);
    Wait(1), Release(), Wait(1);
    EXPECT_THAT(sent, IsEmpty()) << "the button was pressed for the gun";
    // One grenade and no reserve, so the next throw is the last. The choice then falls on the
    // P226, as the SCAR is empty.
    Ammo().Set(1, 0);
    Tap(), Wait(2);
    EXPECT_EQ(Weapon().Key(), P226);

    // The grenade slot has nothing left, so Fists are shown for it. The slot stays selected, which
    // is why the reset brings the Grenade back into the hand.
    SwitchWeaponsPanel::Instance()->ChangeWeapon(3);
    EXPECT_EQ(Weapon().Key(), Fists);
    weapons->ResetWeapons();
    EXPECT_EQ(Weapon().Key(), Grenade);
}

TEST_F(Loadout, RespawnDropsAGrenadeThatWasCooking) {
    Equip(Grenade);
    // The second flag of Hold is the button that aims a gun; with a grenade it starts the cooking.
    // The long wait after the reset gives a grenade that was still cooking time to be sent.
    Hold(false, true), Wait(1);
    weapons->ResetWeapons();
    Wait(4);
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(Loadout, ShowsOneModelAndFiresFromItsMuzzleInEitherView) {
    Carry({PaintballGun, P226});
    for (auto view : {ViewChanger::ViewType::TPS, ViewChanger::ViewType::FPS}) {
        ViewChanger::SetView(view);
        Wait(1);
        const auto models = Scenes::FindAll<WeaponModel>();
        // The model of the other view must be gone or inactive. This is an assertion because the
        // first model is read below.
        ASSERT_EQ(models.size(), 1);
        sent.clear();
        // Taken before the tap, so that movement caused by the shot cannot shift the point of
        // comparison.
        const Vector3 muzzle = models[0]->AttackPoint().Position();
        Tap();
        EXPECT_LT(Distance(sent.at(0).vectors[0], muzzle), 0.05);
    }
}

TEST_F(Loadout, WorksWhileNoSceneHasACamera) {
    Carry({SCAR, JumpPadPlacer});
    Camera::Main()->Object().SetActive(false);
    AttackOnce();
    EXPECT_EQ(sent.size(), 1);
    // Nothing is checked after this switch; the test passes if changing weapons and running on
    // without a camera does not fail.
    weapons->SwitchWeaponToIndex(1);
    Wait(1);
}

TEST_F(Loadout, HasNoSlotsAfterItCouldNotBeMade) {
    Equip(SCAR);
    // Without the model controller the new set cannot be built. The old SCAR is gone as well, so
    // the tap below meets an empty list and has to do nothing.
    weapons->_weaponModelController = nullptr;
    weapons->SetNewWeapons({{P226, "Standard"}});
    EXPECT_TRUE(log.Contains("Cannot create weapon models"));
    log.lines.clear();
    EXPECT_THAT(weapons->Weapons(), IsEmpty());
    Tap();
}

TEST_F(Loadout, AimingZoomsAndSteadiesWhileHeldOrToggled) {
    const auto aim = Equip(SCAR).Setting<WSettings::Aiming>();
    const SpreadModule& spread = *Weapon().GetModule<SpreadModule>();
    const CameraViewController& view = PlayerCamera::Instance()->ViewController();
    const float hipSpread = spread.Spread(), hipFov = view.FOV();
    for (bool toggles : {false, true}) {
        DataBase::PlayerData().settings.controlSettings.isToggleAim = toggles;
        // With toggling, one tap enters the aim and another leaves it; otherwise the aim lasts as
        // long as the button is held.
        toggles ? Tap(true) : Hold(false, true);
        Wait(aim.enterTime + 0.1);
        EXPECT_NEAR(view.FOV(), hipFov / aim.zoomScale, 0.01);
        EXPECT_NEAR(spread.Spread(), hipSpread * Weapon().Setting<WSettings::Spread>().multiplier, 0.001);
        EXPECT_FALSE(mayRun);

        toggles ? Tap(true) : Release();
        Wait(aim.exitTime + 0.1);
        // Compared exactly, unlike the values while aiming, so leaving the aim has to restore the
        // starting values and not merely come close.
        EXPECT_EQ(view.FOV(), hipFov);
        EXPECT_EQ(spread.Spread(), hipSpread);
        EXPECT_TRUE(mayRun);
    }
}

TEST_F(Loadout, RunningDelaysOnlyTheFirstShot) {
    Equip(P226);
    Body().SetInputMotion({.move = {0, 1}, .sprint = {.pressDown = true, .pressed = true}});
    ASSERT_TRUE(WaitUntil([&] { return Body().MotionIndicators().RunBlend() == 1; }));
    // Both taps fall into the delay but make a single shot: that one and the immediate shot of the
    // later tap add up to 2.
    Tap(), Tap();
    EXPECT_THAT(sent, IsEmpty());
    EXPECT_FALSE(mayRun);
    ASSERT_TRUE(WaitUntil([&] { return !sent.empty(); }, 0.1));
    Tap();
    EXPECT_EQ(sent.size(), 2);
    Wait(0.15);
    EXPECT_TRUE(mayRun);

    ASSERT_TRUE(WaitUntil([&] { return Body().MotionIndicators().RunBlend() == 1; }));
    Body().SetInputMotion({});
    // Gives the run blend time to fall, since the delay depends on running and not on how long ago
    // the last shot was.
    Wait(0.5);
    Tap();
    EXPECT_EQ(sent.size(), 3) << "at rest it comes at once";
}

TEST_F(Loadout, ShotThatWaitsForTheEndOfARunOutlastsItsClickButNotItsShooter) {
    Equip(Revolver);
    Body().SetInputMotion({.move = {0, 1}, .sprint = {.pressDown = true, .pressed = true}});
    for (const bool dies : {false, true}) {
        ASSERT_TRUE(WaitUntil([&] { return Body().MotionIndicators().RunBlend() == 1; }));
        sent.clear();
        // The button is already up again when the delayed shot is due. It must still be fired by a
        // living player, and dropped if the player dies in between.
        Tap();
        if (dies) player->SI_Die();
        Wait(0.3);
        EXPECT_EQ(sent.size(), dies ? 0 : 1);
    }

    player->Respawn(Zero, 0, 0);
    ASSERT_TRUE(WaitUntil([&] { return Body().MotionIndicators().RunBlend() == 1; }));
    Tap();
    ASSERT_TRUE(WaitUntil([&] { return !sent.empty(); }));
    // This click comes right after a shot and has not been sent when the player dies, so the count
    // stays at 1.
    Tap();
    player->SI_Die();
    Wait(0.3);
    EXPECT_EQ(sent.size(), 1) << "nor does the click after it";

    player->Respawn(Zero, 0, 0);
    Equip(SCAR);
    Hold(true), Wait(0.5);
    player->SI_Die();
    // Cleared after the death, so whatever arrives from here on would have been fired by a dead
    // player.
    sent.clear();
    Wait(0.5);
    EXPECT_THAT(sent, IsEmpty()) << "nor a held trigger";
}

}  // namespace
