/*
 * Throws grenades and mines through the player's buttons and follows what becomes of them. The
 * grenade's fuse is timed from the message of the throw to the moment its model disappears, for
 * both buttons and several holding times. The mines are thrown in a circle, must all remain, and
 * must go with their weapon. Permission to run is watched along the way, as a throw takes it and
 * has to give it back.
 */
#include "game/weapons/kinds/throwables/Throwables.h"

#include "game/match/objects/RoomWeaponObjectState.h"
#include "game/weapons/core/data/ProjectileData.h"
#include "game/weapons/kinds/bullets/Bullet.h"
#include "tests/game/weapons/support/ArmedPlayer.h"

using namespace engine;
using namespace engine::test;
using namespace WeaponSpace;

namespace {

using Throwables = ArmedPlayer;

TEST_F(Throwables, GrenadeCooksInTheHandOnlyWithTheSecondButton) {
    const struct {
        bool alt;
        double held, burntInHand;  ///< in fuse lengths
    } cases[] = {{false, 1.5, 0}, {true, 0.5, 0.5}, {true, 1.5, 1}};
    for (const auto& [alt, held, burntInHand] : cases) {
        SCOPED_TRACE(fmt::format("alt {}, held {}", alt, held));
        NewScene();
        // In the last case the grenade goes off in the hand, and the player must outlive it.
        player->SetImmortal(true);
        auto& weapon = Equip<ExplosiveGrenade>(WeaponKey::Grenade);
        const auto& data = weapon.DataAs<GrenadeData>();
        bool wasCancelled = false;
        weapon.OnCancelPrepareEvent.SubscribeForever([&] { wasCancelled = true; });

        Hold(!alt, alt);
        Wait(data.timeThrowPreparation + 0.1);
        EXPECT_EQ(weapon.DisplayCooldown()->IsShown(), alt);
        // The 0.1 s already spent after the preparation is taken off, so the fuse burns for
        // exactly held fuse lengths. The wait ends early if the grenade goes off first.
        WaitUntil([&] { return wasCancelled; }, held * data.timeToExplosion - 0.1);
        Release();
        ASSERT_TRUE(WaitUntil([&] { return sent.size() == 1; }, 1));
        EXPECT_EQ(wasCancelled, burntInHand == 1);
        EXPECT_EQ(Ammo().Value(), weapon.Setting<WSettings::Ammo>().capacity - 1);

        const Ref<Bullet> grenade = Scenes::FindFirst<Bullet>();
        ASSERT_TRUE(WaitUntil([&] { return !grenade->CaptureRoomState().modelVisible; }));
        // Half a fuse burnt in the hand leaves half for the flight, and a whole one leaves
        // nothing.
        EXPECT_NEAR(Time::Now() - sent[0].time, data.timeToExplosion * (1 - burntInHand), 0.2);
        EXPECT_FALSE(weapon.DisplayCooldown()->IsShown());
    }
}

TEST_F(Throwables, MinesComeToRestAndVanishWithTheirWeapon) {
    Equip(WeaponKey::SubspaceTripmine);
    constexpr int mines = 12;
    // One more than the circle needs, for the throw that is interrupted at the end.
    Ammo().Set(mines + 1, 0);
    for (int i = 0; i < mines; ++i) {  // some land flat, some on a corner
        Look(i * 30.f, i * 3.f - 45);
        Tap();
        EXPECT_FALSE(mayRun);
        WaitFor(WeaponState::ReadyToAttack);
        EXPECT_TRUE(mayRun);
    }
    Wait(10);
    EXPECT_EQ(Scenes::FindAll<Bullet>().size(), mines);
    Tap();
    EXPECT_FALSE(mayRun);
    // Switches in the middle of a throw, which must not leave the player unable to run.
    Equip(WeaponKey::P226);
    EXPECT_TRUE(mayRun);
    EXPECT_THAT(Scenes::FindAll<Bullet>(), testing::IsEmpty());
}

}  // namespace
