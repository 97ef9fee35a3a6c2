/*
 * Drives the object pools through simulated time to check how they grow, shrink and recycle.
 * Expectations sit at chosen ages of the pooled objects, so the waits and the expected values must
 * be changed together. Bullet holes get the closest look: how many to reserve, how they fade and
 * whether they draw as one batch.
 */
#include "content/effects/Marks.h"
#include "engine/render/SceneGeometry.h"
#include "engine/render/cameras/Camera.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/kinds/bullets/Bullet.h"
#include "game/weapons/kinds/hits/HitMarks.h"
#include "game/weapons/views/pools/ScenePools.h"
#include "tests/game/weapons/support/ArmedPlayer.h"

#include <unordered_set>

using namespace engine;
using namespace engine::test;
using namespace WeaponSpace;

namespace {

using Pools = ArmedPlayer;

struct Thing : Component, IPoolable {};

// The five returns are 0.8 s apart, less than the one-second delay, so each must restart the
// countdown or objects would go missing early.
TEST_F(Pools, DropTheirSurplusASecondAfterTheLastReturn) {
    const Template thing("Thing", [](SceneObject& root) { root.Add<Thing>(); });
    const auto pool = CommonPool::Instance()->GetPool<Thing>(thing);
    PoolReservation share = pool.Reserve(2);
    std::vector<Ref<Thing>> things;
    for (int i = 0; i < 5; ++i) things.push_back(pool.Get(One, Identity));
    for (const Ref<Thing>& each : things) {
        // A second release of the same object must not put it into the pool twice.
        for (int twice = 0; twice < 2; ++twice) each->OnReleaseEvent.Raise(*each);
        Wait(0.8);
    }
    EXPECT_EQ(pool.Count(), 5);
    // It is now 1.1 s since the last return: three go, and the two reserved ones stay, inactive.
    Wait(0.3);
    EXPECT_EQ(Scenes::FindAll<Thing>(true).size(), 2);
    EXPECT_TRUE(Scenes::FindAll<Thing>().empty());

    share.Dispose();
    Wait(0.1);
    EXPECT_TRUE(Scenes::FindAll<Thing>(true).empty());
}

TEST_F(Pools, ReserveAsManyMarksAsAGunCanHaveAlive) {
    GunData shotgun;
    shotgun.settings.timeBetweenAttack = 0.9f;
    shotgun.settings.AddSetting(WSettings::PatternAttackCircle{.attackCount = 8});
    GunRevolverData revolver;
    revolver.settings.timeBetweenAttack = 0.5f;
    revolver.heavyFireShotDelay = 0.2f;
    // 10 / 0.9 gives 11.1 attacks, rounded up to 12; one more makes 13, and 8 pellets each make
    // 104. The revolver counts by its faster heavy fire: 10 / 0.2 + 1 = 51.
    EXPECT_EQ(BulletPool::CalculateHitMarkCapacity(shotgun, 10), 104);
    EXPECT_EQ(BulletPool::CalculateHitMarkCapacity(revolver, 10), 51);
    EXPECT_EQ(BulletPool::CalculateHitMarkCapacity(GunData(), 1), 101);
}

TEST_F(Pools, MarksFadeAtTheEndOfTheirLivesWithAPoolAndWithout) {
    for (const bool isPooled : {true, false}) {
        // Without the pool the marks are plain instances and must end by themselves.
        if (!isPooled) BulletPool::Instance()->Object().Destroy();
        Wait(0.1);
        const auto leave = [&]() -> Ref<HitMarkStandard> {
            if (isPooled) return BulletPool::Instance()->GetHitMark(Effects::bulletHole, Zero, Identity);
            return Effects::bulletHole.Instantiate().Get<HitMarkStandard>();
        };
        const auto alpha = [](const Ref<HitMarkStandard>& mark) {
            if (!mark || !mark->IsActiveAndEnabled()) return 0.f;
            return mark->_renderer->Properties().GetColor(SurfaceProperty::BaseColor).a;
        };
        std::vector<Ref<HitMarkStandard>> marks;
        for (int i = 0; i < 3; ++i) {
            marks.push_back(leave());
            Wait(1.5);
        }
        // The marks are now 10.5, 9 and 7.5 s old: gone, half faded and still opaque.
        Wait(6);
        EXPECT_EQ(alpha(marks[0]), 0);
        EXPECT_NEAR(alpha(marks[1]), 0.5, 0.03);
        EXPECT_EQ(alpha(marks[2]), 1);
    }
}

TEST_F(Pools, LetSustainedFireMakeNoObjectOnceTheyAreWarm) {
    AddWall(Eye() + Forward * 20.f, {30, 30, 1});
    // Holds the components themselves, not their number, so a replaced object is noticed too.
    const auto objects = [] {
        std::unordered_set<Ref<Component>> all;
        for (const auto& component : Scenes::FindAll<Component>(true)) all.insert(component);
        return all;
    };
    for (const WeaponKey key : {WeaponKey::Minigun, WeaponKey::Uzi}) {
        SCOPED_TRACE(EnumName(key));
        Equip(key);
        Ammo().Set(10000, 0);
        Hold(true);
        // Long enough for the first marks to expire and be reused.
        Wait(14);
        const auto warm = objects();
        const size_t shots = sent.size();
        Wait(6);
        EXPECT_GT(sent.size() - shots, 50);
        EXPECT_TRUE(objects() == warm);

        // Neighbours in draw order are batched into one draw call.
        const Viewpoint view = Camera::Main()->View();
        const SceneLight light = SceneLight::Gather(view, 0);
        const SceneGeometry scene(view, light, nullptr, ~0u);
        const size_t marks = Scenes::FindAll<HitMark>().size();
        ASSERT_GT(marks, 80);
        for (const Layer& layer : std::span(scene.layers).first(marks)) EXPECT_EQ(layer.look, scene.layers[0].look);

        Release();
        Wait(11);
        EXPECT_TRUE(Scenes::FindAll<HitMark>().empty() && Scenes::FindAll<Bullet>().empty());
    }
}

}  // namespace
