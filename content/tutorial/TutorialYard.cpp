/*
 * Builds the level from simple blocks and records the places the tutorial needs in
 * TutorialMapMarkers. Build adds the markers first, since the track and the pit append their lanes
 * and places to them. Seen from the start, the path, the ring, the running track and the pit
 * follow one another along z. Their bounds are derived from the constants at the top, so a change
 * of the lane width or the runner count moves the pit as well. The garden and the houses around
 * use fixed positions and have to be checked by hand after such a change.
 */
#include "content/tutorial/TutorialYard.h"

#include "content/Meshes.h"
#include "content/maps/MapKit.h"
#include "content/places/Letters.h"
#include "content/sounds/Ambience.h"
#include "engine/render/meshes/Shapes.h"
#include "game/tutorial/level/TutorialMap.h"

using namespace engine;
using namespace Content;
using namespace Tutorial;

namespace {

// The player walks along z, from the start to the ring at the origin. All else lies beyond that.
constexpr Vector2 nearCorner{-12, -11}, farCorner{12, 15};
// Five lanes of 1.1 put the end of the track at 4 + 5.5 = 9.5, and the pit then starts at 10.1.
constexpr float trackStart = 4, laneWidth = 1.1f, trackEnd = trackStart + RunnerCount * laneWidth, trackReach = 7.5f;
constexpr float pitReach = 3.6f, pitStart = trackEnd + 0.6f;

void BuildGround(SceneObject& yard) {
    AddFloor(yard, Colors().paving, nearCorner, farCorner);
    AddBorders(yard, nearCorner, farCorner);
    AddMarking(yard, Colors().path, {-1.6f, nearCorner.y}, {1.6f, 0});
    // The teal disc is wider by 0.4 and lower by 0.01 than the navy one, so it shows as a rim 0.2
    // wide and the two tops never share a height.
    AddDecor(yard, Colors().teal, {.size = {5.6f, 0.02f, 5.6f}, .form = Form::Column});
    AddDecor(yard, Colors().navy, {.size = {5.2f, 0.03f, 5.2f}, .form = Form::Column});
    // Two bars turned 45 degrees in opposite directions form one arrowhead. Three of these along
    // the path lead towards the ring.
    for (float z : {-5.3f, -4.4f, -3.5f}) {
        for (float side : {-1.f, 1.f}) {
            AddDecor(yard, Colors().orange, {{side * 0.24f, 0.01f, z}, {0.2f, 0.02f, 0.88f}, side * -45});
        }
    }
    // Its base is at -2.1 and it is 2 high, so its top lies 0.1 below the floor and cannot flicker
    // through it.
    AddDecor(yard, Colors().grass, {{0, -2.1f, 0}, {400, 2, 400}});
}

/// One side of the yard, seen from within along z.
void BuildWall(SceneObject& side, float width, float distance) {
    // The inner face lies exactly at the given distance. The extra 1.2 of width is one wall
    // thickness of 0.6 at either end, which closes the corners.
    Add(side, Colors().wall, {{0, 0, distance + 0.3f}, {width + 1.2f, 2.6f, 0.6f}});
    AddDecor(side, Colors().teal, {{0, 2.6f, distance + 0.3f}, {width + 1.4f, 0.2f, 0.8f}});
    // Set 0.05 further in than the wall, so that the plinth stands out from it.
    AddDecor(side, Colors().stone, {{0, 0, distance + 0.25f}, {width, 0.5f, 0.6f}});
    for (int i = 0; i <= 6; ++i) {
        // Seven posts for six gaps: i = 0 stands at -width / 2 and i = 6 at width / 2.
        const Vector3 foot{width * (float(i) / 6 - 0.5f), 0, distance + 0.3f};
        AddDecor(side, Colors().white, {foot, {0.7f, 3.1f, 0.9f}});
        AddDecor(side, Colors().orange, {foot + Up * 3.1f, {0.85f, 0.16f, 1.05f}});
    }
}

void BuildWalls(SceneObject& yard) {
    const Vector2 size = farCorner - nearCorner;
    const Vector3 middle{0, 0, (nearCorner.y + farCorner.y) / 2};
    // Each pass builds two neighbouring walls. The yard is 24 by 26 with its middle at z = 2, so
    // the walls facing along z are 24 wide at a distance of 13, and those turned by 90 degrees are
    // 26 wide at 12.
    for (float yaw : {0.f, 180.f}) {
        BuildWall(AddGroup(yard, "Wall", middle, yaw), size.x, size.y / 2);
        BuildWall(AddGroup(yard, "Wall", middle, yaw + 90), size.y, size.x / 2);
    }
}

void BuildTrack(SceneObject& yard, TutorialMapMarkers& map) {
    AddMarking(yard, Tiled("Track", 0x4F8FD0, 0.5f), {-trackReach - 1, trackStart}, {trackReach + 1, trackEnd});
    // Draws one line more than there are lanes and leaves after the last line, before a lane is
    // added. The nearest lane reaches 7.5 - 0.8 * 4 = 4.3 to each side, the farthest the full 7.5.
    for (int lane = 0; lane <= RunnerCount; ++lane) {
        const float z = trackStart + laneWidth * float(lane);
        AddMarking(yard, Colors().white, {-trackReach - 1, z - 0.04f}, {trackReach + 1, z + 0.04f}, 0.005f);
        if (lane == RunnerCount) break;
        // The nearer a lane, the shorter, so that all runners stay in view.
        const float reach = trackReach - 0.8f * float(RunnerCount - 1 - lane);
        // The ends lie in the middle of the lane, and the lanes are listed from the nearest to the
        // farthest.
        map.RunnerLanes.push_back({AddGroup(yard, "Lane End", {-reach, 0, z + laneWidth / 2}),
                                   AddGroup(yard, "Lane End", {reach, 0, z + laneWidth / 2})});
    }
}

/// Its three walls keep a grenade near the group.
void BuildPit(SceneObject& yard, TutorialMapMarkers& map) {
    // The back is at 14.4, which leaves exactly the backstop's thickness of 0.6 before the yard's
    // own wall at 15. The depth comes to 4.3.
    constexpr float back = farCorner.y - 0.6f, depth = back - pitStart, height = 6.2f;
    AddMarking(yard, Colors().sand, {-pitReach, pitStart}, {pitReach, back});
    Add(yard, Tiled("Backstop", 0x5A6A94, 0.5f), {{0, 0, back + 0.3f}, {pitReach * 2 + 1.2f, height, 0.6f}});
    AddDecor(yard, Colors().orange, {{0, height, back + 0.3f}, {pitReach * 2 + 1.5f, 0.25f, 0.9f}});
    AddLetters(yard, "HALVEX", Colors().lamp, {0, height - 1.25f, back - 0.05f}, 0.9f);
    for (float side : {-1.f, 1.f}) {
        // Moved out by half its thickness, so that its inner face is at pitReach.
        const Vector3 foot{side * (pitReach + 0.3f), 0, pitStart + depth / 2};
        Add(yard, Colors().navy, {foot, {0.6f, 1.3f, depth}});
        AddDecor(yard, Colors().orange, {foot + Up * 1.3f, {0.7f, 0.12f, depth + 0.1f}});
    }

    // A shallow triangle with the middle dummy 0.8 nearer to the player. The list has to grow
    // together with GroupSize, or the added dummies get no place of their own.
    const Vector3 places[GroupSize] = {{-1.3f, 0, 12}, {0, 0, 11.2f}, {1.3f, 0, 12}};
    for (const Vector3& foot : places) map.GrenadeEnemies.push_back(AddGroup(yard, "Group Place", foot));
    // Lies at z = 13, one unit behind the rear dummies.
    map.GrenadeLimit = AddGroup(yard, "Group Limit", {0, 0, back - 1.4f});
}

void BuildGarden(SceneObject& yard) {
    // Everything in this loop is mirrored about the path, while the colours of tree and planter
    // swap sides.
    for (float side : {-1.f, 1.f}) {
        AddMarking(yard, Colors().grass, {side * 7.5f - 3.5f, -10}, {side * 7.5f + 3.5f, -2.5f});
        AddTree(yard, {side * 9, 0, -4.8f}, 1.3f, side < 0 ? Colors().blossom : Colors().leaves);
        AddFlowers(yard, {side * 5.6f, 0, -3.6f}, {2.4f, 0.4f, 1.2f});
        AddBench(yard, {side * 3.3f, 0, -8}, side * -90, Colors().wood);
        AddPlanter(yard, {side * 10.2f, 0, 13.2f}, side < 0 ? Colors().leaves : Colors().blossom);
        for (float z : {-1.5f, 10.6f}) AddLantern(yard, {side * 10.6f, 0, z});
        AddGarland(yard, {side * 4.2f, 5, 14.4f}, {side * 12.2f, 3.2f, 10.7f});
    }
    AddCrate(yard, {-6, 0, 13.6f}, 1.5f, 10);
    AddCrate(yard, {-7.4f, 0, 13.2f}, 1, -14);
    AddBarrel(yard, {5.4f, 0, 13.8f}, Colors().teal);
    AddBarrel(yard, {6.4f, 0, 13.4f}, Colors().yellow);
    AddTable(yard, {-9.2f, 0, 1.4f}, Colors().pink);
}

void BuildSurroundings(SceneObject& yard) {
    const Block houses[] = {{{-15, 0, 25}, {10, 10, 8}},    {{-2, 0, 31}, {11, 14, 8}},
                            {{13, 0, 26}, {11, 8.5f, 8}},   {{-23, 0, 6}, {13, 8, 8}, -90},
                            {{23, 0, -1}, {12, 11, 8}, 90}, {{0, 0, -21}, {15, 9, 8}, 180}};
    const MaterialRef paints[] = {Colors().wall, Colors().white, Colors().yellow};
    // The index already grows in the line that picks the paint, so the roof's edge goes by the
    // next number. The first house gets wall paint with teal, the fourth gets wall paint again but
    // with orange.
    for (size_t i = 0; const Block& house : houses) {
        AddDecor(yard, paints[i++ % std::size(paints)], house);
        AddDecor(yard, i % 2 ? Colors().teal : Colors().orange,
                 {house.base + Up * house.size.y, {house.size.x + 0.6f, 0.5f, house.size.z + 0.6f}, house.yaw});
        AddWindows(yard, Colors().navy, house, {1.1f, 1.5f});
    }
    const Vector3 trees[] = {{-7.5f, 0, 19}, {6.5f, 0, 20}, {-16, 0, 16}, {16.5f, 0, 17}, {16, 0, 9},
                             {-16, 0, -5},   {-12, 0, -15}, {12, 0, -15}, {16, 0, -10}};
    for (int i = 0; const Vector3& foot : trees) {
        // Sizes repeat as 1.7, 1.95 and 2.2, and the trees with index 1 and 5 are in blossom.
        AddTree(yard, foot, 1.7f + 0.25f * float(i % 3), i % 4 == 1 ? Colors().blossom : Colors().leaves);
        ++i;
    }
    Ambience::Add(yard, Ambience::Wind(1800, 0.6f), 0.1f,
                  {{Ambience::Birds(), {3, 9}, {{-16, 6, 16}, {16, 6, 9}, {-12, 6, -15}}, 0.1f}});
}

/// Flat on the ground, and unlit.
MeshRenderer& AddBand(SceneObject& parent, const char* name, float width, const Color& color) {
    constexpr int segments = 40;
    MeshBuilder mesh(name);
    // Makes the straight pieces just long enough to meet at the outer edge; towards the inside
    // they overlap. For the rim the outer radius is 1.33, so each of the 40 pieces is about 0.21
    // long.
    const float length = 2 * (RingRadius + width / 2) * std::tan(glm::pi<float>() / segments);
    for (int i = 0; i < segments; ++i) {
        const Quaternion turn = Euler(0, 360.f * float(i) / segments, 0);
        mesh.Add(*Shapes::Plane(), turn * Forward * RingRadius, {length, 1, width}, Color::White, turn);
    }
    MeshRenderer& renderer = AddRenderer(AddGroup(parent, name), mesh.Build(), {Material::MakeUnlit(color)});
    renderer.castsShadow = false;
    return renderer;
}

TutorialRing& AddRing(SceneObject& yard) {
    constexpr Color gold = Color::Rgb(0xFFC23B);
    // Raised by 0.05 to lie above the discs on the ground, the higher of which ends at 0.03.
    SceneObject& object = AddGroup(yard, "Ring", Up * 0.05f);
    AddBand(object, "Rim", 0.26f, gold);
    // A column of light makes the ring visible from anywhere in the yard.
    const MaterialRef light = Material::MakeUnlit(gold.WithAlpha(0.45f));
    AddDecor(object, light, {.size = {RingRadius * 2, 0.55f, RingRadius * 2}, .form = Form::Column});
    // Only the wave is handed to the component; rim and light stay as they are built.
    return object.Add<TutorialRing>(
        [&](TutorialRing& ring) { ring._wave = AddBand(object, "Wave", 0.1f, ring._waveColor); });
}

void Build(SceneObject& yard) {
    // Must exist before BuildTrack and BuildPit, which fill its lists.
    auto& map = yard.Add<TutorialMapMarkers>();
    map.Start = AddGroup(yard, "Start", {0, 0.05f, -7});
    map.Ring = AddRing(yard);
    // In view from the ring, far enough aside that the player has to turn, and on the side that no weapon covers.
    map.StandingEnemy = AddGroup(yard, "Standing Enemy", {-4.6f, 0, 5.6f});
    BuildGround(yard);
    BuildWalls(yard);
    BuildTrack(yard, map);
    BuildPit(yard, map);
    BuildGarden(yard);
    BuildSurroundings(yard);
}

}  // namespace

// The settings' content keeps the address of this object, so it has to be a lasting global and not
// a local.
const Template Tutorial::Yard("Yard", Build);
