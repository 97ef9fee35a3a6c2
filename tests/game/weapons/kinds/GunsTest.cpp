// Behaviour specific to single guns.
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/cameras/CameraShake.h"
#include "game/character/PlayerComponents.h"
#include "game/character/view/PlayerFreezeController.h"
#include "game/weapons/core/modules/AttackRayModules.h"
#include "game/weapons/kinds/guns/DrawnGuns.h"
#include "game/weapons/kinds/guns/Minigun.h"
#include "game/weapons/kinds/guns/SniperRifleScope.h"
#include "tests/game/weapons/support/ArmedPlayer.h"

using namespace engine;
using namespace engine::test;

namespace {

using enum WeaponKey;
using enum WeaponState;

// Fixture for tests of single guns. They drive the gun in hand through its buttons, as a player
// would, and read the recorded attacks in sent, the ammunition, the state of the weapon and the
// damage of the victims.
class Guns : public ArmedPlayer {
protected:
    // Belongs to the weapon in hand at the moment of the call, so the gun must be equipped first.
    float Dmg() const { return float(Weapon().Setting<WSettings::Damage>().dmg); }
};

TEST_F(Guns, AnswerAHeldButtonAndQuickPressesEachInTheirWay) {
    const struct {
        WeaponKey key;
        // An automatic gun such as SCAR goes on firing while the button is held, P226 wants a
        // press for each shot, and M16 gives one burst of 3 either way.
        size_t heldForASecond, ofTwoQuickPresses;
    } cases[] = {{SCAR, 9, 1}, {P226, 1, 2}, {M16, 3, 3}, {SawedOff, 1, 2}, {Remington870, 2, 1}, {AWP, 1, 1}};
    for (const auto& gun : cases) {
        SCOPED_TRACE(EnumName(gun.key));
        Equip(gun.key);
        Hold(true), Wait(1), Release();
        EXPECT_EQ(sent.size(), gun.heldForASecond);
        // Equipped afresh, so that the shots of the held button are not counted again.
        Equip(gun.key);
        Tap(), Tap(), Wait(1);
        EXPECT_EQ(sent.size(), gun.ofTwoQuickPresses);
    }
}

TEST_F(Guns, ShakeTheViewOnceForAllPellets) {
    Equip(Remington870);
    AttackOnce();
    float tilt = 0;
    for (int i = 0; i < 20; ++i) {
        tilt = std::max(tilt, Length(CameraShake::Degrees()));
        Wait(frame);
    }
    EXPECT_GT(tilt, 0);
    // The longest shake one shot can give has all three axes at the full magnitude, hence the root
    // of 3. A shake for each pellet would add up beyond it.
    EXPECT_LE(tilt, Weapon().Data().cameraShakeSettings.magnitude * std::sqrt(3.f));
}

TEST_F(Guns, ReloadFasterWithACartridgeLeftAndKeepNothingOfAReloadCutShort) {
    Carry({SCAR, P226});
    const auto times = Weapon().Setting<WSettings::Recharge>().times;
    // left is also the index into times: entry 0 is for an empty magazine, entry 1 for one that
    // still holds a cartridge. The whole reserve of 10 fits in, so the count ends at 10 and then
    // 11.
    for (int left : {0, 1}) {
        Ammo().Set(left, 10);
        const double start = Time::Now();
        PressReload();
        WaitFor(ReadyToAttack);
        EXPECT_NEAR(Time::Now() - start, times[left].preReload + times[left].postReload, 4 * frame);
        EXPECT_EQ(Ammo().Value(), 10 + left);
    }
    PressReload();
    EXPECT_EQ(Weapon().State(), ReadyToAttack) << "The reserve is empty";

    ::Ammo& ammo = Ammo();
    // The reference was taken while SCAR was in hand. After the switch, Ammo() would give that of
    // the other gun.
    ammo.Set(5, 10);
    PressReload();
    weapons->SwitchWeaponToIndex(1);
    Wait(3);
    EXPECT_EQ(ammo.Value(), 5);
}

// The reload key is pressed half a second into held fire, when the gun may be unable to reload
// yet. The table tells what happens next and whether the reload still follows.
TEST_F(Guns, RememberTheReloadKeyUntilTheyAreReady) {
    const auto freezer = PlayerShooterComponents::Instance()->_playerFreezeController;
    const struct {
        WeaponKey key;
        const char* next;
        std::function<void()> act;
        bool reloads;
    } cases[] = {
        {SCAR, "nothing", [] {}, true},
        {AWP, "nothing", [] {}, true},
        {Remington870, "nothing", [] {}, false},
        {Minigun, "a short burst", [&] { Wait(1); }, true},
        {Minigun, "a long burst", [&] { Wait(2); }, false},
        {AWP, "a click", [&] { Release(), Tap(); }, false},
        {AWP, "a freeze", [&] { freezer->FreezeIntoIceBlock(9), Wait(0.1), freezer->Unfreeze(); }, false},
        {AWP, "a switch and back", [&] { weapons->SwitchWeaponToIndex(1), weapons->SwitchWeaponToIndex(0); }, false},
        {AWP, "death", [&] { player->SI_Die(); }, false},
    };
    for (const auto& [key, next, act, reloads] : cases) {
        SCOPED_TRACE(fmt::format("{}, {}", key, next));
        Carry({key, P226});
        Hold(true), Wait(0.5);
        // The action runs with the fire button still down, unless it lets go itself as the click
        // does.
        PressReload(), act(), Release();
        // Rows without a reload wait the full 2 seconds, so one that comes late is caught too.
        EXPECT_EQ(WaitUntil([&] { return Weapon().State() == Recharge; }, 2), reloads);
    }
}

TEST_F(Guns, LoadOneByOneUntilThePlayerFires) {
    for (WeaponKey key : {Remington870, GrenadeLauncher}) {
        SCOPED_TRACE(EnumName(key));
        Equip(key);
        Ammo().Set(2, 10);
        PressReload();
        // Two cartridges have gone in, leaving 8 in reserve. The shot then takes one of the 4, and
        // a reserve still at 8 shows that no further one was loaded.
        ASSERT_TRUE(WaitUntil([&] { return Ammo().Value() == 4; }));
        Hold(true);
        ASSERT_TRUE(WaitUntil([&] { return !sent.empty(); }));
        Release();
        EXPECT_EQ(Ammo().Value(), 3);
        EXPECT_EQ(Ammo().Reserve(), 8);
    }
}

TEST_F(Guns, WithAnEndlessReserveNeverRunOutOfShells) {
    weapons->SetActiveInfiniteAmmo(true);
    Equip(Remington870);
    // The reserve holds only 2, so the magazine can fill to its capacity only if loading does not
    // depend on the reserve.
    Ammo().Set(0, 2);
    PressReload();
    WaitFor(ReadyToAttack);
    EXPECT_EQ(Ammo().Value(), Weapon().Setting<WSettings::Ammo>().capacity);
}

TEST_F(Guns, SniperPiercesBodiesUpToAWallAndLeavesTheScope) {
    Equip(AWP);
    // The far body is a tenth of a unit wide at 90 units, so it is hit only if the scoped shot
    // goes almost exactly where the eye looks.
    const Victim &near = AddVictim(10), &far = AddVictim(Eye() + Forward * 90.0f, Vector3(0.1f));
    AddWall(Eye() + Forward * 95.0f, {5, 5, 1});
    const Victim& covered = AddVictim(100);
    const auto scope = Scenes::FindFirst<SniperRifleScope>();

    Hold(false, true), Wait(0.5);
    EXPECT_FALSE(scope->_models.at(0)->IsActive());
    Tap(), Wait(0.3);
    EXPECT_EQ(near.Total(), Dmg());
    EXPECT_EQ(far.Total(), Dmg());
    EXPECT_EQ(covered.Total(), 0);
    EXPECT_TRUE(scope->_models.at(0)->IsActive()) << "Although the aim button is still held";
    EXPECT_FALSE(scope->_animator->GetBool("IsAiming"));
}

TEST_F(Guns, SniperReloadsHalfwayThroughItsLastPause) {
    Equip(AWP);
    Ammo().Set(1, 5);
    Tap();
    WaitFor(Recharge);
    // The tap used the last cartridge, so the reload starts by itself. With 2 seconds between
    // attacks it would begin 1 second after the shot.
    EXPECT_NEAR(Time::Now() - sent.at(0).time, Weapon().Data().settings.timeBetweenAttack / 2, 2 * frame);
}

TEST_F(Guns, BeamBouncesOntoABodyButNotForEver) {
    Equip(EnergyRifle);
    SceneObject& mirror = AddWall(Eye() + Forward * 10.0f, {4, 4, 0.01f});
    // Turned by 45 degrees, the mirror sends a beam that flies forward off to the right, where the
    // victim stands at the same depth.
    mirror.SetRotation(Euler(0, -45, 0));
    const Victim& aside = AddVictim(Eye() + Vector3(8, 0, 10), One);
    Tap();
    EXPECT_EQ(aside.Total(), Dmg());
    // An attack sends one vector more than it has bounces: 2 for this single bounce, and
    // MaxBounces + 1 when the limit ends the beam below.
    EXPECT_EQ(sent.at(0).vectors.size(), 2);

    // Between two walls that almost touch, it would bounce thousands of times before it has run its length.
    WaitFor(ReadyToAttack);
    const Vector3 eye = Eye();
    // Each wall is 1 unit thick around 0.52, so the gap between them is 0.04 wide. With the
    // direction used below, the beam gets only 0.0004 further along the walls with each crossing.
    for (float side : {-1.0f, 1.0f})
        AddWall(eye + Vector3(side * 0.52f, 0, 0), {1, 0.2f, 50}).SetLayer(Layers::Named("Ignore Player"));
    // Calls the module directly, because the attack needs a direction of its own instead of the
    // one the player looks in.
    Weapon().GetModule<AttackModule>()->Attack(Normalized(Vector3(1, 0, 0.01f)));
    EXPECT_EQ(sent.at(1).vectors.size(), AttackLaserModule::MaxBounces + 1);
}

TEST_F(Guns, LauncherHitsWhomTheEyesSeeAndNobodyBehindAWall) {
    // Each wall is 8 wide, 4 high and 0.4 thick around the given point. The second case puts it
    // between player and victim. In the third it begins at x = 0.2, just beside the line of sight.
    // In the fourth its top is at 1.4, below the view.
    const struct {
        WeaponKey launcher;
        float distance;
        std::optional<Vector3> wall;
        bool isHit;
    } cases[] = {{GrenadeLauncher, 0.4f, {}, true},
                 {GrenadeLauncher, 1, Vector3(0, 2, 0.54f), false},
                 {GrenadeLauncher, 5, Vector3(4.2f, 2, 1.2f), true},
                 {RPG, 5, Vector3(0, -0.6f, 0.9f), true}};  // the muzzle touches a window sill
    for (const auto& [launcher, distance, wall, isHit] : cases) {
        // Clears away the wall and the victim of the case before.
        NewScene();
        Equip(launcher);
        const Victim& victim = AddVictim(distance);
        if (wall) AddWall(*wall, {8, 4, 0.4f});
        AttackOnce(), Wait(0.3);
        EXPECT_EQ(!victim.hits.empty(), isHit) << distance;
    }
}

TEST_F(Guns, DrawRaisesDamageAndSpeedUpToTheFullPull) {
    auto& bow = Equip<WeaponSpace::Bow>(Bow);
    const auto& data = bow.DataAs<GunBowData>();
    const float speed = bow.Setting<WSettings::Ballistic>().speed;
    // A pull of 2 holds the string past the full pull and must gain nothing by it. A pull of 0 is
    // a plain tap of the main button, without the raised damage or speed.
    for (float pull : {2.0f, 0.5f, 0.0f}) {
        SCOPED_TRACE(pull);
        Victim& victim = AddVictim(5);
        if (pull > 0) {
            Hold(false, true), Wait(pull * data.pullTime);
            EXPECT_EQ(bow.CanAutoAttack(), pull >= 1);
            Release();
        } else {
            Tap();
        }
        Wait(1);
        // The release falls on a whole frame and not exactly on the wanted pull, which is what the
        // tolerances here and below allow for.
        EXPECT_NEAR(victim.Total(), Dmg() * Lerp(1.0f, data.pullDamageMultiplier, pull), 3);
        EXPECT_NEAR(Length(sent.back().vectors[1]), speed * Lerp(1.0f, data.pullPowerMultiplier, pull), 2);
        EXPECT_FALSE(bow.DisplayCooldown()->IsShown());
        // Otherwise this body would stand in the way of the arrow meant for the next victim.
        victim.Object().Destroy();
    }
}

TEST_F(Guns, MinigunFiresOnlyWarmAndAimingKeepsItSo) {
    // Walks forward for 0.2 seconds, reads the speed and stops again, so the samples compared at
    // the end are all taken the same way.
    const auto speed = [&] {
        Body().SetInputMotion({.move = {0, 1}});
        Wait(0.2);
        const float speed = Body().MotionIndicators().SpeedMove();
        Body().SetInputMotion({});
        return speed;
    };
    const float unladen = speed();
    auto& minigun = dynamic_cast<WeaponSpace::Minigun&>(Carry({Minigun, P226}));
    const float laden = speed();
    const float warmUp = minigun.DataAs<GunMinigunData>().warmingUpTime;
    int spins = 0;
    weapons->OnChangeWeaponInfoEvent.SubscribeForever([&](const auto& info) { spins = info.value; });

    // Stops just short of the warm-up time, when the barrels turn but nothing may have been fired.
    // The 0.3 seconds that follow take it past that point.
    Hold(true), Wait(warmUp - 0.1);
    EXPECT_THAT(sent, testing::IsEmpty());
    EXPECT_EQ(spins, 1);
    Wait(0.3);
    EXPECT_THAT(sent, testing::Not(testing::IsEmpty()));

    // The second button alone keeps the barrels turning. That is why the next press must fire
    // within 0.1 seconds, without a new warm-up.
    Hold(false, true), Wait(2);
    EXPECT_TRUE(minigun._audioWarmingUp->IsPlaying());
    sent.clear();
    Hold(true, true), Wait(0.1);
    EXPECT_THAT(sent, testing::Not(testing::IsEmpty()));

    Release(), Wait(warmUp + 0.2);
    EXPECT_EQ(minigun.WarmingUpProgress(), 0);
    EXPECT_EQ(spins, 0);
    EXPECT_FALSE(minigun._audioWarmingUp->IsPlaying());
    // The subscription refers to the local spins, so it is removed before the test ends.
    weapons->OnChangeWeaponInfoEvent.Clear();

    EXPECT_EQ(speed(), laden) << "it weighs no more after use";
    weapons->SwitchWeaponToIndex(1);
    EXPECT_EQ(speed(), unladen) << "and nothing once it is put away";
}

TEST_F(Guns, RevolverFansFromTheHipAndFiresSingleShotsAimed) {
    const float delay = Equip(Revolver).DataAs<GunRevolverData>().heavyFireShotDelay;
    Hold(true);
    ASSERT_TRUE(WaitFor(Recharge));
    ASSERT_EQ(sent.size(), 6);
    // Six shots have five pauses between them.
    EXPECT_NEAR(sent.back().time - sent.front().time, 5 * delay, 5 * frame);

    Hold(false, true);
    WaitFor(ReadyToAttack), Wait(0.1);
    Hold(true, true), Wait(2);
    // Two seconds of holding both buttons add a single shot to the six, so aimed fire wants a new
    // press each time.
    EXPECT_EQ(sent.size(), 7);
}

TEST_F(Guns, FinishWhatTakesNoTimeAlsoWhileTheGameIsPaused) {
    const auto data = DataBase::StaticData().weaponStorege->GetWeaponItem(Remington870)->weaponData;
    // Sets both reload times, with and without a cartridge left, to zero. This happens before the
    // gun is equipped, so that it starts out with the changed data.
    for (auto& block : data->settings.settings) {
        if (auto* recharge = std::get_if<WSettings::Recharge>(&block)) recharge->times.assign(2, {});
    }
    Equip(Remington870);
    Ammo().Set(1, 10);
    Time::SetScale(0);
    PressReload();
    // Game time stands still, so the frames are run directly. Five cartridges, from 1 to 6, have
    // to go in within them although no time passes.
    stage.frames.Run(30);
    EXPECT_EQ(Weapon().State(), ReadyToAttack);
    EXPECT_EQ(Ammo().Value(), 6);
}

}  // namespace
