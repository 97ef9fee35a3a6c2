/*
 * Builds the whole shooting range in code and returns a random place to begin. AddRange sets the
 * sky, creates one scene object and passes it through the builders for the ground, the lanes, the
 * dummies and the tower, which all add to it. The corner and lane constants are shared by these
 * builders, so changing one moves floors, walls, signs and targets together. Interactables are
 * numbered once the tower stands; furniture and ambience follow.
 */
#include "content/maps/Range.h"

#include "content/maps/MapKit.h"
#include "content/places/Dummies.h"
#include "content/places/Letters.h"
#include "content/places/Usables.h"
#include "content/sounds/Ambience.h"
#include "engine/math/Random.h"
#include "game/world/training/Mannequin.h"
#include "game/world/training/MannequinPatrol.h"
#include "game/world/training/MannequinWeapon.h"

using namespace engine;
using namespace Content;

namespace {

// The firing line is at z = 0: a thing's z is its distance.
constexpr Vector2 nearCorner{-19, -12}, farCorner{21, 54};
// Four lanes of 3.25 take up x from -17 to -4. The grass from there to x = 21 belongs to the
// dummies.
constexpr float lanesLeft = -17, laneWidth = 3.25f;
constexpr int lanes = 4;
constexpr float lanesRight = lanesLeft + lanes * laneWidth;

void LayGround(SceneObject& place) {
    AddFloor(place, Colors().paving, nearCorner, {farCorner.x, 0});
    AddFloor(place, Colors().sand, {nearCorner.x, 0}, {lanesRight, farCorner.y});
    AddFloor(place, Colors().grass, {lanesRight, 0}, farCorner);
    AddMarking(place, Colors().orange, {nearCorner.x, -0.3f}, {farCorner.x, 0});
    AddBorders(place, nearCorner, farCorner);

    const Vector2 middle = (nearCorner + farCorner) / 2.f, size = farCorner - nearCorner;
    // The walls are 0.6 thick and centred 0.3 outside the corners, so their inner faces lie
    // exactly on the edge of the floor. The two across are 1.2 longer, which closes the corners.
    // The far one is twice as high, as a backstop for shots down the range.
    const Block walls[] = {{{nearCorner.x - 0.3f, 0, middle.y}, {0.6f, 3, size.y}},
                           {{farCorner.x + 0.3f, 0, middle.y}, {0.6f, 3, size.y}},
                           {{middle.x, 0, nearCorner.y - 0.3f}, {size.x + 1.2f, 3, 0.6f}},
                           {{middle.x, 0, farCorner.y + 0.3f}, {size.x + 1.2f, 6, 0.6f}}};
    const MaterialRef backstop = Tiled("Backstop", 0x7488A8, 0.33f);  // dark enough for damage numbers
    for (const Block& wall : walls) {
        Add(place, backstop, wall);
        AddDecor(place, Colors().teal, {wall.base + Up * wall.size.y, {wall.size.x + 0.2f, 0.25f, wall.size.z + 0.2f}});
    }
    AddLetters(place, "HALVEX", Colors().pink, {11, 6.3f, farCorner.y + 0.3f}, 3);
    for (int i = 0; i < 12; ++i) {
        // Odd trees stand on the left at x = -23, even ones on the right at x = 25, both outside
        // the walls.
        const Vector3 foot{i % 2 ? nearCorner.x - 4 : farCorner.x + 4, 0, 6.f * float(i) - 10};
        // Not solid: a trunk would be in the way back in for whoever comes out of a portal on its side.
        AddTree(place, foot, 1.9f + 0.3f * float(i % 3), i % 5 == 2 ? Colors().blossom : Colors().leaves, false);
    }
    // The top of this lawn is at -2.1 + 2 = -0.1, just below the level of the range, so the two
    // surfaces don't flicker through each other.
    AddDecor(place, Colors().grass, {{0, -2.1f, 20}, {400, 2, 400}});
}

void BuildLanes(SceneObject& place) {
    constexpr float middle = (lanesLeft + lanesRight) / 2, width = lanesRight - lanesLeft;
    Add(place, Colors().navy, {{middle, 0, -0.7f}, {width, 0.92f, 0.5f}});
    Add(place, Colors().wood, {{middle, 0.92f, -0.75f}, {width, 0.08f, 0.8f}});
    Add(place, Colors().orange, {{middle, 3.2f, -2.2f}, {width + 1, 0.25f, 4.6f}});
    for (int i = 0; i <= lanes; ++i) {
        const float x = lanesLeft + laneWidth * float(i);
        Add(place, Colors().white, {{x, 0, -0.9f}, {0.16f, 3.2f, 1.3f}});
        // There is one more post than there are lanes. The last one gets no line, since the sand
        // already ends there.
        if (i < lanes) AddMarking(place, Colors().white, {x - 0.06f, 0}, {x + 0.06f, farCorner.y});
    }
    // Each sign stands above the one before it. Each target stands higher than the one before it in its lane, and to
    // its side.
    for (int row = 0; int distance : {5, 10, 20, 30, 50}) {
        // Signs grow with distance to stay readable: 0.65 at 5, 2 at 50.
        const float z = float(distance), size = 0.5f + z * 0.03f;
        AddMarking(place, Colors().orange, {lanesLeft, z - 0.15f}, {lanesRight + 2, z + 0.15f}, 0.005f);
        SceneObject& sign = AddGroup(place, "Distance", {lanesRight + 0.2f + size, z * 0.17f - 0.6f, z});
        // The post touches the back of the sign, whose half thickness is 0.08: 0.14 - 0.06 = 0.08.
        Add(place, Colors().metal, {{lanesRight + 0.2f + size, 0, z + 0.14f}, {0.12f, z * 0.17f, 0.12f}});
        Add(sign, Colors().navy, {.size = {size * 2, size * 1.4f, 0.16f}});
        AddLetters(sign, std::to_string(distance), Colors().white, {0, size * 0.2f, -0.1f}, size);
        for (int lane = row % 2; lane < lanes; lane += 2) {
            // Even rows use lanes 0 and 2, odd rows lanes 1 and 3. Rows that share lanes are
            // shifted by 0.9 each, so in lane 0 the targets at 5, 20 and 50 stand at x = -16.275,
            // -15.375 and -14.475.
            const float x = lanesLeft + laneWidth * (float(lane) + 0.5f) + (float(row / 2) - 1) * 0.9f;
            AddTarget(place, {x, 0, z}, 180, 1.2f + 0.3f * float(row));
        }
        ++row;
    }
}

void BuildDummies(SceneObject& place) {
    // The first one takes any amount of damage.
    for (const Vector3& foot : {Vector3(1, 0, 2), Vector3(5, 0, 5), Vector3(9.5f, 0, 3)}) {
        AddDecor(place, Colors().white, {.base = foot, .size = {1.6f, 0.03f, 1.6f}, .form = Form::Column});
        Mannequin& dummy = AddDummy(place, foot, 180);
        // Picked by its x, so moving the first dummy means changing this number too.
        dummy.VitalSigns().SetImmortal(foot.x == 1);
        AddDamageMeter(dummy, 3.1f);
    }
    // Close together, for blasts and fire.
    for (const Vector3& foot : {Vector3(14, 0, 11), Vector3(15.8f, 0, 11.6f), Vector3(14.8f, 0, 13)}) {
        AddDummy(place, foot, 200);
    }
    AddCrate(place, {14.4f, 0, 9.2f}, 1.1f, 8);
    AddCrate(place, {15.6f, 0, 9.5f}, 1.1f, -10);

    struct Route {
        float left, right, z, speed;
        WeaponKey weapon;
    };
    // Behind the firing line, where the shooters stand. All three patrols share it.
    SceneObject& watched = AddGroup(place, "Look Point", {1, 0.8f, -4});
    for (const Route& route : {Route{0, 10, 13, 2.2f, WeaponKey::P226}, Route{2, 17, 23, 3.3f, WeaponKey::SCAR},
                               Route{2, 18, 35, 4.5f, WeaponKey::Remington870}}) {
        AddMarking(place, Colors().path, {route.left - 1, route.z - 0.8f}, {route.right + 1, route.z + 0.8f});
        MannequinPatrol& patrol = AddPatrollingDummy(place, {route.left, 0, route.z}, {route.right, 0, route.z});
        patrol._speed = route.speed;
        patrol._lookPoint = watched;
        patrol._endPauseRange = {0.2f, 1.2f};
        patrol.Object().Get<MannequinWeapon>()->_startingWeapon = route.weapon;
    }
    // Hides part of the second route, which passes behind it at z = 23. The two crates below do
    // the same for the third at z = 35.
    AddWall(place, Colors().wall, {{9.5f, 0, 20.5f}, {7, 3, 0.4f}}, {WindowAt(-1.7f), WindowAt(1.7f)});
    Add(place, Colors().teal, {{9.5f, 3, 20.5f}, {7.2f, 0.2f, 0.6f}});
    AddCrate(place, {5, 0, 32}, 1.9f, 10);
    AddCrate(place, {14, 0, 32.4f}, 1.2f, 30);
}

/// To shoot from above, and to try the ways up.
void BuildTower(SceneObject& place) {
    constexpr float roof = 3.6f;
    SceneObject& tower = AddBuilding(place, {.base = {17, 0, -7},
                                             .size = {7, roof, 8},
                                             .walls = Colors().wall,
                                             .trim = Colors().teal,
                                             .roof = Colors().planks,
                                             .north = {WindowAt(0, 4)},
                                             .west = {{2, 1.8f}}});
    AddRailing(tower, Colors().white, {-3.4f, roof, 3.9f}, {3.4f, roof, 3.9f});
    AddLadder(tower, Colors().metal, {-3.62f, 0, -2.6f}, roof, 90);
    // Lands 1.5 inside the roof's western edge, which is at x = 17 - 3.5 = 13.5.
    AddJumpPad(place, {9, 0, -7.5f}, {15, roof, -7}, 1.5f);
}

}  // namespace

SceneObject& Content::AddRange() {
    AddSky({.sunAngles = {50, 25}});
    SceneObject& place = SceneObject::Create("Range");
    LayGround(place);
    BuildLanes(place);
    BuildDummies(place);
    BuildTower(place);
    // Has to come after the tower, whose jump pad gets its index here. Objects added later are not
    // counted.
    NumberInteractables(place);
    AddWeaponsBasket(place, {-1.8f, 0, -1.6f}, 160);
    AddBench(place, {-8, 0, -11}, 0, Colors().wood);
    AddPlanter(place, {-14, 0, -9.5f}, Colors().blossom);
    AddTable(place, {-3, 0, -9.6f}, Colors().yellow);
    Ambience::Add(place, Ambience::Wind(1800, 0.6f), 0.13f,
                  {{Ambience::Birds(), {4, 12}, {{-23, 6, -4}, {25, 6, 2}, {-23, 6, 20}, {25, 6, 26}}, 0.1f}});
    // Elsewhere for each player, since all of them would arrive inside each other.
    Random& random = Random::Shared();
    return AddGroup(place, "Spawn", {random.Range(-1.f, 6.f), 0.05f, random.Range(-9.f, -4.f)});
}
