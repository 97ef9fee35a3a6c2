// Damage, hit boxes, the queries of shots and blasts, and ballistic flight.
#include "game/match/players/MultiplayerManager.h"
#include "game/weapons/kinds/bullets/BallisticFlight.h"
#include "game/weapons/kinds/hits/Expandings.h"
#include "tests/game/weapons/support/ArmedPlayer.h"

using namespace engine;
using namespace engine::test;
using namespace WeaponSpace;
using testing::ElementsAre;
using testing::FloatNear;

namespace {

using Hits = ArmedPlayer;

// Dereferences at once, so the victim's object must carry a HitBoxesOwner, which AddVictim adds.
HitBoxesOwner& OwnerOf(const Victim& victim) { return *victim.Object().Get<HitBoxesOwner>(); }

// The attack deals 10 with a crit multiplier of 2. A vulnerable part with a bonus of 5 takes 10 *
// 2 + 5 = 25, and a resisting one 10 * 0.75 + 5 = 12.5. The bonus of -3 leaves the resisted 7.5 as
// it is, and a forced crit marks the hit as a crit without raising its 10.
TEST_F(Hits, AreScaledByTheBodyPartAndGetTheirBonusOnce) {
    const struct {
        HitType type;
        bool forceCrit;
        int bonus;
        Damage dealt;
    } cases[] = {
        {HitType::Normal, false, 0, {10, false}},    {HitType::Vulnerability, false, 5, {25, true}},
        {HitType::Resist, false, 5, {12.5f, false}}, {HitType::Resist, false, -3, {7.5f, false}},
        {HitType::Normal, true, 0, {10, true}},
    };
    Victim& victim = AddVictim(5);
    Attack attack(10, 2, WeaponKey::SCAR, Zero);
    std::vector<DamageType> told;
    attack.OnHitAttackEvent.SubscribeForever([&](const AttackResult& hit) { told.push_back(hit.damageType); });
    for (const auto& [type, forceCrit, bonus, dealt] : cases) {
        victim.hits.clear();
        attack.AddOneTimeFixedBonusDamage(bonus);
        attack.DealDamage(OwnerOf(victim), Zero, type, forceCrit);
        EXPECT_EQ(told.back(), dealt.isCrit ? DamageType::Crit : DamageType::Default);
        // The second hit gets no new bonus, so a plain 10 here shows that the first one used the
        // bonus up.
        attack.DealDamage(OwnerOf(victim), Zero, HitType::Normal);
        EXPECT_THAT(victim.hits, ElementsAre(dealt, Damage{10, false}));
    }

    victim.hits.clear();
    told.clear();
    // With its owner inactive the target records nothing, and the attack does not report a hit
    // either.
    OwnerOf(victim).SetActive(false);
    attack.DealDamage(OwnerOf(victim), Zero, HitType::Normal);
    EXPECT_TRUE(victim.hits.empty() && told.empty());
}

// The body is built inactive and switched on once its bone, hit box and owner are in place.
// Turning the bone by 90 degrees should carry the head from one metre along z to one metre along
// x.
TEST_F(Hits, BoxesFollowTheirBonesInPhysicsSteps) {
    SceneObject& root = SceneObject::CreateInactive("Body");
    SceneObject& bone = SceneObject::Create("Bone", &root);
    SceneObject& head = SceneObject::Create("Head", &bone);
    head.SetLocalPosition(Forward);
    head.Add<HitBox>();
    root.Add<HitBoxesOwner>();
    root.SetActive(true);

    bone.SetLocalRotation(Euler(0, 90, 0));
    // Checked before a frame has run: the head still stands at its old place, because its box
    // follows the bone in a later step and not in the setter.
    EXPECT_TRUE(Same(head.Position(), Forward));
    Wait(0.1);
    EXPECT_LT(Distance(head.Position(), Right), 1e-4);
}

// Damage falls in a line from 100 at the centre to nothing at 5 m, measured to the middle of the
// target: 1 m gives 80, 2.5 m gives 50 and 4 m gives 20. The target 3 m to the left has a wall at
// 2 m and takes nothing.
TEST_F(Hits, BlastsFallOffStopAtWallsAndHurtTheirThrowerByHisShare) {
    const Vector3 centre = player->Object().Position() + Vector3(0, 1, 2);
    const Victim& near = AddVictim(centre + Right, Vector3(0.5f));
    const Victim& far = AddVictim(centre + Forward * 4.f, Vector3(0.5f));
    const Victim& covered = AddVictim(centre - Right * 3.f, Vector3(0.5f));
    const Victim& behindPane = AddVictim(centre + Up * 2.5f, Vector3(0.5f));
    // The box is a child of the victim and must not count as its cover, or the expected 80 would
    // become 0.
    AddWall(near.Object().Position(), Vector3(0.4f)).SetParent(&near.Object());  // solid, like a crate
    AddWall(centre - Right * 2.f, {0.2f, 2, 2});
    AddWall(centre + Up * 1.5f, {1, 0.1f, 1}).SetLayer(Layers::Named("Bullet Pass Through"));
    SceneObject::Create("Network").Add<MultiplayerManager>();  // own damage counts only where there is one
    float taken = 0;
    Body().OnTakeDamageEvent.SubscribeForever([&](const Damage& damage, const Vector3&) { taken += damage.value; });

    // With the first flag off four owners are found, and with the second off two. With both on, as
    // in the attack below, the damage gets through the pane but not through the wall.
    EXPECT_EQ(Expandings::OverlapHit(centre, 5, false, true).owners.size(), 4);
    EXPECT_EQ(Expandings::OverlapHit(centre, 5, true, false).owners.size(), 2);
    const HitOverlap reached = Expandings::OverlapHit(centre, 5, true, true);
    Attack attack(100, 1.2f, WeaponKey::Grenade, centre);
    const Curve falloff = Curve::Linear(0, 1, 5, 0);
    attack.DealDamage(reached, centre, HitType::Normal, falloff, 0);
    EXPECT_THAT((std::array{near.Total(), far.Total(), covered.Total(), behindPane.Total(), taken}),
                testing::Pointwise(FloatNear(0.01f), std::array{80.f, 20.f, 0.f, 50.f, 0.f}));

    // Now half of the damage counts for the player. He is 1 m below and 2 m behind the centre, so
    // sqrt(5) m away, which leaves 50 * (1 - 0.447), about 27.6. The exchange sets the sum back to
    // zero for the next blast.
    attack.DealDamage(reached, centre, HitType::Normal, falloff, 0.5f);
    EXPECT_NEAR(std::exchange(taken, 0), 50 * (1 - std::sqrt(5.f) / 5), 0.01);
    attack.DealDamage(reached, centre, HitType::Normal, falloff, 0.5f, false, true);
    // 100 * 1.2 * 0.5: the crit multiplier and the player's share count here, the falloff does
    // not.
    EXPECT_NEAR(taken, 60, 0.01);
}

// The full push of 8 arrives at 2 m, half of it at 6.5 m and none at 10 m, the edge of the blast.
// A straight fade that begins at 3 m gives these numbers.
TEST_F(Hits, PushesWeakenBeyondTheInnerRadius) {
    const Vector3 centre{0, 1, 20};
    std::vector<float> pushes;
    for (const float distance : {2.f, 6.5f, 10.f}) {
        OwnerOf(AddVictim(centre + Right * distance, One))
            .OnKnockBackEvent.SubscribeForever([&](const Vector3& velocity, bool) { pushes.push_back(velocity.y); });
    }
    const HitOverlap reached = Expandings::OverlapHit(centre, 10, false, true);
    // A zero direction must push nobody: the list below has room for the three pushes of the
    // second call alone. That call's direction has length 3 and still yields 8, so its length does
    // not count.
    Expandings::KnockBackInDirection(reached, centre, Zero, 8, 10, false, true);
    Expandings::KnockBackInDirection(reached, centre, Up * 3.f, 8, 10, false, true);
    EXPECT_THAT(pushes, testing::Pointwise(FloatNear(0.001f), {8.f, 4.f, 0.f}));
}

// The wall covers x from 0.5 to 1.5 and its near face is at z 11.9.
TEST_F(Hits, WhatStandsBeforeTheMuzzleStopsShotsAndThrows) {
    AddWall({1, 1, 12}, {1, 2, 0.2f});
    RaycastHit hit;
    EXPECT_FALSE(Expandings::RaycastGun({0, 1, 10}, {0, 1, 10}, Forward, 50, hit));
    // A miss still fills in the point, at the end of the range: 10 + 50 = 60.
    EXPECT_TRUE(Same(hit.point, {0, 1, 60}));
    EXPECT_TRUE(Expandings::RaycastGun({0, 1, 10}, {1, 1, 10}, Forward, 50, hit));
    EXPECT_NEAR(hit.point.z, 11.9, 0.001);
    const int layer = Layers::Named("Player Projectile");
    // The wanted place at z 13 lies beyond the wall, so the projectile has to start at the near
    // face.
    EXPECT_NEAR(Expandings::GetProjectileSpawnPosition({1, 1, 11}, {1, 1, 13}, layer).z, 11.9, 0.001);
}

TEST_F(Hits, FlightsBounceWithTheirPathAndLeaveWhatTheyStartIn) {
    // A corridor a metre wide, crossed more than three times in a step.
    AddWall({0, 5, 9.5f}, {4, 4, 1});
    AddWall({0, 5, 11.5f}, {4, 4, 1});
    BallisticFlight flight;
    std::vector<float> paths;
    flight.OnHitEvent.SubscribeForever([&](const RaycastHit& hit) { paths.push_back(hit.distance); });
    flight.SetGravity(0);
    flight.SetBounciness(0.5f);
    // The corridor runs from z 10 to 11. The flight hits after 0.75 m and then after 1 m twice,
    // each bounce halves its speed, 1600 to 800 to 400 to 200, and the third leaves it flying
    // back.
    flight.Launch({0, 5, 10.25f}, Forward, 1600);
    flight.PhysicsStep();
    EXPECT_THAT(paths, testing::Pointwise(FloatNear(0.01f), {0.75f, 1.f, 1.f}));
    EXPECT_NEAR(flight.Velocity().z, -200, 0.01);
    // The step ends at its third hit, a millimetre off the wall, and drops the rest of its time.
    EXPECT_NEAR(flight.PositionPhysics().z, 10.999, 1e-4);

    flight.SetRadius(0.2f);
    flight.SetGravity(10);
    // Starts inside the far wall. It has to come out to 11 - 0.2 - 0.001 = 10.799, its radius and
    // a millimetre away from the face.
    flight.Launch({0, 5, 11.1f}, Zero, 0);
    for (int i = 0; i < 10; ++i) flight.PhysicsStep();
    EXPECT_NEAR(flight.PositionPhysics().z, 10.799, 0.002);
    // Ten steps of gravity 10 add up to 100 fixed deltas, so being moved out of the wall takes
    // nothing from the fall.
    EXPECT_NEAR(flight.Velocity().y, -100 * Time::FixedDelta(), 0.001);
}

}  // namespace
