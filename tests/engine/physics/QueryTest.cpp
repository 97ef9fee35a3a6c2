/*
 * Checks layers and the scene queries of Physics against small worlds whose answers can be worked
 * out by hand. Colliders come from MakeBox and MakeSphere or are added to objects directly, and
 * the queries follow at once, with no frame run in between. Several tests then switch a collider
 * off, move it or change a mask, and ask again. Distances along a cast are those travelled by the
 * ray's tip or the sphere's centre.
 */
#include "engine/physics/Rigidbody.h"
#include "tests/engine/physics/Solids.h"

namespace engine::test {
namespace {

constexpr LayerMask only(int layer) { return LayerMask{1} << layer; }

TEST(Layers, AreFoundByNameAndCollideAsTold) {
    Layers::SetName(8, "Player");
    Layers::SetName(9, "Hit Box");
    EXPECT_EQ(Layers::Named("Hit Box"), 9);
    EXPECT_EQ(Layers::Named("Nobody"), -1);
    EXPECT_EQ(Layers::Mask({"Default", "Player", "Nobody", ""}), only(0) | only(8));
    EXPECT_EQ(Layers::Standard, ~Layers::Mask({"Ignore Raycast"}));
    // The pair is set in one order and read in the other, since the rule holds for both layers
    // alike.
    Layers::SetCollide(8, 9, false);
    EXPECT_FALSE(Layers::Collide(9, 8));
    EXPECT_EQ(Layers::CollidingWith(8), ~only(9));
    Layers::SetCollide(9, 8, true);
    EXPECT_EQ(Layers::CollidingWith(8), Layers::All);
}

TEST(Physics, CastsMeetTheNearestColliderOfEachKind) {
    auto& ball = MakeSphere({0, 0, 10}, 1);
    auto& box = MakeBox({0, 0, 20}, {2, 2, 2});
    SceneObject& post = SceneObject::Create("Post");
    post.SetPosition({0, 0, 30});
    post.SetLocalScale({1, 2, 1});
    auto& capsule = post.Add<CapsuleCollider>();
    SceneObject& ramp = SceneObject::Create("Ramp");
    ramp.SetPosition({0, -1, 40});
    auto& wedge = ramp.Add<ConvexCollider>();
    // The slope climbs one up for one forward from (0, -1, 40), so it crosses the ray's height y =
    // 0 at z = 41.
    wedge.SetPoints({{-5, 0, 0}, {5, 0, 0}, {-5, 0, 5}, {5, 0, 5}, {-5, 5, 5}, {5, 5, 5}});

    struct {
        Collider& collider;
        float rayAt, sphereAt;
        Vector3 normal;
    } cases[] = {
        {ball, 9, 8.5f, {0, 0, -1}},
        {box, 19, 18.5f, {0, 0, -1}},
        {capsule, 29.5f, 29, {0, 0, -1}},
        {wedge, 41, 41 - 0.5f * std::sqrt(2.0f), {0, std::sqrt(0.5f), -std::sqrt(0.5f)}},
    };
    for (auto& [collider, rayAt, sphereAt, normal] : cases) {
        // The direction is seven units long on purpose: distances must come out in world units all
        // the same.
        auto ray = Physics::Raycast(Zero, Forward * 7.0f, 100);
        ASSERT_TRUE(ray);
        EXPECT_EQ(ray->collider, Ref<Collider>(collider));
        EXPECT_NEAR(ray->distance, rayAt, 1e-4f);
        ExpectNear(ray->point, {0, 0, rayAt}, 1e-4f);
        ExpectNear(ray->normal, normal, 1e-4f);
        auto sphere = Physics::SphereCast(Zero, 0.5f, Forward);
        ASSERT_TRUE(sphere);
        EXPECT_NEAR(sphere->distance, sphereAt, 1e-4f);
        // The contact lies one radius from the stopped centre, against the normal.
        ExpectNear(sphere->point, Vector3(0, 0, sphereAt) - normal * 0.5f, 1e-4f);
        // Uncovers the next collider along the ray, so the cases have to be listed from near to
        // far.
        collider.SetEnabled(false);
    }
    EXPECT_FALSE(Physics::Raycast(Zero, Forward));
}

TEST(Physics, CastsNeverReportWhatTheyStartIn) {
    auto& around = MakeSphere(Zero, 2);
    auto& wall = MakeBox({0, 0, 5}, {4, 4, 1});
    EXPECT_EQ(Physics::Raycast(Zero, Forward)->collider, Ref<Collider>(wall));
    EXPECT_EQ(Physics::Raycast({0, 0, -3}, Forward)->collider, Ref<Collider>(around));
    // The radii add up to 2.5. From 2.4 away the cast begins in an overlap and passes on to the
    // wall, from 2.6 away it is clear and meets the ball.
    EXPECT_EQ(Physics::SphereCast({0, 0, -2.4f}, 0.5f, Forward)->collider, Ref<Collider>(wall));
    EXPECT_EQ(Physics::SphereCast({0, 0, -2.6f}, 0.5f, Forward)->collider, Ref<Collider>(around));
    EXPECT_EQ(Physics::RaycastAll(Zero, Forward).size(), 1u);
    // The wall's near face is at z = 4.5, so the line ends 0.1 before it and then 0.1 within it.
    EXPECT_FALSE(Physics::Linecast(Zero, {0, 0, 4.4f}));
    EXPECT_TRUE(Physics::Linecast(Zero, {0, 0, 4.6f}));
}

TEST(Physics, QueriesObeyMasksAndTriggerRules) {
    auto& trigger = MakeBox({0, 0, 2}, One);
    // The flag is written while the collider is off, so that it comes on again as a trigger.
    trigger.SetEnabled(false);
    trigger.isTrigger = true;
    trigger.SetEnabled(true);
    auto& hidden = MakeBox({0, 0, 4}, One);
    hidden.Object().SetLayer(Layers::IgnoreRaycast);
    auto& player = MakeBox({0, 0, 6}, One);
    player.Object().SetLayer(8);

    // Returns the nearest collider on the z axis that passes both filters, or a null reference on
    // a miss.
    auto first = [](LayerMask mask, TriggerQuery triggers) {
        auto hit = Physics::Raycast(Zero, Forward, 50, mask, triggers);
        return hit ? hit->collider : Ref<Collider>();
    };
    EXPECT_EQ(first(Layers::Standard, TriggerQuery::Standard), Ref<Collider>(trigger));
    // The trigger is ignored and the hidden box is on the layer that the standard mask leaves out,
    // so the third box is found.
    EXPECT_EQ(first(Layers::Standard, TriggerQuery::Ignore), Ref<Collider>(player));
    EXPECT_EQ(first(Layers::All, TriggerQuery::Ignore), Ref<Collider>(hidden));
    EXPECT_EQ(first(~only(8), TriggerQuery::Ignore), Ref<Collider>(hidden));
    EXPECT_EQ(first(only(5), TriggerQuery::Include), nullptr);
    // TriggerQuery::Standard follows this switch, while Include and Ignore override it.
    Physics::SetQueriesHitTriggers(false);
    EXPECT_EQ(first(Layers::Standard, TriggerQuery::Standard), Ref<Collider>(player));
    EXPECT_EQ(first(Layers::Standard, TriggerQuery::Include), Ref<Collider>(trigger));

    std::vector<Ref<Collider>> inOrder{trigger, hidden, player};
    // The vectors are compared in order, so the order of the results counts too. The sphere spans
    // z = 1 to 7 and reaches all three boxes.
    EXPECT_EQ(Physics::OverlapSphere({0, 0, 4}, 3, Layers::All, TriggerQuery::Include), inOrder);
    EXPECT_EQ(Physics::OverlapSphere({0, 0, 4}, 3, only(8)).size(), 1u);
}

TEST(Physics, QueriesSeeWhatMovedAMomentAgo) {
    SceneObject& parent = SceneObject::Create("Parent");
    SceneObject& child = SceneObject::Create("Child", &parent);
    child.SetLocalPosition({0, 0, 5});
    child.Add<BoxCollider>();
    EXPECT_NEAR(Physics::Raycast(Zero, Forward)->distance, 4.5f, 1e-4f);
    parent.SetPosition({0, 0, 3});
    // The child now stands at z = 3 + 5 = 8 and its near face at 7.5.
    EXPECT_NEAR(Physics::Raycast(Zero, Forward)->distance, 7.5f, 1e-4f);
    parent.SetRotation(Euler(0, 90, 0));
    EXPECT_FALSE(Physics::Raycast(Zero, Forward));
    // A quarter turn about y carries the child's offset from z to x, to (5, 0, 3).
    EXPECT_TRUE(Physics::CheckSphere({5, 0, 3}, 0.1f));
    parent.SetLocalScale({2, 2, 2});
    // The box has grown to a half height of 1. At its old 0.5 the probe at 0.9 would miss it.
    EXPECT_TRUE(Physics::CheckSphere({10, 0.9f, 3}, 0.05f));
    parent.SetActive(false);
    EXPECT_FALSE(Physics::CheckSphere({10, 0, 3}, 0.1f));

    // A non-finite value moves nothing and corrupts nothing.
    parent.SetActive(true);
    parent.SetPosition(Vector3(NAN));
    // The parent keeps its last finite position, so the child is still where it was.
    EXPECT_TRUE(Physics::CheckSphere({10, 0, 3}, 0.1f));
    EXPECT_FALSE(Physics::Raycast(Vector3(NAN), Forward));
    EXPECT_FALSE(Physics::Raycast(Zero, Zero));
    parent.SetPosition({0, 0, 3});
    EXPECT_TRUE(Physics::CheckSphere({10, 0, 3}, 0.1f));
}

TEST(Physics, OverlapsOfTurnedBoxesAreExact) {
    MakeBox({1.3f, 0, 0}, One);
    EXPECT_FALSE(Physics::OverlapBox(Zero, {0.7f, 0.7f, 0.7f}).size());
    // The second argument is half the size. Upright the query box ends at x = 0.7, short of the
    // face at 0.8, but turned by 45 degrees its edge reaches 0.99.
    EXPECT_EQ(Physics::OverlapBox(Zero, {0.7f, 0.7f, 0.7f}, Euler(0, 45, 0)).size(), 1u);
    // The nearest point is the edge at (0.8, 0.5), which is 0.806 away. A test of bounding boxes
    // alone would report a hit here.
    EXPECT_FALSE(Physics::CheckSphere({0, 0.6f, 0}, 0.8f));
    EXPECT_TRUE(Physics::CheckSphere({0, 0.4f, 0}, 0.81f));
}

TEST(Physics, PenetrationTellsTheShortestWayOut) {
    auto& wall = MakeBox({0, 5, 0}, {0.5f, 10, 10});
    auto& probe = MakeSphere({50, 0, 0}, 0.25f);
    probe.SetEnabled(false);
    // The probe is switched off and stands far away: the poses passed in count, not those of the
    // objects.
    auto exit = Physics::Penetration(probe, {0.4f, 3, 1}, Identity, wall, wall.Object().Position(), Identity);
    ASSERT_TRUE(exit);
    ExpectNear(exit->direction, Right);
    // Half the wall's thickness and the probe's radius make 0.5, so from x = 0.4 it has 0.1 to go.
    // From -0.1 the left side is nearer, with 0.4.
    EXPECT_NEAR(exit->distance, 0.1f, 1e-4f);
    exit = Physics::Penetration(probe, {-0.1f, 3, 1}, Identity, wall, wall.Object().Position(), Identity);
    ASSERT_TRUE(exit);
    ExpectNear(exit->direction, -Right);
    EXPECT_NEAR(exit->distance, 0.4f, 1e-3f);
    EXPECT_FALSE(Physics::Penetration(probe, {0.6f, 3, 1}, Identity, wall, wall.Object().Position(), Identity));
}

}  // namespace
}  // namespace engine::test
