#include "content/places/Dummies.h"
#include "content/places/Mechanisms.h"
#include "game/world/training/Mannequin.h"
#include "game/world/zones/DamageZones.h"
#include "game/world/zones/PlayerPortal.h"
#include "game/world/zones/TriggerZoneShooter.h"
#include "tests/game/support/Playground.h"

namespace engine::test {

using namespace Content;

class Zones : public Playground {
protected:
    static float Lost() { return Body().PlayerHealth().MaxHealth() - Body().PlayerHealth().Health(); }
};

TEST_F(Zones, AGroupHoldsEachBodyOnceUntilItsLastZoneLetsGo) {
    std::vector<Ref<TriggerZoneShooter>> zones;
    Ref<Mannequin> dummy;
    Enter([&](SceneObject& place) {
        dummy = AddDummy(place, Forward * 1.5f, 0);
        for (int i = 0; i < 2; ++i) {
            zones.push_back(AddZone(place, "Fire", Zero, Vector3(5)).Add<TriggerZoneShooter>());
            zones[i]->_mode = TriggerZoneShooter::ModeType::OwnerAndRemote;
            zones[i]->_isActive = false;
        }
    });
    TriggerZoneGroup group;
    int entered = 0, left = 0;
    group.OnEnterEvent.SubscribeForever([&] { ++entered; });
    group.OnExitEvent.SubscribeForever([&] { ++left; });
    for (const auto& zone : zones) {
        group.AddTrigger(*zone);
        zone->SetActive(true);
        EXPECT_EQ(entered, 2) << "found at once";
    }
    zones[0]->SetActive(false);
    Run(0.1);
    EXPECT_EQ(left, 0);

    dummy->Object().Destroy();
    Run(0.1);
    EXPECT_EQ(left, 1);
    EXPECT_THAT(group.InsideHitBoxesOwners(), testing::IsEmpty());
    zones[1]->Object().SetActive(false);
    EXPECT_EQ(left, 2);
    EXPECT_EQ(group.TotalInsideCount(), 0);
}

TEST_F(Zones, AHazardHurtsAtOnceAndThenAtEveryTickUntilOneLeaves) {
    Enter([](SceneObject& place) { AddHazard(place, Colors().orange, Right * 10.f, {2, 0.2f, 2}, 20); });
    Put(Right * 10.f);
    Run(0.1);
    EXPECT_EQ(Lost(), 20);
    Run(0.5);
    EXPECT_EQ(Lost(), 40);
    Put(Zero);
    Run(1);
    EXPECT_EQ(Lost(), 0);
}

TEST_F(Zones, AZoneHearsTheNextBodyAfterOneWasDestroyedInIt) {
    Enter([](SceneObject& place) { AddHazard(place, Colors().orange, Zero, {2, 0.2f, 2}, 20); });
    Run(0.1);
    LogRecorder log;
    Player().Object().Destroy();
    Run(0.1);
    AddPlayer();
    Run(0.2);
    EXPECT_EQ(Lost(), 20);
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(Zones, TheDepthKillsEachTimeAndSparesWhoRespawnsAboveIt) {
    Enter([](SceneObject& place) { AddDeadlyDepth(place, -5); });
    for (int life = 0; life < 2; ++life) {
        Put(-Up * 6.f);
        Run(0.1);
        EXPECT_FALSE(Player().IsAlive());
        Run(2);
        Put(Zero);
        Run(1.5);
        EXPECT_TRUE(Player().IsAlive());
    }
}

TEST_F(Zones, OutsideTheCircleEachFullSecondHurts) {
    Enter([](SceneObject& place) { AddGroup(place, "Circle", Up * 50.f).Add<DieRadius>()._dieRadius = 5; });
    for (float x : {0, 6, 0, 6}) {
        Put(Right * x);
        Run(0.8);
        EXPECT_EQ(Lost(), 0);
    }
    Run(1.3);
    EXPECT_EQ(Lost(), 20);
}

TEST_F(Zones, APortalTurnsTheViewWithItAndRestsAfterwards) {
    Ref<PlayerPortal> entry, exit;
    Enter([&](SceneObject& place) {
        entry = AddPortal(place, Forward * 5.f, 180, Color::White);
        exit = AddPortal(place, Right * 30.f, 90, Color::White);
        exit->_coolDownTime = 2;
        JoinPortals(*entry, *exit);
    });
    const auto stepInto = [&](const PlayerPortal& portal) {
        Put(portal._triggerZone->Object().Position() * Vector3(1, 0, 1) + portal.Object().Forward() * 0.4f, -40, 30);
        Run(0.06);
    };
    stepInto(*entry);
    EXPECT_NEAR(Feet().x, 30.8f, 0.3f);
    EXPECT_LT(Angle(Body().MotionIndicators().LookDirection(), Euler(0, 50, 0) * Forward), 0.5f);
    Run(0.5);
    EXPECT_GT(Feet().x, 31.5f) << "pushed out";

    stepInto(*exit);
    EXPECT_GT(Feet().x, 30);
    Put(Zero);
    Run(2);
    stepInto(*exit);
    EXPECT_LT(Feet().x, 1);
}

TEST(PlayerPortal, PutsTheWholeCapsuleInFrontOfItself) {
    for (auto [forward, offset] : {std::pair(Right, 0.32f), {Up, 0.02f}, {-Up, 1.82f}}) {
        EXPECT_TRUE(
            Same(PlayerPortal::GetSpawnPosition(One, forward * 2.f, 1.8f, 0.3f, 0.02f), One + forward * offset));
    }
}

}  // namespace engine::test
