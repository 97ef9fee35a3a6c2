// Invariants of every map, checked with the real player body.
#include "content/maps/Maps.h"

#include "content/maps/Range.h"
#include "engine/assets/Assets.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/render/meshes/Shapes.h"
#include "game/match/maps/Map.h"
#include "game/match/maps/MapVotingConfig.h"
#include "game/world/interaction/JumpPad.h"
#include "game/world/zones/DamageZones.h"
#include "game/world/zones/PlayerPortal.h"
#include "tests/game/support/Playground.h"

// GoogleTest calls this to print the parameter of a failed test, which then shows the key of the
// map.
void PrintTo(const MapVotingEntry& map, std::ostream* out) { *out << map.scene.key; }

namespace engine::test {

// Each test starts with a fresh playground and one map loaded into it. The spawn points are looked
// up only after that, as they belong to the Map of the loaded scene.
class EveryMap : public Playground, public testing::WithParamInterface<MapVotingEntry> {
protected:
    EveryMap() {
        Enter([](SceneObject&) {}, false);
        // Additive keeps what Enter has set up, the player included. Loading goes on over frames,
        // so they must run until its task is done.
        const auto loaded = Scenes::Load(GetParam().scene.key, SceneMode::Additive)->done.Task();
        stage.frames.RunUntil([&] { return loaded.IsDone(); });
        Run(0.1);
        points = Scenes::FindFirst<Map>()->mapSpawnPoints();
    }

    MapSpawnPoints::Points AllPoints() const {
        // A copy, so adding the points of both teams leaves the map's own list as it was.
        auto all = points->deathmatchSpawnPoints;
        for (const auto& team : {points->teamOneSpawnPoints, points->teamTwoSpawnPoints}) {
            all.insert(all.end(), team.begin(), team.end());
        }
        return all;
    }
    static std::string At(const Vector3& p) { return fmt::format("({:.1f}, {:.1f}, {:.1f})", p.x, p.y, p.z); }
    // Looks from eye to eye, 1.6 above both feet. Things that let bullets through block the sight
    // as well.
    static bool IsInSight(const SceneObject& a, const SceneObject& b) {
        return !Physics::Linecast(a.Position() + Up * 1.6f, b.Position() + Up * 1.6f,
                                  Layers::Mask({"Default", "Bullet Pass Through"}));
    }
    // Allows 60 degrees to either side, and depends on the direction of a only.
    static bool Faces(const SceneObject& a, const SceneObject& b) {
        return Angle(a.Forward(), b.Position() - a.Position()) < 60;
    }
    static bool IsAligned(const Quaternion& turn) {
        // Turns by right angles send Forward along an axis, so one component is about 1. After a
        // turn by 45 degrees the largest is 0.71, and the boxes can't be compared by axes.
        const Vector3 ahead = glm::abs(turn * Forward);
        return std::max({ahead.x, ahead.y, ahead.z}) > 0.9999f;
    }
    static bool Stands() { return Body().MotionIndicators().IsGrounded(); }

    Ref<MapSpawnPoints> points;
};

TEST_P(EveryMap, SpawnPointsStandFreeOnSafeGroundAndDontLookAtEachOther) {
    EXPECT_GE(points->deathmatchSpawnPoints.size(), 12);
    for (const auto& point : AllPoints()) {
        const Vector3 foot = point->Position();
        SCOPED_TRACE(At(foot));
        // The box is centred 1 above the foot and ends short of it, so the ground below doesn't
        // count as an obstacle.
        EXPECT_TRUE(
            Physics::OverlapBox(foot + Up, {0.5f, 0.95f, 0.5f}, Identity, Layers::Mask({"Default", "Player Border"}))
                .empty());
        EXPECT_FALSE(Physics::Raycast(foot + Up * 1.6f, point->Forward(), 3, Layers::Mask({"Default"})))
            << "faces a wall";
        Put(foot);
        // Gives the body time to fall, slide or be hurt. A point in the air or on a slide then
        // fails by distance, one in a damage zone by health.
        Run(0.3);
        EXPECT_TRUE(Stands());
        EXPECT_LT(Distance(Feet(), foot), 0.1f);
        EXPECT_EQ(Body().PlayerHealth().Health(), Body().PlayerHealth().MaxHealth());
    }
    for (const auto& a : points->deathmatchSpawnPoints) {
        for (const auto& b : points->deathmatchSpawnPoints) {
            // Both orders of a pair are tried, since a may look at b while b looks away.
            EXPECT_FALSE(a != b && Faces(*a, *b) && IsInSight(*a, *b))
                << At(a->Position()) << " sees " << At(b->Position());
        }
    }
    const SceneObject &one = *points->teamOneSpawnPoints.at(0), &two = *points->teamTwoSpawnPoints.at(0);
    EXPECT_FALSE(IsInSight(one, two));
    // The starts must mirror each other through the middle of the map: (20, 0, 5) and (-20, 0, -5)
    // add up to zero. The projection leaves height out.
    EXPECT_LT(Length(ProjectOnPlane(one.Position() + two.Position(), Up)), 0.01f) << "the starts are not opposite";
}

TEST_P(EveryMap, NobodyGetsOutAlive) {
    const float deadly = Scenes::FindFirst<DamageHeight>()->_dieHeight;
    // At each of the two heights 180 rays go out from the middle, and each must meet a border
    // within 100. So the borders have to reach from the deadly height up to 40.
    for (float height : {deadly, 40.f}) {
        for (int yaw = 0; yaw < 360; yaw += 2) {
            EXPECT_TRUE(
                Physics::Raycast(Up * height, Euler(0, float(yaw), 0) * Forward, 100, Layers::Mask({"Player Border"})));
        }
    }
    // Running and jumping away from the middle ends at a border, or in death.
    for (int yaw = 0; yaw < 180; yaw += 45) {
        const Vector3 way = Euler(0, float(yaw), 0) * Forward;
        // How far the border is from the middle in this direction. The player then starts 3 short
        // of it and 12 up, facing outwards.
        const float reach = Physics::Raycast(Up * 40.f, way, 100, Layers::Mask({"Player Border"}))->distance;
        Put(way * (reach - 3) + Up * 12.f, float(yaw));
        Press({.move = {0, 1}, .sprint = held, .jump = held});
        Run(3.5);
        // The line runs at height 40 from the middle to a point above the player, so it meets
        // something as soon as the player is beyond a border.
        EXPECT_FALSE(Physics::Linecast(Up * 40.f, {Feet().x, 40, Feet().z})) << At(Feet());
        // Works both ways: whoever fell below the deadly height must be dead, and nobody may die
        // above it.
        EXPECT_EQ(Player().IsAlive(), Feet().y > deadly) << yaw;
    }
}

TEST_P(EveryMap, PadsLandOnGroundWhetherOneRunsOnOrNot) {
    for (const auto& pad : Scenes::FindAll<JumpPad>()) {
        const Vector3 foot = pad->Object().Position(), landing = pad->_landingPoint->Position();
        for (bool runsOn : {false, true}) {
            SCOPED_TRACE(At(foot) + (runsOn ? ", running" : ""));
            // Starts 1.3 behind the pad and turned along its direction, so that holding forward
            // leads onto it.
            Put(foot - pad->Object().Forward() * 1.3f + Up * 0.05f, pad->Object().EulerAngles().y);
            Press({.move = {0, 1}, .sprint = held});
            // This upward speed is the sign that the pad has thrown the player.
            ASSERT_TRUE(stage.frames.RunUntil([] { return Body().MotionIndicators().SpeedVertical() > 3; }, 1));
            // Keys are let go only once in the air, since the player has to walk onto the pad in
            // both cases. Without steering the landing must be within 1.2 of the point; a runner
            // may fly further, but not end lower.
            if (!runsOn) Press({});
            ASSERT_TRUE(stage.frames.RunUntil(Stands, 4)) << At(Feet());
            EXPECT_GT(Feet().y, landing.y - 0.1f) << At(Feet());
            if (!runsOn) EXPECT_LT(Distance(Feet(), landing), 1.2f) << At(Feet());
        }
    }
}

TEST_P(EveryMap, LaddersAndStairsLeadUp) {
    for (const auto& collider : Scenes::FindAll<Collider>()) {
        const SceneObject& way = collider->Object();
        const bool isLadder = way.tag == "Climbing Zone";
        const Bounds bounds = collider->WorldBounds();
        const float top = bounds.center.y + bounds.extents.y, bottom = top - 2 * bounds.extents.y;
        // Stairs are recognised by a convex collider whose renderer is switched off, an unseen
        // slope. A visible convex shape is no way up and is skipped.
        const bool isStairs = collider.As<ConvexCollider>() && !way.Get<Renderer>()->IsEnabled();
        if (!isLadder && !isStairs) continue;
        // Begins on the rear side, facing the way. For stairs half their depth is added, so a
        // slope 4 deep is entered from 2.5 behind its centre.
        Vector3 start = way.Position() - way.Forward() * (isLadder ? 0.7f : way.WorldScale().z / 2 + 0.5f);
        start.y = bottom + 0.05f;
        Put(start, way.EulerAngles().y);
        Press({.move = {0, 1}});
        // Standing is required too, so hanging at the upper end of a ladder isn't enough.
        EXPECT_TRUE(stage.frames.RunUntil([&] { return Stands() && Feet().y > top - 0.05f; }, 6))
            << At(start) << " ends at " << At(Feet());
    }
}

TEST_P(EveryMap, PortalsLeadIntoTheOtherHalf) {
    for (const auto& portal : Scenes::FindAll<PlayerPortal>()) {
        const SceneObject& entry = portal->Object();
        SCOPED_TRACE(At(entry.Position()));
        // One step in front of the portal and turned round to face it, so walking forward leads
        // in.
        Put(entry.Position() + entry.Forward(), entry.EulerAngles().y + 180);
        Press({.move = {0, 1}});
        // A distance that walking wouldn't cover in this time, so it shows that the portal has
        // moved the player.
        ASSERT_TRUE(stage.frames.RunUntil([&] { return Distance(Feet(), entry.Position()) > 10; }, 1));
        Press({});
        Run(1);
        EXPECT_TRUE(Stands());
        // Points on opposite sides of the middle have a negative product: (10, 0, 0) and (-8, 0,
        // 3) give -80.
        EXPECT_LT(glm::dot(Feet(), entry.Position()), 0);
    }
}

/// Two faces in one plane flicker, unless they look the same or something covers them.
TEST_P(EveryMap, NoTwoBoxesShareAFace) {
    // Faces nearer than gap count as lying in one plane. An overlap narrower than smallestOverlap
    // in either direction is ignored.
    constexpr float gap = 0.003f, smallestOverlap = 0.1f;
    std::vector<const MeshRenderer*> boxes;
    for (const auto& renderer : Scenes::FindAll<MeshRenderer>()) {
        const bool isBox = renderer->mesh == Shapes::Box() || renderer->mesh == Shapes::Box()->rough;
        if (isBox && renderer->IsEnabled()) boxes.push_back(renderer.Get());
    }
    const auto isCovered = [&](const Vector3& point) {
        return std::ranges::any_of(boxes, [&](const MeshRenderer* box) {
            // Local coordinates are free of the box's scale, so its inside reaches from -0.5 to
            // 0.5 on each axis.
            const Vector3 within = glm::abs(box->Object().PointToLocal(point));
            return std::max({within.x, within.y, within.z}) < 0.5f;
        });
    };
    for (const MeshRenderer* one : boxes) {
        const SceneObject& a = one->Object();
        const Vector3 halfA = a.WorldScale() / 2.f;
        for (const MeshRenderer* other : boxes) {
            const SceneObject& b = other->Object();
            const Quaternion turn = glm::inverse(a.Rotation()) * b.Rotation();
            const bool isSame =
                one->SharedMaterial() == other->SharedMaterial() && !one->SharedMaterial()->tilesByMetre;
            // Comparing the addresses skips a box against itself and takes each pair once.
            if (one >= other || isSame || !IsAligned(turn)) continue;
            // From here on all is measured in the frame of a, with a at its origin. A quarter turn
            // about the vertical makes half sizes (1, 2, 3) of b into (3, 2, 1), and abs drops the
            // signs.
            const Vector3 offset = glm::inverse(a.Rotation()) * (b.Position() - a.Position());
            const Vector3 halfB = glm::abs(turn * (b.WorldScale() / 2.f));
            const Vector3 from = glm::max(-halfA, offset - halfB), to = glm::min(halfA, offset + halfB);
            for (int axis = 0; axis < 3; ++axis) {
                const int u = (axis + 1) % 3, v = (axis + 2) % 3;
                if (std::min(to[u] - from[u], to[v] - from[v]) < smallestOverlap) continue;
                for (float side : {-1.f, 1.f}) {
                    // Compares the faces that look the same way. With half sizes 1 for a and 0.5
                    // for b and an offset of 0.5, side 1 gives 0 and is shared, while side -1
                    // gives 1 and isn't.
                    if (std::abs(offset[axis] + side * (halfB[axis] - halfA[axis])) > gap) continue;
                    Vector3 before = (from + to) / 2.f;
                    // The middle of the common area, moved 0.01 out of the face. If a box contains
                    // that point, nobody sees the flicker.
                    before[axis] = side * (halfA[axis] + 0.01f);
                    const Vector3 place = a.Position() + a.Rotation() * before;
                    EXPECT_TRUE(isCovered(place)) << a.name << " and " << b.name << " at " << At(place);
                }
            }
        }
    }
}

// Needs only a stage, not the player, and checks that AddRange has left the pad with an index in
// its network object.
TEST(Range, LetsOthersHearItsPad) {
    Stage stage;
    stage.Load([] { Content::AddRange(); });
    EXPECT_GE(Scenes::FindFirst<JumpPad>()->_networkInteractableObject->_index, 0);
}

// The maps come from the voting config, so one added there is tested without a change here.
INSTANTIATE_TEST_SUITE_P(Maps, EveryMap, testing::ValuesIn(Content::Maps::VotingConfig()->maps));

}  // namespace engine::test
