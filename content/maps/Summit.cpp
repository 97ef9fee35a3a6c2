// A temple on snowy peaks above the clouds: a pagoda in the middle, a gate court at either end, a higher garden with a
// hot spring on either side. Bridges make a ring of them, pads and portals cut across, and a fall is deadly.
#include "content/Meshes.h"
#include "content/effects/Particles.h"
#include "content/maps/MapKit.h"
#include "content/sounds/Ambience.h"
#include "content/sounds/OneShot.h"
#include "engine/audio/Waves.h"
#include "engine/math/Random.h"

using namespace engine;
using namespace engine::waves;
using namespace Content;

namespace {

// Heights of the garden floors and of the pagoda's flat roof; the courts are at 0. Stairs,
// bridges, pads and spawn points are all computed from these two.
constexpr float garden = 2.4f, terrace = 3.8f;
/// The abyss is behind it, and auto-jump climbs anything lower.
constexpr float outerWall = 1.05f;
/// Too low for a crouched body.
constexpr Opening loophole{0, 1.6f, 1.4f, 2.1f};

struct SummitColors {
    MaterialRef snow = Paint("Snow", 0xE4ECF7), flags = Tiled("Flags", 0xAEB4C4, 0.7f), rock = Paint("Rock", 0x8990A6);
    MaterialRef red = Paint("Lacquer", 0xCF3B34), plaster = Paint("Plaster", 0xFFE9C8);
    MaterialRef slate = Laid("Slate", 0x3F5670, {0.5f, 0.3f}), paper = Glowing("Paper", 0xFFF1D0, 0x6B5530);
};

const SummitColors& OwnSummit() {
    // Made at first use and never deleted, so no material is released during static destruction at
    // exit.
    static const auto& palette = *new SummitColors;
    return palette;
}

/// Flat on top, and narrower the deeper it goes.
void AddPeak(SceneObject& place, const Vector2& from, const Vector2& to, float top) {
    AddFloor(place, OwnSummit().snow, from, to, top, 0.6f);
    const Vector2 middle = (from + to) / 2.f, size = to - from;
    for (int i = 0; i < 3; ++i) {
        // Layers shrink to 76 and 52 percent. Under a court 26 wide they measure 25.7, 19.5 and
        // 13.4. The first begins right below the floor, which is 0.6 thick.
        const Vector2 layer = (size - 0.3f) * (1 - 0.24f * float(i));
        AddDecor(place, OwnSummit().rock, {{middle.x, top - 3.6f - 3.f * i, middle.y}, {layer.x, 3, layer.y}, 5.f * i});
    }
}

/// Eaves that rise from all four sides.
void AddRoof(SceneObject& place, const Vector3& base, const Vector2& size, float height) {
    Add(place, OwnSummit().red, {base, {size.x - 0.3f, 0.2f, size.y - 0.3f}});
    for (int step = 0; step < 3; ++step) {
        // Both sides lose the same length, taken from the shorter one, so the steps are equally
        // deep all around. A roof of 10.6 by 6.6 goes on with 8.62 by 4.62 and 6.64 by 2.64. At
        // 0.3 per step the third tier still keeps 40 percent of the shorter side.
        const Vector2 tier = size - std::min(size.x, size.y) * 0.3f * float(step);
        Add(place, step == 2 ? OwnSummit().snow : OwnSummit().slate,
            {base + Up * (0.2f + height * float(step) / 3), {tier.x, height / 3, tier.y}});
    }
}

void AddStoneLantern(SceneObject& place, const Vector3& foot) {
    Add(place, OwnSummit().rock, {foot, {0.6f, 1.1f, 0.6f}});
    Add(place, Colors().lamp, {foot + Up * 1.1f, Vector3(0.42f)});
    // Starts 0.02 below the top of the lamp at 1.52, so no gap shows between them.
    Add(place, OwnSummit().snow, {.base = foot + Up * 1.5f, .size = {1.1f, 0.45f, 1.1f}, .form = Form::Cone});
}

void AddBoulder(SceneObject& place, const Vector3& foot, const Vector3& size, float yaw) {
    SceneObject& boulder = AddGroup(place, "Boulder", foot, yaw);
    // One main stone of full height and two lower ones, turned against it. All measures are shares
    // of the size, so a boulder 1.9 high gets stones of 1.9, 1.18 and 0.72.
    const Block stones[] = {{Zero, size * Vector3(0.85f, 1, 0.85f)},
                            {size * Vector3(0.25f, 0, 0.15f), size * Vector3(0.7f, 0.62f, 0.8f), 28},
                            {size * Vector3(-0.28f, 0, -0.2f), size * Vector3(0.65f, 0.38f, 0.7f), -20}};
    for (const Block& stone : stones) {
        Add(boulder, OwnSummit().rock, stone);
        const Vector3 cap{stone.size.x + 0.06f, 0.14f, stone.size.z + 0.06f};
        // The snow sinks 0.06 into its stone and rises 0.08 above it, so their top faces never
        // coincide.
        AddDecor(boulder, OwnSummit().snow, {stone.base + Up * (stone.size.y - 0.06f), cap, stone.yaw});
    }
}

void AddGardenWall(SceneObject& place, const Block& wall, const MaterialRef& cap, const Openings& openings = {}) {
    AddWall(place, OwnSummit().plaster, wall, openings);
    AddDecor(place, OwnSummit().rock, {wall.base, {wall.size.x + 0.06f, 0.45f, wall.size.z + 0.1f}, wall.yaw});
    for (float end : {-0.5f, 0.5f}) {
        // The offset turns with the wall, to keep the posts at its ends whatever the yaw. For a
        // wall 5 long they are 2.4 from its middle and stick out by 0.05.
        const Vector3 post = wall.base + Euler(0, wall.yaw, 0) * Right * (end * (wall.size.x - 0.2f));
        AddDecor(place, Colors().bark, {post, {0.3f, wall.size.y, wall.size.z + 0.14f}, wall.yaw});
    }
    // Thicker when turned, or the tiles of two caps would share their faces at a corner.
    const float more = wall.yaw == 0 ? 0 : 0.01f;
    const Vector3 size{wall.size.x + 0.2f, 0.2f + 2 * more, wall.size.z + 0.35f};
    // Lowered by as much as it is thickened below, so a turned cap overlaps an unturned one by
    // 0.01 both above and beneath.
    Add(place, cap, {wall.base + Up * (wall.size.y - more), size, wall.yaw});
}

/// A bullet or two tears it.
void AddScreen(SceneObject& place, const Vector3& foot, float width, float yaw) {
    // The bars are children of the paper, in its own coordinates, and so belong to the object that
    // breaks.
    SceneObject& screen = AddBreakable(place, OwnSummit().paper, {foot, {width, 2.6f, 0.06f}, yaw}, 20);
    // One sixth to either side of the middle divides the screen into thirds: bars at x = -0.4 and
    // 0.4 for a width of 2.4.
    for (float share : {-1 / 6.f, 1 / 6.f}) {
        AddDecor(screen, Colors().bark, {{width * share, 0, 0}, {0.05f, 2.6f, 0.1f}});
        AddDecor(screen, Colors().bark, {{0, 1.3f + 2.6f * share, 0}, {width, 0.05f, 0.1f}});
    }
}

void BuildCourt(const MapHalf& half) {
    SceneObject& place = half.place;
    AddPeak(place, {-13, -31}, {13, -17}, 0);
    AddMarking(place, OwnSummit().flags, {-1.6f, -23}, {1.6f, -17});
    // Spans the abyss from the court's edge at z = -17 to that of the middle peak at z = -11.
    AddDeck(place, Colors().planks, {-1.6f, -17}, {1.6f, -11}, 0);
    for (float side : {-1.f, 1.f}) {
        AddRailing(place, OwnSummit().red, {side * 1.55f, 0, -17}, {side * 1.55f, 0, -11});
        Add(place, half.color, {.base = {side * 2.1f, 0, -18}, .size = {0.5f, 4.6f, 0.5f}, .form = Form::Column});
        // Covers z from -31 to -23 only. The rest of the side stays open for the stairway's deck,
        // which joins at z = -22.5 to -19.
        AddGardenWall(place, {{side * 12.75f, 0, -27}, {8, outerWall, 0.4f}, 90}, OwnSummit().slate);
        AddPine(place, {side * 10.6f, 0, -29}, 1.2f);
    }
    Add(place, half.color, {{0, 3.6f, -18}, {5.4f, 0.3f, 0.3f}});
    Add(place, OwnSummit().slate, {{0, 4.6f, -18}, {6.6f, 0.35f, 0.8f}});
    AddGardenWall(place, {{0, 0, -30.75f}, {25.2f, outerWall, 0.4f}}, OwnSummit().slate);
    AddGardenWall(place, {{5.6f, 0, -17.3f}, {6, 2.6f, 0.4f}}, half.color, {loophole});
    // Ends at x = -8.3, which leaves a gap up to the gate for the jump pad to throw through.
    AddGardenWall(place, {{-10.6f, 0, -17.3f}, {4.6f, 2.6f, 0.4f}}, half.color);

    SceneObject& shrine = AddBuilding(place, {.base = {0, 0, -25.5f},
                                              .size = {9, 3.2f, 5},
                                              .walls = OwnSummit().plaster,
                                              .trim = half.color,
                                              .roof = Colors().planks,
                                              .north = {{0, 2.4f}},
                                              .west = {{0, 1.8f}},
                                              .east = {{0, 1.8f}}});
    // Overhangs the walls of 9 by 5 by 0.8 on every side. The snowfall leaves out exactly this
    // depth, so change both together.
    AddRoof(shrine, Up * 3.2f, {10.6f, 6.6f}, 1.5f);
    AddMarking(shrine, Colors().planks, {-4.1f, -2.1f}, {4.1f, 2.1f});
    // As wide as the north doorway, which it closes until it is torn. The doors to the west and
    // east stay open.
    AddScreen(shrine, {0, 0, 2.3f}, 2.4f, 0);
    AddStoneLantern(shrine, {0, 0, -1.5f});
    AddBoulder(place, {8.4f, 0, -23.6f}, {2.2f, 1.9f, 1.6f}, 25);
    AddGardenWall(place, {{-8.8f, 0, -24}, {4.4f, 2.6f, 0.4f}}, half.color);
    AddStoneLantern(place, {3.2f, 0, -20.5f});
    // Lands on the terrace 1.7 behind its edge at z = -6.5, to the left of the parapet that
    // BuildPagodaSide puts there.
    AddJumpPad(place, {-5.2f, 0, -18.4f}, {-4.4f, terrace, -4.8f}, 2);
    // Whoever came from the side would walk against the toss, and fall short.
    for (float x : {-6.3f, -4.1f}) AddRailing(place, OwnSummit().red, {x, 0, -19.2f}, {x, 0, -17.1f});

    // Positions are relative to the half, so the second half gets them turned about the middle.
    // This one goes to the first team in one half and to the second team in the other.
    half.AddDuelStart({6, 0, -27}, -8);
    half.AddSpawn({-2.6f, 0, -26.6f}, 70);
    half.AddSpawn({7, 0, -28.6f}, 30);
    half.AddSpawn({-7.6f, 0, -28.4f}, -30);
}

/// From a corner of the court up to the end of a garden.
void BuildStairway(SceneObject& place, float side) {
    AddDeck(place, Colors().planks, {side * 13, -22.5f}, {side * 21, -19}, 0);
    AddDeck(place, Colors().planks, {side * 17.6f, -19}, {side * 21, -11}, 0);
    // Climbs from z = -17 to the garden's edge at z = -11. The garden's end wall starts only at x
    // = 21.25, beside the stairs, which end at x = 20.9.
    AddStairs(place, OwnSummit().flags, {{side * 19.3f, 0, -14}, {3.2f, garden, 6}});
    const Vector3 outer[] = {{13, 0, -22.45f}, {20.95f, 0, -22.45f}, {20.95f, 0, -15.5f}};
    const Vector3 inner[] = {{13, 0, -19.05f}, {17.65f, 0, -19.05f}, {17.65f, 0, -15.5f}};
    // Flips x for the left stairway, so that the points need to be written only once.
    const Vector3 mirror{side, 1, 1};
    for (const auto& way : {outer, inner}) {
        // Three points make two railings, which run on for 1.5 along the stairs.
        for (int i : {0, 1}) AddRailing(place, OwnSummit().red, way[i] * mirror, way[i + 1] * mirror);
    }
}

void BuildGarden(const MapHalf& half) {
    // The group is raised to the garden's height, so 0 is the ground for everything inside it.
    // Whatever is added to half.place below has to name the height itself.
    SceneObject& place = AddGroup(half.place, "Garden", {22.5f, garden, 0});
    AddPeak(place, {-5.5f, -11}, {5.5f, 11}, 0);
    AddGardenWall(place, {{5.25f, 0, 0}, {22, outerWall, 0.4f}, 90}, OwnSummit().slate);
    // Covers z from -7.3 to -1.9, which ends short of the bridge that arrives between -1.3 and
    // 1.3.
    AddGardenWall(place, {{-5.25f, 0, -4.6f}, {5.4f, 2.6f, 0.4f}, 90}, half.color, {loophole});
    AddGardenWall(place, {{-1.6f, 0, 5.4f}, {5, 2.6f, 0.4f}}, half.color);
    for (float end : {-1.f, 1.f}) {
        AddGardenWall(place, {{1.9f, 0, end * 10.75f}, {6.3f, outerWall, 0.4f}}, OwnSummit().slate);
    }
    // The only portal of a half. BuildMap therefore finds two on the whole map and joins this
    // garden with the opposite one.
    AddPortal(place, {4.4f, 0, 0.6f}, -90, Color::Rgb(0xC77DFF));
    AddRoof(place, {4.3f, 2.9f, 0.6f}, {2.2f, 4.2f}, 0.7f);
    // Stands between the end of the bridge and the portal, and blocks the straight line from one
    // to the other.
    AddBoulder(place, {-1.2f, 0, 0.8f}, {1.6f, 2.1f, 2.6f}, 12);
    AddPine(place, {3.6f, 0, 8.8f}, 1.3f);
    AddPine(place, {3.8f, 0, -9.2f}, 1);
    AddStoneLantern(place, {-4.6f, 0, 2.6f});

    SceneObject& spring = AddGroup(place, "Spring", {0.4f, 0, -5});
    AddWater(spring, Zero, {4.4f, 0.2f, 4.4f});
    for (float yaw : {0.f, 90.f, 180.f, 270.f}) {
        // Each stone is shifted by 0.25 along its side, so it ends where the next one begins: the
        // first covers x from -2.15 to 2.65, and the second fills the rest of that corner without
        // overlap. The water reaches 0.05 under the rim.
        Add(spring, OwnSummit().rock, {Euler(0, yaw, 0) * Vector3(0.25f, 0, 2.4f), {4.8f, 0.26f, 0.5f}, yaw});
    }
    Effects::AddPlume(spring, Up * 0.3f, 3,
                      {.colors = Effects::Fading(0xFFFFFF, 0xFFFFFF, 0.35f),
                       .lifetime = {2, 3},
                       .size = {0.7f, 1.2f},
                       .speed = {0.3f, 0.6f},
                       .radius = 1.6f,
                       .cone = 25});

    // To the pagoda's terrace: a bridge without railings, and steps.
    AddDeck(half.place, Colors().planks, {6.5f, -1.3f}, {17, 1.3f}, garden);
    // Rises the remaining 1.4 from the bridge to the terrace, over x from 9.5 down to the pagoda's
    // wall at 6.5.
    AddStairs(half.place, OwnSummit().flags, {{8, garden, 0}, {2.6f, terrace - garden, 3}, -90});
    // Set at x = 10.6 because the middle peak, on which the posts stand, ends at 11.
    for (float z : {-1.1f, 1.1f}) Add(half.place, OwnSummit().red, {{10.6f, 0, z}, {0.3f, garden - 0.25f, 0.3f}});
    half.AddSpawn({22, garden, 7.6f}, -70);
    half.AddSpawn({26.2f, garden, -6}, -20);
}

void BuildPagodaSide(const MapHalf& half) {
    SceneObject& place = half.place;
    AddMarking(place, OwnSummit().flags, {-1.6f, -11}, {1.6f, -6.1f});
    AddLadder(place, OwnSummit().red, {4.4f, 0, -6.62f}, terrace, 0);
    Add(place, OwnSummit().red, {{0, terrace, -6.35f}, {4.6f, 1, 0.25f}});
    // Starts at z = 1.7, and the railing below stops at z = -1.5. The gap between them is where
    // the steps from the bridge arrive.
    Add(place, OwnSummit().red, {{6.35f, terrace, 4}, {0.25f, 1, 4.6f}});
    AddRailing(place, OwnSummit().red, {6.4f, terrace, -6.4f}, {6.4f, terrace, -1.5f});
    // Closes one of the two doorways on this side. It has to match the opening at -3 in
    // BuildSummitMiddle.
    AddScreen(place, {-3, 0, -6.3f}, 2.4f, 0);
    AddStoneLantern(place, {2.4f, 0, -10});
    AddPine(place, {9.2f, 0, -9.2f}, 1.1f);
    AddBoulder(place, {-8.8f, 0, -4.6f}, {1.3f, 1.3f, 1.3f}, 35);
    // Begins at the edge of the bridge to the court. To the left of that bridge the rim stays
    // open.
    AddRailing(place, OwnSummit().red, {1.6f, 0, -10.9f}, {10.9f, 0, -10.9f});
    AddRailing(place, OwnSummit().red, {10.9f, 0, -10.9f}, {10.9f, 0, -2});
    // Lands 1.6 inside the garden, whose edge is at x = 17. The railings beside it keep people
    // from stepping on sideways, as in the court.
    AddJumpPad(place, {9.6f, 0, 8.2f}, {18.6f, garden, 8.2f}, 1.6f);
    for (float z : {6.9f, 9.5f}) AddRailing(place, OwnSummit().red, {8.7f, 0, z}, {10.9f, 0, z});
    half.AddSpawn({4.4f, 0, -4.4f}, -90);
}

void BuildSummitHalf(const MapHalf& half) {
    BuildCourt(half);
    // Side 1 leads to this half's garden, side -1 to the garden that the other half builds. Only
    // both halves together close the ring.
    for (float side : {-1.f, 1.f}) BuildStairway(half.place, side);
    BuildGarden(half);
    BuildPagodaSide(half);
}

void BuildSummitMiddle(SceneObject& place) {
    AddPeak(place, {-11, -11}, {11, 11}, 0);
    // Not mirrored by MapHalf, so the openings must be kept symmetric by hand: north repeats south
    // with the signs turned, and east does so with west. Otherwise one team would have better ways
    // in.
    SceneObject& pagoda = AddBuilding(place, {.base = Zero,
                                              .size = {13, terrace, 13},
                                              .walls = OwnSummit().plaster,
                                              .trim = OwnSummit().red,
                                              .roof = Colors().planks,
                                              .south = {{-3, 2.4f}, {0.6f, 2.4f}},
                                              .north = {{-0.6f, 2.4f}, {3, 2.4f}},
                                              .west = {{-3, 2.4f}, WindowAt(2.6f)},
                                              .east = {WindowAt(-2.6f), {3, 2.4f}}});
    AddMarking(pagoda, Colors().planks, {-6.1f, -6.1f}, {6.1f, 6.1f});
    // The bell
    Add(pagoda, OwnSummit().rock, {.size = {3.6f, 0.5f, 3.6f}, .form = Form::Column});
    Add(pagoda, Colors().yellow, {.base = Up * 0.5f, .size = {2.4f, 1.7f, 2.4f}, .form = Form::Column});
    // The ball's centre is at 1 + 1.2 = 2.2, the top of the column, and both are 2.4 wide, so its
    // upper half forms a smooth dome.
    Add(pagoda, Colors().yellow, {.base = Up * 1.f, .size = Vector3(2.4f), .form = Form::Ball});
    for (float x : {-3.6f, 3.6f}) {
        for (float z : {-3.6f, 3.6f}) {
            AddDecor(pagoda, Colors().lamp, {.base = {x, 2.8f, z}, .size = {0.55f, 0.7f, 0.55f}, .form = Form::Ball});
        }
    }
    AddLamp(pagoda, Up * 1.6f, Color::Rgb(0xFFC888), 1.2f, 8);

    float y = terrace;
    for (float width : {4.6f, 3.6f, 2.6f}) {
        // The comparison is exact on purpose: y still holds the very value of terrace in the first
        // round. That storey is taller, since people walk around it.
        const float height = y == terrace ? 3.6f : 2.6f;
        Add(pagoda, OwnSummit().plaster, {Up * y, {width, height, width}});
        for (float yaw : {0.f, 90.f, 180.f, 270.f}) {
            AddDecor(pagoda, OwnSummit().red,
                     {Euler(0, yaw, 0) * Vector3(width / 2, y, width / 2), {0.35f, height, 0.35f}});
            AddWindows(pagoda, OwnSummit().red, {Up * (y + height - 2), {width, 1.8f, width}, yaw}, {0.7f, 1});
        }
        AddRoof(pagoda, Up * (y + height), Vector2(width + 2.4f), 0.75f);
        // A roof is 0.95 high in all, so the next storey starts 0.45 inside it and leaves no gap.
        // The storeys begin at 3.8, 7.9 and 11, and the spire at 14.1.
        y += height + 0.5f;
    }
    Add(pagoda, Colors().yellow, {.base = Up * y, .size = {0.6f, 3.4f, 0.6f}, .form = Form::Cone});
}

void AddSnowfall(SceneObject& place, const Vector2& middle, const Vector2& size) {
    const Effects::Spray flakes{.colors = {}, .lifetime = 8, .size = {0.08f, 0.15f}, .speed = {-1.9f, -1.2f}};
    // The amount follows the area, to make small patches as dense as large ones: 17.3 for 21.5 by
    // 62, but 0.37 for 13 by 2.2. Falling at 1.2 to 1.9 for a lifetime of 8, flakes cover 9.6 to
    // 15.2 from a height of about 11.
    ParticleSettings& snowfall =
        Effects::AddPlume(place, {middle.x, 11, middle.y}, size.x * size.y * 0.013f, flakes).settings;
    snowfall.shape = EmitterShape::Box;
    snowfall.box = {size, 4};
    snowfall.duration = 8;
}

/// Below the origin, and so deep that nobody sees its foot. Every other side is a ridge, and the snow ends in a jagged
/// line.
const MeshRef& Mountain() {
    // Built once and shared by all mountains, which differ only in scale, turn and place.
    static const auto& mesh = *new MeshRef([] {
        constexpr int sides = 14;
        constexpr struct {
            float depth, radius;
        } rings[] = {{0, 0}, {0.08f, 0.05f}, {0.2f, 0.12f}, {0.36f, 0.22f}, {0.65f, 0.42f}, {1.4f, 0.75f}, {8, 0.8f}};
        Vector3 corners[std::size(rings)][sides];
        // A fixed seed gives the same shape every time. Adding or reordering draws below changes
        // it.
        Random chance(5);
        for (int side = 0; side < sides; ++side) {
            const float breadth = side % 2 ? chance.Range(0.55f, 0.8f) : chance.Range(0.9f, 1.5f);
            for (size_t ring = 0; ring < std::size(rings); ++ring) {
                // Sides are 25.7 degrees apart and stray by at most 7.7, so neighbours keep at
                // least 10.3 degrees between them and never swap places.
                const float yaw = 360.f / sides * (float(side) + chance.Range(-0.3f, 0.3f));
                // Strays by a fifth at most, which is too little for a ring to sink below the
                // next: 0.08 reaches 0.096, while 0.2 stays at 0.16 or more. The tip has depth and
                // radius 0, so all its corners meet in one point.
                const float depth = rings[ring].depth * chance.Range(0.8f, 1.2f);
                corners[ring][side] = Euler(0, yaw, 0) * Forward * (rings[ring].radius * breadth) - Up * depth;
            }
        }
        Mesh mountain{.name = "Mountain"};
        const uint32_t snow = Color::Rgb(0xE4ECF7).Packed(), rock = Color::Rgb(0x1E2F5E).Packed();
        for (size_t ring = 1; ring < std::size(rings); ++ring) {
            const auto &upper = corners[ring - 1], &lower = corners[ring];
            for (int side = 0; side < sides; ++side) {
                const int next = (side + 1) % sides;
                // The first two bands are all snow. In the third, one triangle of each pair is
                // snow and the other rock, which draws the jagged line; from the fourth on all is
                // rock.
                mountain.AddFlat({upper[side], upper[next], lower[next]}, ring < 4 ? snow : rock);
                mountain.AddFlat({upper[side], lower[next], lower[side]}, ring < 3 ? snow : rock);
            }
        }
        mountain.MeasureSize();
        return std::make_shared<Mesh>(std::move(mountain));
    }());
    return mesh;
}

void BuildSummitSurroundings(SceneObject& place) {
    for (int i = 0; i < 11; ++i) {
        const float width = 45 + float(i * 7 % 4) * 8, distance = 105 + float(i % 3) * 22;
        // The origin of the mesh is its tip, so this height is that of the summit: 15 for a width
        // of 45, 39 for 69. The turn of 100 degrees per mountain hides that they share one shape.
        SceneObject& mountain =
            AddGroup(place, "Mountain", Euler(0, 33.f * i, 0) * Forward * distance + Up * (width - 30), 100.f * i);
        mountain.SetLocalScale(Vector3(width));
        AddRenderer(mountain, Mountain(), {Colors().backdrop}).castsShadow = false;
    }
    for (float side : {-1.f, 1.f}) {
        // Around the pagoda and the shrines, since flakes fall through roofs.
        AddSnowfall(place, {side * 17.25f, 0}, {21.5f, 62});
        // Covers z from 6.5, the pagoda's wall, to 22.2, where the shrine's roof begins. The next
        // patch goes on behind that roof, from 28.8 to the end of the court at 31.
        AddSnowfall(place, {0, side * 14.35f}, {13, 15.7f});
        AddSnowfall(place, {0, side * 29.9f}, {13, 2.2f});
    }

    Ambience::Clips chimes;
    for (float pitch : {1175.f, 1319.f, 1568.f}) {
        // Each chime is followed after 0.22 by a second one at one and a half times its pitch, a
        // fifth higher.
        const Wave notes = Mix({Chime(pitch, 0.3f), Later(Chime(pitch * 1.5f, 0.3f), 0.22f)});
        chimes.push_back(OneShot("Chimes", 2, Louder(notes, 0.4f)));
    }
    const auto bell = OneShot("Bell", 6, Louder(Mix({Chime(131, 1.1f), Chime(197, 0.7f)}), 0.5f));
    // The chimes sound at both gates and in both gardens, the bell high up in the pagoda.
    Ambience::Add(place, Ambience::Wind(1300, 0.6f), 0.24f,
                  {{chimes, {5, 12}, {{0, 4, -18}, {0, 4, 18}, {26, 6, 0}, {-26, 6, 0}}, 0.2f},
                   {{bell}, {40, 60}, {{0, 9, 0}}, 0.5f}});
}

}  // namespace

namespace Content::Maps {

// Without extern, a const object would be local to its source file, and the list in Maps.cpp could
// not link to it. The reach goes 5 beyond the outermost ground, at x = 28 and z = 31, so there is
// room to fall before the invisible borders.
extern const MapDefinition Summit{.name = "Summit",
                                  .sky = {.top = 0x2A6BCB,
                                          .horizon = 0xD5E6F7,
                                          .ground = 0x84A0CF,
                                          .ambient = 1.45f,
                                          .fog = {45, 300},
                                          .sun = 0xFFF3E0,
                                          .sunIntensity = 1.15f,
                                          .sunAngles = {42, -50}},
                                  .reach = {33, 36},
                                  .buildHalf = BuildSummitHalf,
                                  .buildMiddle = BuildSummitMiddle,
                                  .buildSurroundings = BuildSummitSurroundings};

}  // namespace Content::Maps
