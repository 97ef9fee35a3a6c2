/*
 * Moves a character capsule through small worlds and checks where it ends up: on floors, ramps and
 * stairs, against walls and ceilings, and among random boxes. Most tests drive it through Walker,
 * whose Step turns a wanted velocity into one Move per frame of 1/60 second and then looks for
 * ground by itself; Walk repeats Step and counts the frames in the air. The feet are the object's
 * position and rest 0.02 above the floor, the contactOffset the capsule keeps from what it
 * touches. For the same reason it stops 0.3 + 0.02 = 0.32 before a wall.
 */
#include "engine/physics/CharacterCapsule.h"
#include "tests/engine/physics/Solids.h"

#include <random>

namespace engine::test {
namespace {

constexpr float frame = 1 / 60.0f;

/// Drives a capsule as the player's motion does: walking, gravity, and its own ground check.
class Walker {
public:
    explicit Walker(const Vector3& feet) {
        SceneObject& object = SceneObject::Create("Walker");
        object.SetLayer(8);
        object.SetPosition(feet);
        capsule = object.Add<CharacterCapsule>([](CharacterCapsule& capsule) {
            capsule.SetRadius(0.3f);
            capsule.SetHeight(1.8f);
            // Half the height up, so the object's position is at the soles and Feet can return it
            // as it is.
            capsule.SetCenter({0, 0.9f, 0});
        });
    }

    Vector3 Feet() const { return capsule->Object().Position(); }

    std::optional<RaycastHit> Look(const Vector3& direction, float reach) const {
        // Takes the sphere from the capsule's center to its rounded end and then reach further:
        // 0.9 - 0.3 + 0.05 = 0.65 for the ground check. The mask leaves out layer 8, the walker's
        // own.
        float distance = capsule->Height() / 2 - capsule->Radius() + reach;
        return Physics::SphereCast(Feet() + capsule->Center(), capsule->Radius(), direction, distance,
                                   ~(LayerMask{1} << 8), TriggerQuery::Ignore);
    }

    // The order matters: isGrounded and fall still describe the last step while the velocity is
    // shaped, then the capsule moves, and the ground is looked for again from the new place.
    void Step(Vector3 velocity) {
        auto slope = Look(-Up, 0.05f);
        if (isGrounded && slope) {
            // Makes the velocity lie in the ground's plane without changing its horizontal part.
            // On a 30 degree ramp, 3 along z gets y = 0.5 * 3 / 0.866 = 1.73.
            velocity.y = -(slope->normal.x * velocity.x + slope->normal.z * velocity.z) / slope->normal.y;
        }
        auto below = Look(-Up, 0.2f);
        if (!isGrounded && capsule->IsGrounded() && below && Angle(Up, below->normal) > capsule->slopeLimit) {
            // Touching a slope that is too steep pushes the walker away sideways, harder the
            // steeper it is. At 60 degrees that is 0.866 * 0.5 * 4 = 1.73 per second.
            Vector3 push = below->normal * (1 - below->normal.y) * 4.0f;
            velocity += Vector3(push.x, 0, push.z);
        }
        // On the ground the fall is held at -1, not 0, which keeps pressing the capsule down.
        // Something close overhead sets the same value and so ends a rise.
        bool rests = (fall < 0 && isGrounded) || Look(Up, 0.1f);
        fall = rests ? -1 : fall - 9.81f * frame;
        capsule->Move((velocity + Up * fall) * frame);
        auto ground = Look(-Up, 0.05f);
        // While it still rises it is not grounded, even if the floor is within reach.
        isGrounded = fall <= 0 && ground && Angle(Up, ground->normal) <= capsule->slopeLimit;
    }

    void Walk(const Vector3& velocity, float seconds) {
        for (float time = 0; time < seconds; time += frame) {
            Step(velocity);
            // Adds up over calls, so tests set it back to 0 once the walker has settled.
            framesInAir += !isGrounded;
        }
    }

    void Jump() {
        // 4.43 squared over twice 9.81 is a rise of 1 metre.
        fall = 4.43f;
        isGrounded = false;
    }

    Ref<CharacterCapsule> capsule;
    float fall = -1;
    bool isGrounded = false;
    int framesInAir = 0;
};

/// A ramp that rises along z from the origin, four metres wide.
void MakeRamp(float degrees) {
    float length = 20;
    Quaternion tilt = Euler(-degrees, 0, 0);
    // Half the length forward and half the thickness down, both tilted, put the lower edge of the
    // top face at the origin.
    MakeBox(tilt * Vector3(0, -0.5f, length / 2), {4, 1, length}, tilt);
}

TEST(CharacterCapsule, FallsOntoTheFloorAndRests) {
    MakeFloor();
    Walker walker({0, 2, 0});
    walker.Walk(Zero, 2);
    EXPECT_TRUE(walker.isGrounded);
    EXPECT_TRUE(walker.capsule->IsGrounded());
    ExpectNear(walker.Feet(), {0, walker.capsule->contactOffset, 0}, 1e-4f);
    Vector3 resting = walker.Feet();
    walker.Walk(Zero, 5);
    // Compared exactly: a capsule at rest may not drift at all, not even by rounding.
    EXPECT_EQ(walker.Feet(), resting);
}

TEST(CharacterCapsule, KeepsItsSpeedOnFloorsMadeOfManyPieces) {
    for (int x = 0; x < 8; ++x) {
        // The tops are level but leave a seam every metre, and catching on one would shorten the
        // way or lift the walker.
        for (int z = 0; z < 8; ++z) MakeBox({x * 1.0f, -0.5f, z * 1.0f}, One);
    }
    Walker walker({0, 0, 0});
    walker.Walk(Zero, 0.2f);
    walker.framesInAir = 0;
    walker.Walk({3, 0, 3}, 2);
    ExpectNear(walker.Feet(), {6, 0.02f, 6}, 0.06f);
    EXPECT_EQ(walker.framesInAir, 0);
}

TEST(CharacterCapsule, ClimbsAGentleSlopeAtFullSpeedAndStaysWhereItStops) {
    MakeFloor();
    MakeRamp(30);
    Walker walker({0, 0, -2});
    walker.Walk({0, 0, 3}, 4);
    EXPECT_NEAR(walker.Feet().z, 10, 0.1f);
    // The round bottom touches the ramp beside its lowest point, which lifts the feet by 0.3 * (1
    // / cos 30 - 1), about 0.05; the tolerance covers it.
    EXPECT_NEAR(walker.Feet().y, 10 * std::tan(glm::radians(30.0f)), 0.15f);
    EXPECT_TRUE(walker.isGrounded);

    Vector3 stopped = walker.Feet();
    walker.Walk(Zero, 3);
    ExpectNear(walker.Feet(), stopped, 1e-2f);

    // Down again without losing the ground.
    walker.framesInAir = 0;
    walker.Walk({0, 0, -3}, 3);
    EXPECT_EQ(walker.framesInAir, 0);
    EXPECT_NEAR(walker.Feet().z, 1, 0.1f);
}

TEST(CharacterCapsule, TakesASteepSlopeForAWall) {
    MakeFloor();
    MakeRamp(60);
    Walker walker({0, 0, -2});
    walker.Walk({1, 0, 3}, 1.5f);
    EXPECT_LT(walker.Feet().y, 0.03f);
    EXPECT_LT(walker.Feet().z, 0);
    EXPECT_NEAR(walker.Feet().x, 1.5f, 0.05f) << "slides along it";

    // Dropped onto the slope it stays there, touching but not grounded: sliding is up to the caller.
    Walker dropped({0, 9, 4});
    dropped.Walk(Zero, 1);
    EXPECT_TRUE(dropped.capsule->IsGrounded());
    EXPECT_FALSE(dropped.isGrounded);
    Vector3 before = dropped.Feet();
    // The slope is 4 * tan 60 = 6.9 high where the walker comes down.
    EXPECT_GT(before.y, 5);
    dropped.Step({0, 0, -1});
    EXPECT_LT(dropped.Feet().y, before.y - 0.02f);
}

TEST(CharacterCapsule, WalksStairsUpAndDown) {
    MakeFloor();
    // Stair i starts at z = 1 + 0.4 * i and is 0.25 * (i + 1) high, so the last starts at 4.6 and
    // is 2.5 high. Seven metres from z = -1 end on top of it.
    for (int i = 0; i < 10; ++i) MakeBox({0, 0.125f * (i + 1), 1 + 0.4f * i + 5}, {4, 0.25f * (i + 1), 10});
    for (float speed : {3.3f, 1.0f}) {
        Walker walker({0, 0, -1});
        walker.Walk(Zero, 0.1f);
        walker.framesInAir = 0;
        walker.Walk({0, 0, speed}, 7 / speed);
        EXPECT_NEAR(walker.Feet().y, 2.52f, 1e-3f) << speed;
        EXPECT_EQ(walker.framesInAir, 0) << speed;
        walker.Walk({0, 0, -speed}, 7 / speed);
        EXPECT_NEAR(walker.Feet().y, 0.02f, 1e-3f) << speed;
        // It stands where the next walker starts and would be in its way.
        walker.capsule->SetEnabled(false);
    }
    // A step that is too high acts as a wall.
    MakeBox({20, 0.2f, 0}, {1, 0.4f, 4});
    Walker walker({18, 0, 0});
    walker.Walk({3, 0, 0}, 2);
    EXPECT_LT(walker.Feet().y, 0.03f);
    EXPECT_NEAR(walker.Feet().x, 19.5f - 0.32f, 1e-2f);
}

TEST(CharacterCapsule, SlidesAlongWallsAndStopsInCorners) {
    MakeFloor();
    MakeBox({0, 2, 5.5f}, {20, 4, 1});
    MakeBox({5.5f, 2, 0}, {1, 4, 20});
    Walker walker({0, 0, 0});
    walker.Walk({1, 0, 4}, 2);
    EXPECT_NEAR(walker.Feet().z, 4.68f, 1e-3f);
    EXPECT_NEAR(walker.Feet().x, 2, 0.05f) << "the wall takes nothing from the way along it";
    walker.Walk({3, 0, 3}, 3);
    ExpectNear(walker.Feet(), {4.68f, 0.02f, 4.68f}, 1e-2f);
    walker.Walk({-2, 0, -2}, 1);
    EXPECT_LT(walker.Feet().x, 2.8f);
}

TEST(CharacterCapsule, NeverPassesAThinWallHoweverFast) {
    MakeFloor();
    MakeBox({0, 2, 5}, {20, 4, 0.05f}, Euler(0, 30, 0));
    for (float speed : {10.0f, 100.0f, 3000.0f}) {
        Walker walker({0, 0, 0});
        for (int i = 0; i < 30; ++i) walker.capsule->Move({0, -0.02f, speed * frame});
        // Turned into the wall's own frame, where the near side is negative z. Sliding may carry
        // the capsule past the wall's end, so places beyond its half width of 10 don't count.
        Vector3 local = Euler(0, -30, 0) * (walker.Feet() - Vector3(0, 0, 5));
        if (std::abs(local.x) < 10) EXPECT_LT(local.z, -0.3f) << speed;
    }
}

TEST(CharacterCapsule, StopsAtACeilingInAJump) {
    MakeFloor();
    MakeBox({0, 2.8f, 0}, {6, 1, 6});
    Walker walker({0, 0, 0});
    walker.Walk(Zero, 0.1f);
    walker.Jump();
    float highest = 0;
    int frames = 0;
    for (; !walker.isGrounded && frames < 100; ++frames) {
        walker.Step(Zero);
        highest = std::max(highest, walker.Feet().y);
    }
    EXPECT_GT(highest, 0.35f);
    EXPECT_LE(highest, 2.3f - 1.8f);
    // A free jump takes 2 * 4.43 / 9.81 = 0.9 seconds, or 54 frames.
    EXPECT_LT(frames, 40) << "the head hit ends the rise at once";
}

TEST(CharacterCapsule, GrowsAndShrinksInPlace) {
    MakeFloor();
    MakeBox({0, 1.7f, 5}, {6, 1, 6});  // leaves 1.2 metres from z = 2 on
    Walker walker({0, 0, 0});
    auto crouch = [&](float height) {
        // Height and center change together, so the feet stay where they are.
        walker.capsule->SetHeight(height);
        walker.capsule->SetCenter({0, height / 2, 0});
    };
    walker.Walk({0, 0, 3}, 2);
    EXPECT_NEAR(walker.Feet().z, 2 - 0.32f, 1e-2f);
    crouch(0.9f);
    walker.Walk({0, 0, 3}, 1);
    EXPECT_NEAR(walker.Feet().z, 4.68f, 0.1f);
    EXPECT_TRUE(walker.isGrounded);
    EXPECT_NEAR(walker.Feet().y, 0.02f, 1e-3f);

    // Made too tall for the place, it sticks in the ceiling, not in the floor, and still gets out.
    crouch(1.6f);
    walker.Walk(Zero, 0.5f);
    EXPECT_NEAR(walker.Feet().y, 0.02f, 1e-3f);
    walker.Walk({0, 0, -3}, 1.5f);
    EXPECT_LT(walker.Feet().z, 1);
}

TEST(CharacterCapsule, HangsOnNoEdge) {
    MakeFloor();
    MakeBox({0, 1, 0}, {40, 2, 4});
    MakeBox({0, 1, 30}, {40, 2, 4}, Euler(-2, 0, 0));  // a wall that leans a little
    for (int i = 0; i < 40; ++i) {
        // The box ends at z = 2, so the walkers come down from right over its edge to 0.39 beyond
        // it, past their radius of 0.3. Each must find ground on the box or on the floor.
        Walker walker({i - 20.0f, 2.5f, 2 + i * 0.01f});
        walker.Walk(Zero, 2);
        EXPECT_TRUE(walker.isGrounded) << i;
        Walker beside({i - 20.0f, 1.9f, 27.5f + i * 0.01f});
        beside.Walk(Zero, 2);
        EXPECT_TRUE(beside.isGrounded) << i;
    }
}

TEST(CharacterCapsule, JumpsAsHighAsItsRiseAndOneStep) {
    MakeFloor();
    for (float height : {1.2f, 1.4f}) {
        float x = height * 50;
        MakeBox({x, height / 2, 3}, {4, height, 4});
        Walker walker({x, 0, 0});
        walker.Walk(Zero, 0.1f);
        walker.Jump();
        float highest = 0;
        for (int i = 0; i < 60; ++i) {
            walker.Step({0, 0, 3.3f});
            highest = std::max(highest, walker.Feet().y);
        }
        // The jump rises 1 metre and a step adds the rest: enough for 1.2, not for 1.4, where the
        // walker ends on the floor again.
        EXPECT_NEAR(walker.Feet().y, height < 1.3f ? height + 0.02f : 0.02f, 1e-3f);
        EXPECT_LT(highest, height < 1.3f ? height + 0.1f : 1.1f);
    }
}

TEST(CharacterCapsule, NeverEndsInsideAnything) {
    // The fixed seed gives the same run each time.
    std::mt19937 engine(3);
    auto chance = [&](float low, float high) { return std::uniform_real_distribution(low, high)(engine); };
    MakeFloor();
    std::vector<Ref<Collider>> obstacles;
    for (int i = 0; i < 60; ++i) {
        Quaternion turn = i % 3 ? Euler(0, chance(0, 360), 0) : Euler(chance(0, 360), chance(0, 360), 0);
        Vector3 size{chance(0.1f, 4), chance(0.1f, 4), chance(0.1f, 4)};
        obstacles.push_back(MakeBox({chance(-8, 8), chance(0, 4), chance(-8, 8)}, size, turn));
    }
    Walker walker({0, 6, 0});
    const CharacterCapsule& capsule = *walker.capsule;
    Vector3 velocity{0};
    for (int i = 0; i < 6000; ++i) {
        if (i % 40 == 0) velocity = {chance(-9, 9), chance(-9, 9), chance(-9, 9)};
        // A box reaches at most 4 + 3.5 = 7.5 high, its center plus half its diagonal, so at y = 8
        // the walker is put back clear of them.
        if (Length(walker.Feet()) > 12) walker.capsule->Object().SetPosition({0, 8, 0});
        walker.capsule->Move(velocity * frame);
        ASSERT_GT(walker.Feet().y, 0) << i;
        for (const Ref<Collider>& obstacle : obstacles) {
            const SceneObject& object = obstacle->Object();
            // No result means no overlap and counts as 0. The world is checked after each move, so
            // a brief overlap is caught too.
            auto overlap =
                Physics::Penetration(capsule, walker.Feet(), Identity, *obstacle, object.Position(), object.Rotation());
            ASSERT_LT(overlap ? overlap->distance : 0, 1e-3f) << i;
        }
    }
}

TEST(CharacterCapsule, IsPushedOutOfWhatItWasPutInto) {
    MakeFloor();
    MakeBox({0, 1, 5.5f}, {20, 2, 1});
    Walker walker({0, 0, 0});
    walker.capsule->Object().SetPosition({0, 0, 4.9f});  // a teleport halfway into the wall
    walker.Walk(Zero, 0.1f);
    EXPECT_NEAR(walker.Feet().z, 4.68f, 1e-2f);
    walker.capsule->Object().SetPosition({0, -0.4f, 0});
    walker.Walk(Zero, 0.1f);
    EXPECT_NEAR(walker.Feet().y, 0.02f, 1e-3f);
}

TEST(CharacterCapsule, IsNoObstacleToItselfNorToLayersItIgnores) {
    MakeFloor();
    Layers::SetCollide(8, 9, false);
    MakeBox({0, 1, 3}, One).Object().SetLayer(9);
    MakeBox({0, 1, 5}, One).Object().Destroy();
    Walker walker({0, 0, 0});
    SceneObject& held = SceneObject::Create("Held", &walker.capsule->Object());
    // Not the walker's layer, so the box can be passed over only because it hangs below the
    // walker's object.
    held.SetLayer(0);
    held.SetLocalPosition({0, 1, 0.4f});
    held.Add<BoxCollider>();
    Frames().Run(1);
    walker.Walk({0, 0, 3}, 3);
    EXPECT_NEAR(walker.Feet().z, 9, 0.1f);
}

}  // namespace
}  // namespace engine::test
