// What each kind of bullet does by itself, without the weapon that launches it.
#include "content/places/Dummies.h"
#include "content/places/Mechanisms.h"
#include "content/places/Paints.h"
#include "content/weapons/projectiles/OwnerBullets.h"
#include "game/character/PlayerComponents.h"
#include "game/character/view/ViewShooterVFX.h"
#include "game/match/objects/RoomWeaponObjectRules.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/kinds/bullets/BulletMolotov.h"
#include "game/weapons/kinds/bullets/BulletSubspaceTripmine.h"
#include "game/weapons/kinds/bullets/FiredBullets.h"
#include "game/weapons/kinds/bullets/Grenades.h"
#include "game/weapons/kinds/bullets/InstantBullets.h"
#include "game/weapons/views/effects/SmokeZone.h"
#include "game/weapons/views/pools/ScenePools.h"
#include "game/weapons/views/projectiles/FiredViews.h"
#include "game/weapons/views/remotebullets/BulletRemote.h"
#include "game/world/training/Mannequin.h"
#include "tests/game/weapons/support/ArmedPlayer.h"

#include <deque>

using namespace engine;
using namespace engine::test;
using namespace WeaponSpace;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Away from the player.
constexpr Vector3 start{0, 1, 30};

// Fixture for bullets taken straight from a pool. A test gets one from Take, sets the values its
// kind needs, launches it or lights its fuse, and lets the frames run with Wait or WaitUntil. It
// then reads the damage the victims recorded or the state the bullet captured.
class Bullets : public ArmedPlayer {
protected:
    // Prepares everything up to the launch: the attack, network tracking and automatic release.
    // The pool keeps at most one object, and tests that take the same build twice count on getting
    // the released object back, with whatever its first use left in it.
    template <class Kind>
    Kind& Take(Template::Build build, int dmg, const Vector3& position = start) {
        const auto pool = BulletPool::Instance()->GetPool<Kind>(_templates.emplace_back("Bullet", build));
        pool.ChangeMaxSize(1);
        Kind& bullet = pool.Get(position, Identity);
        // The 2 is the factor of a critical hit: in the shell test below, a bullet of 30 damage
        // counts as Damage{60, true}. The weapon key is the same for all kinds, so no expected
        // number may depend on it.
        bullet.Init(std::make_shared<Attack>(dmg, 2, WeaponKey::RPG, position));
        bullet.EnableNetworkTracking(1);
        bullet.StartAutoRelease();
        return bullet;
    }

    // The offset counts from start, where most bullets here begin, and not from the player.
    Victim& AddSmallVictim(const Vector3& offset) { return AddVictim(start + offset, Vector3(0.5f)); }
    static Ref<HitBox> BoxOf(const Victim& victim) { return victim.Object().GetInChildren<HitBox>(); }

    static std::vector<float> Values(const Victim& victim) {
        std::vector<float> values;
        for (const Damage& hit : victim.hits) values.push_back(hit.value);
        return values;
    }

    // A deque, because growing it at the end leaves references to earlier elements valid, so a
    // pool made from one template is not left dangling when a test takes the next bullet.
    std::deque<Template> _templates;
};

// The first victim is hit by all three bullets in turn and the second by the beam alone, so the
// order of the launches is the order of the expected values.
TEST_F(Bullets, FalloffRoundsDownForRaysUpForPaintAndCompoundsAlongABeam) {
    Victim& first = AddSmallVictim(Forward * 5.f);
    const Victim& second = AddSmallVictim(Forward * 10.f);
    const Curve falloff = Curve::Linear(0, 1, 50, 0);

    auto& ray = Take<BulletHitScan>(OwnerBullets::Standard, 25);
    ray.SetDamageFalloffCurve(falloff);
    // The hit is handed over ready made, and the falloff goes by the given end point rather than
    // by where the victim stands: 25 units on a curve that ends at 50 leave half, and 12.5 becomes
    // 12.
    ray.Launch({start, start + Forward * 25.f, Zero, true, BoxOf(first)});

    auto& beam = Take<BulletLaser>(OwnerBullets::Beam, 101);
    beam.SetDamageFalloffCurve(falloff);
    // The factors are 0.9 at 5 units and 0.75 at 12.5. The first body takes 90.9, cut to 90, and
    // the second takes 0.75 of that 90, which is 67.5, cut to 67. Without compounding it would
    // take 75.
    beam.Launch({start, start + Forward, {}, {{BoxOf(first), 5}, {BoxOf(second), 12.5f}}});

    auto& paint = Take<BulletPaintball>(OwnerBullets::Paintball, 10);
    // A flat curve, so the distance of the hit does not matter: 10 * 0.34 is 3.4, which paint
    // rounds up to 4 where a ray would give 3.
    paint.SetDamageFalloffCurve(Curve::Linear(0, 0.34f, 1, 0.34f));
    paint.SetBallisticSettings({.speed = 50});
    paint.Launch(Forward);
    Wait(0.3);

    EXPECT_THAT(Values(first), ElementsAre(12, 90, 4));
    EXPECT_THAT(Values(second), ElementsAre(67));
}

TEST_F(Bullets, RocketIsADudUntilArmedThenGivesTheStruckBodyItsWholeExplosion) {
    const Victim& struck = AddSmallVictim(Forward * 5.f);
    const Victim& beside = AddSmallVictim({2, 0, 4});
    // The struck body is about 5 units away. With an arming distance of 6 the rocket gets there
    // too early and deals only its own 60; with 3 it explodes as well and deals 60 + 100 in a
    // single hit.
    for (const float armingDistance : {6.f, 3.f}) {
        auto& rocket = Take<BulletRPG>(OwnerBullets::Rocket, 60);
        rocket.SetExplosionAttack(std::make_shared<Attack>(100, 1, WeaponKey::RPG, start));
        rocket.SetExplosionSettings(4, 0, armingDistance);
        // Without a falloff curve the body beside the blast takes the full 100, although it stands
        // some way from the centre.
        rocket.SetDamageFalloff(nullptr);
        rocket.SetBallisticSettings({.speed = 30, .radius = 0.1f});
        rocket.Launch(Forward);
        Wait(0.3);

        const RoomWeaponObjectState state = rocket.CaptureRoomState();
        const bool isDud = armingDistance > 5;
        EXPECT_TRUE(RoomWeaponObjectRules::Snapshot(state));
        EXPECT_EQ(state.modelVisible, isDud);
        // A dud reports a second vector and four extra values, while an exploded rocket reports
        // one vector and no extras.
        ASSERT_EQ(state.event.size(), isDud ? 2 : 1);
        ASSERT_EQ(state.extra.size(), isDud ? 4 : 0);
        // The second vector of a dud points straight back the way it came, with length 3 after a
        // launch at 30.
        if (isDud) EXPECT_LT(Distance(state.event[1], -Forward * 3.f), 0.01);
        EXPECT_TRUE(WaitUntil([&] { return rocket.IsReleased(); }));
    }
    EXPECT_THAT(Values(struck), ElementsAre(60, 160));
    EXPECT_THAT(Values(beside), ElementsAre(100));
}

// Each projectile is fired once ahead, at a body with another next to it, and once to the left, at
// a wall with a body behind it. The struck body must record one hit per projectile, not a second
// one from the blast.
TEST_F(Bullets, ShellAndExoBoltHitCriticallyOnceAndNeverThroughTheWallTheyStrike) {
    Victim& struck = AddSmallVictim(Forward * 5.f);
    Victim& beside = AddSmallVictim({0.7f, 0, 4.8f});
    // The wall's near face is 4.9 units from start and this body is centred at 6, well within the
    // blast radius of 3, so only the wall can spare it.
    Victim& sheltered = AddSmallVictim(Right * -6.f);
    AddWall(start + Right * -5.f, {0.2f, 3, 3});

    for (const Vector3& direction : {Forward, -Right}) {
        auto& shell = Take<BulletGrenadeLauncher>(OwnerBullets::Shell, 30);
        shell.SetExplosionSettings(3, 0);
        shell.SetBallisticSettings({.speed = 30, .radius = 0.1f});
        shell.Launch(direction);
        Wait(0.3);

        auto& bolt = Take<BulletExogun>(OwnerBullets::ExoBolt, 30);
        bolt.SetExplosionRadius(3);
        // The bolt does not look for its target: it is told the point, the normal and the hit box.
        // The result is dereferenced at once, so both directions need something within 9 units,
        // here the struck body and the wall.
        const RaycastHit hit = *Physics::Raycast(start, direction, 9, Expandings::BulletRayCastMask());
        bolt.Launch({start, hit.point, hit.normal, true, HitBox::Of(hit.collider)});
    }
    EXPECT_THAT(struck.hits, ElementsAre(Damage{60, true}, Damage{60, true}));
    EXPECT_THAT(Values(beside), ElementsAre(30, 30));
    EXPECT_THAT(sheltered.hits, IsEmpty());
}

// Two bodies face each other with the stone flying between them. Three bounces allow four hits,
// each with half the damage of the one before, rounded down: 9 ahead, 4 behind, 2 ahead, 1 behind.
TEST_F(Bullets, StoneWeakensWithEachBounceAndIsGoneAfterItsLast) {
    const Victim& ahead = AddSmallVictim(Forward);
    const Victim& behind = AddSmallVictim(-Forward);
    // The second shot must begin at 9 again with all its bounces, which shows that the reused
    // stone keeps neither the weakened damage nor the used up bounces.
    for (int shot = 0; shot < 2; ++shot) {  // the second one from the pool
        auto& stone = Take<BulletSlingshot>(OwnerBullets::Stone, 9);
        stone.SetBallisticSettings({.speed = 20, .radius = 0.05f});
        stone.SetBounciness(1);
        stone.SetBounceDamageMultiplier(0.5f);
        stone.SetBouncesNumber(3);
        stone.Launch(Forward);
        EXPECT_TRUE(WaitUntil([&] { return stone.IsReleased(); }, 1));
    }
    EXPECT_THAT(Values(ahead), ElementsAre(9, 2, 9, 2));
    EXPECT_THAT(Values(behind), ElementsAre(4, 1, 4, 1));
}

TEST_F(Bullets, ArrowVanishesInABodyAndSticksInAWall) {
    const Victim& struck = AddSmallVictim(Forward * 3.f);
    AddWall(start + Right * 3.5f, One);
    for (const Vector3& direction : {Forward, Right}) {
        auto& arrow = Take<BulletBow>(OwnerBullets::Arrow, 40);
        arrow.SetBallisticSettings({.speed = 40});
        arrow.Launch(direction);
        Wait(1);
        ASSERT_EQ(arrow.IsReleased(), direction == Forward);
        // The wall is one unit thick around 3.5, so its near face is at 3, and there the visible
        // arrow has to stay.
        if (direction == Right) EXPECT_LT(Distance(arrow._view->Object().Position(), start + Right * 3.f), 0.01);
    }
    EXPECT_THAT(Values(struck), ElementsAre(40));
}

// The bolt needs about 0.1 seconds for the 4 units at speed 40, so the ice lasts from about 0.1 to
// 2.1. The checks at 1.9 and 2.3 lie on either side of its end.
TEST_F(Bullets, FreezeBoltPutsADummyOnIceForItsTime) {
    SceneObject& place = SceneObject::CreateInactive("Place");
    // start is one unit above the ground, so the offset of -1 stands the dummy on its feet.
    const Mannequin& dummy = Content::AddDummy(place, start + Vector3(0, -1, 4), 180);
    place.SetActive(true);
    auto& bolt = Take<BulletFreezeRay>(OwnerBullets::FreezeBolt, 1);
    bolt.SeetFreezTime(2);
    bolt.SetBallisticSettings({.speed = 40, .radius = 0.15f});
    bolt.Launch(Forward);
    Wait(1.9);
    EXPECT_TRUE(dummy.FreezeController().IsFrozen());
    Wait(0.4);
    EXPECT_FALSE(dummy.FreezeController().IsFrozen());
}

TEST_F(Bullets, FlashBlindsOnlyInPlainSight) {
    // Covers x from 1 to 3 at a depth of 5. The line of sight to {4, 0, 10} crosses that depth at
    // x = 2 and is blocked, while the one straight ahead passes beside the wall.
    AddWall(Eye() + Vector3(2, 0, 5), {2, 2, 0.2f});
    const auto blindness = [](const Vector3& offset) {
        return BulletFlashGrenade::FlashbangUtility::CalculateBlindnessIntensity(Eye() + offset,
                                                                                 Curve::Linear(0, 1, 40, 0));
    };
    // The curve falls from 1 to 0 over 40 units, so 10 units leave 1 - 10 / 40.
    EXPECT_NEAR(blindness({0, 0, 10}), 0.75, 0.001);
    // In order: behind the player, practically inside the eye, far out to the side, and behind the
    // wall. At 30 units the third would still get a quarter by distance alone, so its zero comes
    // from the angle.
    for (const Vector3 unseen : {Vector3(0, 0, -10), {0, 0, 0.005f}, {-30, 0, 1}, {4, 0, 10}}) {
        EXPECT_EQ(blindness(unseen), 0);
    }

    const WeaponData& data = *DataBase::StaticData().weaponStorege->GetWeaponItem(WeaponKey::FlashGrenade)->weaponData;
    const Ref<BulletRemote> others = BulletRemote::SupplyOf(data).prefab.Instantiate().Get<BulletRemote>();
    others->Configure(data);
    // The immortal case goes first. In the other order the blindness of the first flash could
    // still be running and be taken for the result of the second.
    for (const bool canBeHurt : {false, true}) {
        player->SetImmortal(!canBeHurt);
        others->ReceiveFromServer(std::array{Eye() + Forward * 5.f});
        EXPECT_EQ(PlayerShooterComponents::Instance()->_viewShooterVFXController->Flash().IsBlinding(), canBeHurt);
    }
}

// Both fuses are set to 1 second and both grenades are released at 0.7. Their objects are then
// taken again as plain bullets, which light no fuse of their own, and watched long past the moment
// the old ones would have ended.
TEST_F(Bullets, FusesEndWithTheirGrenades) {
    const Victim& victim = AddSmallVictim(Right);
    auto& grenade = Take<BulletExplosiveGrenade>(OwnerBullets::Grenade, 50);
    grenade.SetExplodeRadius(5);
    grenade.ActivateTimer(1);
    auto& flash = Take<BulletFlashGrenade>(OwnerBullets::FlashGrenade, 0, start + Forward);
    flash.InitFlash(1, {});
    Wait(0.7);
    grenade.Release();
    flash.Release();

    // The same two objects, which an old fuse would set off.
    Take<Bullet>(OwnerBullets::Grenade, 50);
    Take<Bullet>(OwnerBullets::FlashGrenade, 0, start + Up * 99.f);
    Wait(2);
    EXPECT_THAT(victim.hits, IsEmpty());
    // The references from before the release still serve, since a release returns the object to
    // its pool instead of destroying it. A version of 0 means that neither has reported an event
    // in its new use.
    EXPECT_EQ(grenade.CaptureRoomState().eventVersion + flash.CaptureRoomState().eventVersion, 0);
}

TEST_F(Bullets, SmokeOutlastsItsGrenadeAndCloudsTheScreenOfWhoIsInIt) {
    const auto screen = Scenes::FindFirst<ViewShooterSmokeVFX>(true)->_smokeScreen;
    // A disabled screen counts as 0, whatever alpha its colour still holds.
    const auto density = [&] { return screen->IsActiveAndEnabled() ? screen->color.a : 0; };
    auto& grenade = Take<BulletSmokeGrenade>(OwnerBullets::SmokeGrenade, 0, {0, 0.3f, 1});
    grenade.SetValues(4, 9, Curve::Linear(0, 0, 0.25f, 1));
    ASSERT_TRUE(WaitUntil([] { return bool(Scenes::FindFirst<SmokeZone>()); }));

    // Counted from the moment the cloud appears, the checks fall at about 9 seconds (full), 9.2
    // (player outside), 10 (back inside and half faded) and 10.6 (gone).
    Wait(9);
    EXPECT_EQ(density(), 1);
    Body().ForceSetPosition({9, 0, 0}, 0, 0);
    Wait(0.2);
    EXPECT_EQ(density(), 0);
    Body().ForceSetPosition(Zero, 0, 0);
    Wait(0.8);
    EXPECT_NEAR(density(), 0.5, 0.1);
    Wait(0.6);
    EXPECT_TRUE(grenade.IsReleased());
    EXPECT_EQ(density(), 0);
}

TEST_F(Bullets, FireHurtsOnceATickHoweverManyFlamesTouchAndTakesThemAlong) {
    const Victim& inside = AddVictim(start + Vector3(0.8f, -0.7f, 0), Vector3(0.5f));
    const Victim& outside = AddVictim(start + Vector3(4, -0.7f, 0), Vector3(0.5f));
    // Closer to the bottle than outside is, and on the far side of a wall that stands at -0.5, so
    // it is the wall that keeps the fire off it.
    const Victim& behindWall = AddVictim(start + Vector3(-0.9f, -0.7f, 0), Vector3(0.5f));
    AddWall(start - Right * 0.5f, {0.2f, 4, 4});
    const auto flames =
        CommonPool::Instance()->GetPool<FlameFragment>(_templates.emplace_back("Flame", OwnerBullets::Flame));
    const PoolReservation kept = flames.Reserve(9);

    // The same fire twice, first with flames that may not bounce and then with up to two bounces.
    // The damage to the three victims must not depend on it.
    for (const int maxReflectCount : {0, 2}) {
        auto& bottle = Take<BulletMolotov>(OwnerBullets::Molotov, 7);
        bottle.Init({.count = 9,
                     .radius = 1,
                     .burningTime = 4.5f,
                     .ballistic = {3, 10, 0.1f},
                     .damageTickTime = 1,
                     .lifetime = 3,
                     .maxReflectCount = maxReflectCount,
                     .reflectAngle = 50},
                    flames);
        Wait(2.5);
        const RoomWeaponObjectState state = bottle.CaptureRoomState();
        EXPECT_EQ(state.event.size(), 10);
        // Four extra values for each of the nine flames make 36. Without bounces the number only
        // has to differ from that, as some flames are lost to the wall.
        EXPECT_EQ(state.extra.size() == 9 * 4, maxReflectCount > 0) << "The wall takes the flames that may not bounce";
        EXPECT_NEAR(state.remainingLifetime, 2.4, 0.2);
        EXPECT_TRUE(WaitUntil([&] { return bottle.IsReleased(); }, 3));
        // All nine flames are back in their pool once the bottle is released, ready for the next
        // one.
        EXPECT_EQ(flames.Count(), 9);
    }
    // Parentheses make this eight values of 7, where braces would make the two values 8 and 7.
    // Four whole ticks of 1 second fit in the 4.5 seconds of each of the two fires, however many
    // flames touch the body.
    EXPECT_EQ(Values(inside), std::vector<float>(8, 7));
    EXPECT_THAT(outside.hits, IsEmpty());
    EXPECT_THAT(behindWall.hits, IsEmpty());
}

TEST_F(Bullets, MineArmsForOthersBeforeItsThrowerAndLiesAsLongAsItTakes) {
    // Returns a mine that has come to rest. It starts turned by 90 degrees, so it has to right
    // itself on landing, and the times measured afterwards do not include the fall.
    const auto lay = [&](const Vector3& position) -> BulletSubspaceTripmine& {
        auto& mine = Take<BulletSubspaceTripmine>(OwnerBullets::Tripmine, 40, position);
        mine.SetArmingDuration(0.3f);
        mine.SetArmingSpeeds(0.08f, 0.15f);
        mine.SetOwnerActivationDelay(1);
        mine.SetExplodeRadius(3);
        mine.SetTossPower(9);
        mine.Object().SetRotation(Euler(90, 0, 0));
        mine.Launch(Zero);
        EXPECT_TRUE(WaitUntil([&] { return !mine.CaptureRoomState().moving; }, 3));
        EXPECT_GT((mine.CaptureRoomState().rotation * Up).y, 0.99f) << "It lies flat";
        return mine;
    };
    // The result of WaitUntil is not looked at: a mine that does not go off shows as a time far
    // too long.
    const auto secondsToExplosion = [&](const BulletSubspaceTripmine& mine) {
        const double since = Time::Now();
        WaitUntil([&] { return mine.CaptureRoomState().eventVersion == 2; });
        return Time::Now() - since;
    };

    const Victim& waiting = AddSmallVictim({1, -0.5f, 0});
    EXPECT_NEAR(secondsToExplosion(lay(start)), 1, 0.1);
    EXPECT_THAT(Values(waiting), ElementsAre(40));

    // Nobody but the thrower is near this one. The activation delay of 1 for the owner comes on
    // top of the 1 second measured for the victim above.
    EXPECT_NEAR(secondsToExplosion(lay({0, 0.3f, 0.8f})), 2, 0.1);
    Wait(0.2);
    // The blast has thrown the player, who stood on the ground, into the air.
    EXPECT_GT(player->Object().Position().y, 1);

    SceneObject& place = SceneObject::Create("Place");
    Content::AddBreakable(place, Content::Colors().planks, {{20, 0, 1.3f}, One}, 1e5f);
    auto& lonely = lay({20, 0.3f, 0});
    // Waits past the usual life of the bullet, with planks within the blast radius. Neither the
    // time nor the planks may set off or remove the mine, and the first body to come near does so
    // at once.
    Wait(lonely.lifeTime + 1);
    const Victim& late = AddVictim({21, 0.5f, 0}, One);
    EXPECT_LT(secondsToExplosion(lonely), 0.1);
    EXPECT_THAT(Values(late), ElementsAre(40));
    EXPECT_TRUE(WaitUntil([&] { return lonely.IsReleased(); }, 2));
}

}  // namespace
