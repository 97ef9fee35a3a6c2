/*
 * Builds small physics scenes, runs them for a number of frames and compares positions, velocities
 * and recorded callbacks with values worked out by hand. MakeBall and MakeTrigger make the moving
 * and the sensing objects, while Ears sits on an object and keeps the collisions and trigger
 * entries it hears of until the test reads them. A frame lasts 0.02 seconds unless Run is given a
 * time, so 50 frames are one second of motion. Trigger callbacks are expected while frames run,
 * not inside the call that caused them, so a test changes the scene, runs, and then looks.
 */
#include "engine/physics/Collision.h"
#include "engine/physics/Joint.h"
#include "tests/engine/physics/Solids.h"

namespace engine::test {
namespace {

class Ears : public Component, public CollisionListener, public TriggerListener {
public:
    void OnCollisionStart(const Collision& collision) override { collisions.push_back(collision); }
    void OnTriggerEnter(Collider& other) override {
        // Stored before onEnter runs, so an entry still counts when the callback throws.
        inside.push_back(other);
        if (onEnter) onEnter();
    }
    // An exit hands over a Ref, since the collider that leaves may already be destroyed.
    void OnTriggerExit(const Ref<Collider>& other) override {
        exits++;
        std::erase(inside, other);
    }

    std::vector<Collision> collisions;
    std::vector<Ref<Collider>> inside;
    int exits = 0;
    std::function<void()> onEnter;
};

Rigidbody& MakeBall(const Vector3& center, float bounciness = 0) {
    SceneObject& object = SceneObject::Create("Ball");
    object.SetPosition(center);
    object.Add<SphereCollider>([&](SphereCollider& sphere) {
        // A ball at rest on the floor therefore has its center at y = 0.1.
        sphere.SetRadius(0.1f);
        sphere.bounciness = bounciness;
    });
    return object.Add<Rigidbody>();
}

BoxCollider& MakeTrigger(const Vector3& center, const Vector3& size) {
    SceneObject& object = SceneObject::Create("Trigger");
    object.SetPosition(center);
    return object.Add<BoxCollider>([&](BoxCollider& box) {
        box.SetSize(size);
        box.isTrigger = true;
    });
}

TEST(Joint, HoldsALimbWithinItsAnglesUntilItIsSwitchedOff) {
    Frames frames;
    // Each row gives the axis with the range, the side the limb's weight is on, and the limit
    // gravity drives it to. Weight in front turns it about x to the maximum of 30, weight behind
    // to the minimum of -60, and weight on the right turns it about z to -60.
    for (const auto [axis, reach, limit] : {std::tuple(0, Forward, 30.f), {0, -Forward, -60.f}, {2, Right, -60.f}}) {
        Rigidbody& trunk = MakeBall({0, 5, 0});
        trunk.SetKinematic(true);
        SceneObject& limb = SceneObject::Create("Limb", &trunk.Object());
        limb.Add<Rigidbody>([](Rigidbody& body) { body.angularDrag = 0.9f; });
        limb.Add<BoxCollider>([&](BoxCollider& box) { box.SetCenter(reach * 0.5f); });  // overlaps the trunk
        Joint& joint = limb.Add<Joint>([&](Joint& joint) {
            joint.connectedBody = trunk;
            joint.minAngles[axis] = -60;
            joint.maxAngles[axis] = 30;
        });
        frames.Run(150);
        EXPECT_LT(Length(limb.LocalPosition()), 0.02f);
        // An angle of -60 may come back as 300, so the remainder brings it into -180 to 180 first.
        EXPECT_NEAR(std::remainder(limb.EulerAngles()[axis], 360.f), limit, 2);
        joint.SetEnabled(false);
        frames.Run(50);
        EXPECT_LT(limb.Position().y, 3);
        joint.SetEnabled(true);
        frames.Run(1);
        trunk.Object().Destroy();
        frames.Run(2);
    }
}

TEST(Rigidbody, RestsWhereItIsWhileTheBodyAboveItMoves) {
    Frames frames;
    MakeFloor();
    Rigidbody& resting = MakeBall({0, 0.1f, 0});
    SceneObject& parent = SceneObject::Create("Parent");
    parent.SetPosition({3, 5, 0});
    resting.Object().SetParent(&parent);
    auto& flying = parent.Add<Rigidbody>([](Rigidbody& body) { body.usesGravity = false; });
    flying.SetVelocity(Right * 2.f);
    frames.Run(300);
    // At 2 per second the parent covers 12 metres in 300 frames. A ball that took over its
    // parent's moves would be carried just as far.
    EXPECT_GT(parent.Position().x, 10);
    EXPECT_LT(Distance(resting.Object().Position(), {0, 0.1f, 0}), 0.02f);
}

TEST(Rigidbody, FallsBouncesAndComesToRest) {
    Frames frames;
    auto& floor = MakeFloor();
    Rigidbody& ball = MakeBall({0, 5, 0}, 0.5f);
    auto& ears = ball.Object().Add<Ears>();
    auto& below = floor.Object().Add<Ears>();
    frames.Run(26);
    // 25 steps of 0.02 seconds give 4.905 downwards. One step more adds 0.196, just within the
    // tolerance.
    EXPECT_NEAR(ball.Velocity().y, -9.81f * 0.5f, 0.2f);
    ASSERT_TRUE(frames.RunUntil([&] { return !ears.collisions.empty(); }));
    // Refers into the vector, which may move its elements when it grows, so it is read before more
    // frames run.
    const Collision& first = ears.collisions[0];
    EXPECT_EQ(first.other, Ref<Collider>(floor));
    ExpectNear(first.contacts.at(0).normal, Up);
    EXPECT_NEAR(first.contacts.at(0).point.y, 0, 0.05f);
    // Each listener gets the normal that points towards itself: up for the ball, down for the
    // floor.
    ExpectNear(below.collisions.at(0).contacts.at(0).normal, -Up);
    EXPECT_GT(ball.Velocity().y, 4);

    frames.Run(500);
    ExpectNear(ball.Object().Position(), {0, 0.1f, 0}, 0.02f);
    ExpectNear(ball.Velocity(), Zero, 0.01f);
    size_t bounces = ears.collisions.size();
    EXPECT_GT(bounces, 2u);
    EXPECT_LT(bounces, 12u);
    frames.Run(200);
    EXPECT_EQ(ears.collisions.size(), bounces) << "one that rests touches no more";

    floor.Object().SetActive(false);
    frames.Run(10);
    EXPECT_LT(ball.Position().y, 0) << "what it lay on is gone";
}

TEST(Rigidbody, LiesStillOnASlopeThatItsFrictionHolds) {
    Frames frames;
    Quaternion tilt = Euler(0, 0, 25);
    // The center lies half the thickness below the origin along the tilted normal, so the top face
    // passes through the origin.
    MakeBox(tilt * Vector3(0, -1, 0), {100, 2, 100}, tilt);
    SceneObject& ramp = SceneObject::Create("Ramp");
    ramp.SetPosition(Forward * 60.f);
    // A wedge of the same slope, as 14 / 30 is the tangent of 25 degrees, puts a convex shape
    // through the same test.
    ramp.Add<ConvexCollider>().SetPoints(
        {{-30, -14, -5}, {-30, -14, 5}, {30, 14, -5}, {30, 14, 5}, {30, -14, -5}, {30, -14, 5}});
    for (float z : {0.f, 60.f}) {
        auto& mine = MakeBox({0, 0.3f, z}, {0.2f, 0.06f, 0.2f}).Object().Add<Rigidbody>();
        frames.Run(150);
        Vector3 place = mine.Position();
        frames.Run(100);
        ExpectNear(mine.Position(), place);
        EXPECT_LT(Distance(place, {0, 0, z}), 1);
    }
}

TEST(Rigidbody, TakesWritesAtOnce) {
    Frames frames;
    Rigidbody& ball = MakeBall(Zero);
    ball.usesGravity = false;
    ball.SetEnabled(false);
    ball.SetEnabled(true);
    frames.Run(1);
    ball.SetPosition({5, 0, 0});
    ExpectNear(ball.Object().Position(), {5, 0, 0});
    // No frame has run since the move, so the query must already see the new place.
    EXPECT_TRUE(Physics::CheckSphere({5, 0, 0}, 0.01f));
    ball.AddVelocity({0, 0, 2});
    ball.AddVelocity({0, 0, 1});
    ExpectNear(ball.Velocity(), {0, 0, 3});
    frames.Run(50);
    ExpectNear(ball.Position(), {5, 0, 3}, 0.01f);

    ball.Object().SetPosition({0, 8, 0});
    ExpectNear(ball.Position(), {0, 8, 0});
    // A velocity that is not a number must be dropped and the old one kept: 3 per second for one
    // frame of 0.02 gives z = 0.06.
    ball.SetVelocity(Vector3(NAN));
    frames.Run(1);
    ExpectNear(ball.Position(), {0, 8, 0.06f}, 0.01f);

    ball.SetKinematic(true);
    // A kinematic body takes no velocity, and turning dynamic again starts from zero, with neither
    // these nines nor the earlier 3 left.
    ball.AddVelocity({9, 9, 9});
    frames.Run(5);
    ExpectNear(ball.Position(), {0, 8, 0.06f}, 0.01f);
    ball.SetKinematic(false);
    ExpectNear(ball.Velocity(), Zero);

    Physics::SetGravity({0, -1, 0});
    Rigidbody& slow = MakeBall({3, 0, 0});
    frames.Run(50);
    EXPECT_NEAR(slow.Velocity().y, -1, 0.05f);
}

TEST(Rigidbody, FastOnesDontFlyThroughThinWalls) {
    Frames frames;
    MakeBox({0, 0, 5}, {10, 10, 0.02f});
    Rigidbody& ball = MakeBall(Zero);
    auto& ears = ball.Object().Add<Ears>();
    // This is 1.2 metres a step, more than the ball's 0.2 and the wall's 0.02 together, so
    // checking only the place after each step could miss the wall.
    ball.AddVelocity({0, 0, 60});
    frames.Run(25);
    EXPECT_LT(ball.Position().z, 5);
    EXPECT_EQ(ears.collisions.size(), 1u);
}

TEST(Rigidbody, IsMadeOfAllCollidersBelowAndFollowsItsParentWhileHeld) {
    Frames frames;
    MakeFloor();
    SceneObject& hand = SceneObject::Create("Hand");
    hand.SetPosition({0, 3, 0});
    SceneObject& weapon = SceneObject::Create("Weapon", &hand);
    // This collider exists before the body, the grip's comes after it and one object lower; both
    // must attach to the same body.
    auto& early = weapon.Add<BoxCollider>();
    early.SetSize({0.1f, 0.1f, 1});
    auto& body = weapon.Add<Rigidbody>([](Rigidbody& body) { body.SetKinematic(true); });
    SceneObject& grip = SceneObject::Create("Grip", &weapon);
    grip.SetLocalPosition({0, -0.2f, -0.3f});
    auto& late = grip.Add<BoxCollider>();
    late.SetSize({0.1f, 0.3f, 0.1f});
    EXPECT_EQ(early.AttachedRigidbody(), Ref<Rigidbody>(body));
    EXPECT_EQ(late.AttachedRigidbody(), Ref<Rigidbody>(body));

    hand.SetPosition({2, 3, 0});
    frames.Run(10);
    ExpectNear(body.Position(), {2, 3, 0});
    weapon.SetParent(nullptr);
    body.SetKinematic(false);
    frames.Run(200);
    // The grip reaches 0.2 + 0.15 = 0.35 below the weapon's center and the long box 0.05, so lying
    // flat or propped on the grip keeps the center within these bounds.
    EXPECT_LT(weapon.Position().y, 0.4f);
    EXPECT_GT(weapon.Position().y, 0.03f);
    body.SetKinematic(true);
    weapon.SetParent(&hand, false);
    weapon.SetLocalPose(Zero, Identity);
    frames.Run(2);
    ExpectNear(weapon.Position(), {2, 3, 0});

    grip.SetParent(nullptr);
    EXPECT_EQ(late.AttachedRigidbody(), nullptr);
    body.Destroy();
    // The collider outlives its body: after a frame it is detached, yet queries still find it at a
    // point the loose grip doesn't cover.
    frames.Run(1);
    EXPECT_EQ(early.AttachedRigidbody(), nullptr);
    EXPECT_TRUE(Physics::CheckSphere({2, 3, 0}, 0.01f));
}

TEST(Rigidbody, KinematicMovesPushAndAreNotToldOfIt) {
    Frames frames;
    MakeFloor();
    Rigidbody& ball = MakeBall({0, 0.1f, 1});
    SceneObject& object = SceneObject::Create("Pusher");
    object.SetPosition({0, 0.5f, 0});
    object.Add<BoxCollider>();
    auto& pusher = object.Add<Rigidbody>([](Rigidbody& body) { body.SetKinematic(true); });
    auto& ears = object.Add<Ears>();
    for (int i = 0; i < 50; ++i) {
        // The last move puts the pusher's center at z = 49 * 0.04 = 1.96, so the ball must have
        // been driven ahead of it to pass 2.4.
        pusher.MoveTo({0, 0.5f, i * 0.04f}, Identity);
        frames.Run(1);
    }
    EXPECT_GT(ball.Position().z, 2.4f);
    EXPECT_TRUE(ears.collisions.empty());
}

TEST(Rigidbody, InterpolationDrawsBetweenSteps) {
    Frames frames;
    Rigidbody& ball = MakeBall(Zero);
    ball.SetInterpolated(true);
    frames.Run(2);
    ball.SetPosition(Zero);
    ball.SetVelocity({10, 0, 0});
    float before = 0;
    for (int i = 0; i < 40; ++i) {
        // Four such frames make one step, in which the body moves 0.2 at once. Drawn evenly, the
        // object moves 10 * 0.005 = 0.05 in each.
        frames.Run(1, 0.005);
        float now = ball.Object().Position().x;
        if (i > 4) EXPECT_NEAR(now - before, 0.05f, 2e-3f);
        before = now;
    }
    EXPECT_GT(ball.Position().x, before);
}

TEST(Triggers, TellBothSidesAfterTheStep) {
    Frames frames;
    auto& zone = MakeTrigger({0, 0, 5}, {2, 2, 2});
    auto& ears = zone.Object().Add<Ears>();
    auto& walker = MakeSphere(Zero, 0.5f);
    auto& guest = walker.Object().Add<Ears>();
    frames.Run(2);
    EXPECT_TRUE(ears.inside.empty());
    walker.Object().SetPosition({0, 0, 4});
    EXPECT_TRUE(ears.inside.empty());
    frames.Run(3);
    EXPECT_EQ(ears.inside, std::vector<Ref<Collider>>{walker});
    EXPECT_EQ(guest.inside, std::vector<Ref<Collider>>{zone});
    zone.Object().SetPosition({0, 9, 0});
    frames.Run(2);
    EXPECT_EQ(ears.exits, 1);
    EXPECT_TRUE(guest.inside.empty());
}

TEST(Triggers, ComeBetweenTheHookAndThoseWhoWaitForTheStep) {
    // A local class can't use the function's automatic variables, so the list is static; it is
    // never deleted.
    static auto& order = *new std::vector<std::string>;
    struct Mover : Component {
        void OnPhysicsStep() override {
            order.push_back("hook");
            Object().SetPosition(Zero);
        }
    };
    Frames frames;
    MakeTrigger(Zero, One).Object().Add<Ears>().onEnter = [] { order.push_back("enter"); };
    auto& walker = MakeSphere({9, 0, 0}, 0.5f);
    frames.Run(1);
    walker.Object().Add<Mover>();
    // A frame of no length must run no step, or the list would hold a second hook.
    frames.Run(1, 0);
    // The list comes in as a parameter because the lambda is a temporary: captures would be gone
    // after this statement, while the coroutine still waits.
    [](std::vector<std::string>& order) -> Task<> {
        co_await NextPhysicsStep();
        order.push_back("wait");
    }(order)
                                               .Forget();
    frames.Run(1);
    EXPECT_EQ(order, (std::vector<std::string>{"hook", "enter", "wait"}));
}

TEST(Triggers, LoseWhoIsSwitchedOffOrDestroyedInThem) {
    Frames frames;
    auto& zone = MakeTrigger(Zero, {4, 4, 4});
    auto& ears = zone.Object().Add<Ears>();
    Ref<SphereCollider> hidden = MakeSphere(Zero, 0.5f), destroyed = MakeSphere(Zero, 0.5f);
    auto& staying = MakeSphere(Zero, 0.5f);
    auto& guest = staying.Object().Add<Ears>();
    frames.Run(1);
    ASSERT_EQ(ears.inside.size(), 3u);

    hidden->Object().SetActive(false);
    destroyed->Object().Destroy();
    EXPECT_EQ(ears.exits, 0) << "never within another call";
    frames.Run(2);
    EXPECT_EQ(ears.exits, 2);
    // The Ref of the destroyed sphere must still equal the one stored at its entry, or it would
    // stay in the list.
    EXPECT_EQ(ears.inside, std::vector<Ref<Collider>>{staying});

    // Off and on again between two steps is an exit and a new entry.
    staying.SetEnabled(false);
    staying.SetEnabled(true);
    frames.Run(1);
    EXPECT_EQ(ears.exits, 3);
    EXPECT_EQ(ears.inside.size(), 1u);

    zone.Object().SetActive(false);
    frames.Run(1);
    EXPECT_TRUE(guest.inside.empty());
}

TEST(Triggers, IgnoreTheirOwnBodyAndLayersThatDontCollide) {
    Frames frames;
    Rigidbody& mine = MakeBall(Zero);
    mine.SetKinematic(true);
    auto& zone = SceneObject::Create("Zone", &mine.Object()).Add<BoxCollider>([](BoxCollider& box) {
        box.isTrigger = true;
        box.SetSize({3, 3, 3});
    });
    // The listener sits on the body, not on the zone. Its empty list shows that neither the body's
    // own ball nor the sphere on layer 9 was reported.
    auto& ears = mine.Object().Add<Ears>();
    auto& other = MakeSphere(Zero, 0.5f);
    other.Object().SetLayer(9);
    Layers::SetCollide(0, 9, false);
    frames.Run(1);
    EXPECT_TRUE(ears.inside.empty());
    auto& seen = MakeSphere(Zero, 0.5f);
    frames.Run(1);
    EXPECT_EQ(ears.inside, std::vector<Ref<Collider>>{seen}) << "a body hears of what its trigger meets";
    EXPECT_TRUE(zone.IsEnabled());
}

TEST(Triggers, MayChangeTheWorldWhileTheyAreTold) {
    Frames frames;
    auto& zone = MakeTrigger(Zero, {4, 4, 4});
    auto& ears = zone.Object().Add<Ears>();
    Ref<SphereCollider> first = MakeSphere(Zero, 0.5f), second = MakeSphere(Zero, 0.5f);
    // Both spheres are due in the same step. The first entry switches the second off, whose own
    // entry must then be dropped; this counts on the first being told first.
    ears.onEnter = [&] { second->Object().SetActive(false); };
    frames.Run(3);
    EXPECT_EQ(ears.inside, std::vector<Ref<Collider>>{first});
    EXPECT_EQ(ears.exits, 0) << "who never came doesn't leave";
    // An exception from a listener must end in the log and not leave Run.
    ears.onEnter = [] { throw std::runtime_error("listener"); };
    LogRecorder log;
    second->Object().SetActive(true);
    frames.Run(1);
    EXPECT_TRUE(log.Contains("listener"));
    EXPECT_EQ(ears.inside.size(), 2u);
}

}  // namespace
}  // namespace engine::test
