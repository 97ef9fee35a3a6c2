// A walled steelworks at dusk. Molten metal runs from the furnace in the middle and parts the yard; catwalks lead from
// the furnace to the roofs of two halls, conveyors run along the walls, and portals join each hall to the far gallery.
#include "content/effects/Particles.h"
#include "content/maps/MapKit.h"
#include "content/sounds/Ambience.h"
#include "content/sounds/OneShot.h"
#include "engine/audio/Waves.h"
#include "engine/draw/Patterns.h"

#include <cmath>

using namespace engine;
using namespace engine::waves;
using namespace Content;

namespace {

constexpr Vector2 foundryReach{23, 26};
constexpr float upper = 3.8f;  ///< catwalks, roofs and galleries
// The moat is a square reaching 4.6 from the middle each way. The channels are 1.1 to either side
// of the x axis and run out to 17. Both have their bed at the trough's height, 0.25 below the
// yard.
constexpr float moat = 4.6f, channel = 1.1f, channelEnd = 17, trough = -0.25f;

/// Glows by itself, with brighter streaks.
MaterialRef Melt() {
    MaterialRef melt = Glowing("Melt", 0xFFB030, 0xE8400A);
    melt->shader = Shader::Find("Unlit");
    melt->SetMainTexture(Patterns::Clouds());
    melt->tilesByMetre = true;
    melt->SetVector(SurfaceProperty::BaseMapWindow, {0.16f, 0.16f, 0, 0});
    return melt;
}

struct FoundryColors {
    MaterialRef yard = Tiled("Yard", 0xA3A0A0, 0.4f), grate = Tiled("Grate", 0xB4BDCB, 1.6f);
    MaterialRef concrete = Laid("Concrete", 0xC6BFC4, {1.6f, 0.8f}), brick = Laid("Brick", 0xA98478, {0.8f, 0.33f});
    MaterialRef iron = Paint("Iron", 0x4A4A5E), rust = Paint("Rust", 0xB5653A), steel = Paint("Steel", 0xB8C6D6);
    MaterialRef melt = Melt();
};

// Made on the first call rather than while the program's statics are set up, since Melt looks up a
// shader. It isn't destroyed at exit, so references to it stay valid.
const FoundryColors& OwnFoundry() {
    static const auto& palette = *new FoundryColors;
    return palette;
}

/// Moves the streaks of all melt along x, which leads away from the furnace in both channels.
class MeltFlow : public Component {
public:
    void OnUpdate() override {
        Material& melt = *OwnFoundry().melt;
        Vector4 window = melt.GetVector(SurfaceProperty::BaseMapWindow);
        // The remainder keeps the shift below 1 in size, since a float would lose the small steps
        // as the time grows. It starts over after 1 / 0.03, about 33 seconds, by a whole tile,
        // which doesn't show on a texture that repeats.
        window.z = -float(std::fmod(Time::Now() * 0.03, 1));
        melt.SetVector(SurfaceProperty::BaseMapWindow, window);
    }
};

void AddPipe(SceneObject& place, const MaterialRef& material, const Vector3& from, const Vector3& to, float width,
             bool isSolid = true) {
    Add(place, material, {.size = {width, Distance(from, to), width}, .form = Form::Column, .isSolid = isSolid})
        .SetLocalPose((from + to) / 2.f, FromTo(Up, to - from));
}

void AddTank(SceneObject& place, const Vector3& foot, float width, float height, const MaterialRef& band) {
    Add(place, OwnFoundry().steel, {.base = foot, .size = {width, height, width}, .form = Form::Column});
    Add(place, OwnFoundry().iron, {.base = foot + Up * height, .size = {width, 0.8f, width}, .form = Form::Cone});
    // Rings are columns a little wider than the tank, so just their rim shows. For a tank 4.6 wide
    // and 6 high the band is 4.68 wide and goes from 3.3 to 4.
    const auto addRing = [&](const MaterialRef& material, float y, float thickness, float ringHeight) {
        const float size = width + thickness * 2;
        AddDecor(place, material, {foot + Up * y, {size, ringHeight, size}, 0, Form::Column});
    };
    addRing(band, height * 0.55f, 0.04f, 0.7f);
    for (float share : {0.14f, 0.28f, 0.42f}) addRing(OwnFoundry().iron, height * share, 0.03f, 0.07f);
}

/// Chest-high cover.
void AddIngots(SceneObject& place, const Vector3& foot, float yaw) {
    SceneObject& stack = AddGroup(place, "Ingots", foot, yaw);
    for (int i = 0; i < 3; ++i) {
        Add(stack, i % 2 ? OwnFoundry().steel : OwnFoundry().rust,
            {Up * (0.4f * i), {2.8f - 0.2f * i, 0.4f, 1.2f - 0.1f * i}});
    }
}

// Works in the frame of one half, which is used twice, the second time with a half turn about the
// middle. So the half has the whole width in front of the moat but just the strip beside it at
// positive x; the turn supplies the strip at negative x. The floors leave out the moat and the
// channels, whose beds BuildFoundryMiddle lays.
void BuildGround(const MapHalf& half) {
    SceneObject& place = half.place;
    AddFloor(place, OwnFoundry().yard, {-foundryReach.x, -foundryReach.y}, {foundryReach.x, -moat});
    AddFloor(place, OwnFoundry().yard, {moat, -moat}, {channelEnd, -channel});
    AddFloor(place, OwnFoundry().yard, {moat, channel}, {channelEnd, moat});
    AddFloor(place, OwnFoundry().yard, {channelEnd, -moat}, {foundryReach.x, moat});
    // Fills the channel from the moat's edge at 4.6 to 17, so it is 12.4 long around x 10.8. Its
    // top is at -0.1, a little below the yard.
    AddHazard(place, OwnFoundry().melt, {(moat + channelEnd) / 2, trough, 0}, {channelEnd - moat, 0.15f, channel * 2},
              20);
    for (float side : {-1.f, 1.f}) {
        AddMarking(place, Colors().yellow, {moat, side * channel}, {channelEnd, side * (channel + 0.25f)});
    }
    AddMarking(place, Colors().yellow, {-moat, -moat - 0.25f}, {moat, -moat});
    Add(place, OwnFoundry().grate, {{11, -0.05f, 0}, {2.4f, 0.15f, 3}});
    AddSpeedLane(place, {21.2f, 0, 0}, {2.4f, 1.5f, 30});

    // Two walls per half; the half turn gives the other two. The first is 2 longer than the yard,
    // which closes the corners. They start at -1 and are 8.5 high, so they end at 7.5, level with
    // the pillars. The yaw turns the side with the windows inwards.
    const Block walls[] = {{{0, -1, -foundryReach.y - 0.5f}, {foundryReach.x * 2 + 2, 8.5f, 1}, 180},
                           {{foundryReach.x + 0.5f, -1, 0}, {foundryReach.y * 2, 8.5f, 1}, 90}};
    for (const Block& wall : walls) {
        Add(place, OwnFoundry().brick, wall);
        AddDecor(place, OwnFoundry().iron, {wall.base + Up * wall.size.y, {wall.size.x, 0.4f, 1.3f}, wall.yaw});
        AddWindows(place, Colors().lamp, {wall.base + Up * 6.f, {wall.size.x, 2, 1}, wall.yaw}, {2.2f, 0.9f});
    }
    for (float along = -20; along <= 20; along += 10) {
        for (const Vector3& foot : {Vector3(foundryReach.x, 0, along), Vector3(along, 0, -foundryReach.y)}) {
            Add(place, OwnFoundry().iron, {foot, {0.7f, 7.5f, 0.7f}});
            AddDecor(place, Colors().lamp, {foot + Up * 2.3f, {0.8f, 0.3f, 0.8f}});
        }
    }
    AddPipe(place, half.color, {-foundryReach.x, 1.2f, 0.1f - foundryReach.y}, {13, 1.2f, 0.1f - foundryReach.y},
            0.35f);
    // Not solid, since a portal on its far side would lead into the wall. It carries players by a border, which reaches
    // into the wall so that nobody gets stuck behind it.
    AddPipe(place, OwnFoundry().rust, {foundryReach.x - 0.5f, 3.2f, -15}, {foundryReach.x - 0.5f, 3.2f, 15}, 0.5f,
            false);
    // Spans the pipe's own height, 2.95 to 3.45, and goes from its inner face at x 22.25 to 23.75
    // inside the wall.
    AddBorder(place, {foundryReach.x, 2.95f, 0}, {1.5f, 0.5f, 30});

    // Screens the conveyor from the yard.
    AddWall(place, OwnFoundry().concrete, {{19.2f, 0, -8}, {9, 3, 0.5f}, 90}, {WindowAt(0, 2.4f)});
    AddWall(place, OwnFoundry().concrete, {{-19.2f, 0, -8}, {9, 3, 0.5f}, 90}, {{0, 2}});
    AddBarricade(place, {-19.2f, 0, -8}, {2, 2.6f}, 90);
    AddIngots(place, {9, 0, -5.2f}, 10);
    AddIngots(place, {-14.5f, 0, -4.4f}, -15);
    AddIngots(place, {3.4f, 0, -10.5f}, 0);
    AddCrate(place, {14.6f, 0, -4}, 1.8f, 12);
    AddBarrel(place, {16.2f, 0, -4.6f}, half.color);
}

void BuildHall(const MapHalf& half) {
    // Parts added to the hall are placed from its own foot at z -18.5, so its north wall, at local
    // 4.5, is at -14 in the half.
    SceneObject& hall = AddBuilding(half.place, {.base = {0, 0, -18.5f},
                                                 .size = {16, upper, 9},
                                                 .walls = OwnFoundry().concrete,
                                                 .trim = half.color,
                                                 .roof = OwnFoundry().grate,
                                                 .south = {{5, 2}},
                                                 .north = {{-4.5f, 2.6f}, WindowAt(0, 2.6f), WindowAt(4.5f, 2.6f)},
                                                 .west = {{1.5f, 2.2f}},
                                                 .east = {{1.5f, 2.2f}}});
    for (float x : {0.f, 4.5f}) AddBreakable(hall, Colors().glass, {{x, 1.1f, 4.3f}, {2.6f, 1.3f, 0.06f}}, 1);
    // The two halves swap colours, and BuildGallery swaps them the other way, so the hall of one
    // half and the gallery of the other show the same colour. Change both places together.
    AddPortal(hall, {-4.5f, 0, -3.55f}, 0, Color::Rgb(half.isFirst ? 0xC77DFF : 0x5FE3FF));
    // A press, around which the hall's fights go.
    Add(hall, OwnFoundry().iron, {{0.4f, 0, 0.4f}, {3, 1.2f, 2.6f}});
    Add(hall, OwnFoundry().steel, {.base = {0.4f, 1.2f, 0.4f}, .size = {1.6f, 0.9f, 1.6f}, .form = Form::Column});
    Add(hall, half.color, {{0.4f, 2.1f, 0.4f}, {3, 1.4f, 2.6f}});
    AddDecor(hall, OwnFoundry().melt, {{0.4f, 0.7f, 0.4f}, {3.06f, 0.15f, 2.66f}});
    for (float x : {-4.5f, 4.5f}) AddDecor(hall, Colors().lamp, {{x, upper - 0.42f, 0}, {0.3f, 0.12f, 5}});

    AddLadder(hall, Colors().yellow, {-2, 0, -4.62f}, upper, 0);
    // Parapets with a gap of 5.2 between them, where the catwalk of width 2.4 meets the roof.
    for (float x : {-4.8f, 4.8f}) Add(hall, OwnFoundry().iron, {{x, upper, 4.3f}, {4.4f, 1, 0.3f}});
    Add(hall, OwnFoundry().brick, {.base = {0.4f, upper, 0}, .size = {2.4f, 9, 2.4f}, .form = Form::Column});
    AddDecor(hall, half.color, {.base = {0.4f, upper + 7, 0}, .size = {2.5f, 1.2f, 2.5f}, .form = Form::Column});
    // Starts and spawns belong to the half and take its coordinates, not the hall's: z -21 lies
    // 2.5 behind the hall's middle.
    half.AddDuelStart({9.8f, 0, -18}, -28);
    half.AddSpawn({1, 0, -21}, 65);
    half.AddSpawn({0.4f, upper, -21.6f}, -60);
    half.AddSpawn({-6, 0, -24.6f}, -85);
}

void BuildCatwalks(const MapHalf& half) {
    SceneObject& place = half.place;
    AddDeck(place, OwnFoundry().grate, {-1.2f, -13.95f}, {1.2f, -5.5f}, upper);
    for (float side : {-1.f, 1.f}) {
        AddRailing(place, Colors().yellow, {side * 1.15f, upper, -13.9f}, {side * 1.15f, upper, -5.5f});
        AddRailing(place, Colors().yellow, {side * 1.15f, upper, -5.45f}, {side * 5.45f, upper, -5.45f});
        Add(place, OwnFoundry().iron, {{side * 5.1f, 0, -5.1f}, {0.5f, upper - 0.25f, 0.5f}});
    }
    // Eight long and turned along x, the stairs run from -13.5 to -5.5, where the middle deck
    // begins.
    AddStairs(place, OwnFoundry().steel, {{-9.5f, 0, -3.6f}, {2.2f, upper, 8}, 90});
    Add(place, OwnFoundry().iron, {{5.4f, upper, -2.6f}, {0.2f, 1.1f, 3}});
}

/// Above the corner, with the portal from the other hall.
void BuildGallery(const MapHalf& half) {
    SceneObject& place = half.place;
    AddDeck(place, OwnFoundry().grate, {13, -foundryReach.y}, {foundryReach.x, -17}, upper);
    AddDeck(place, OwnFoundry().grate, {8.05f, -21.6f}, {13, -19.4f}, upper);
    for (float x : {13.3f, 19.2f}) Add(place, OwnFoundry().iron, {{x, 0, -17.3f}, {0.5f, upper - 0.25f, 0.5f}});
    // Reaches the gallery's edge at z -17 and covers x 13.2 to 15.4. The parapet that follows
    // starts at 15.6, which keeps the top of the stairs open.
    AddStairs(place, OwnFoundry().steel, {{14.3f, 0, -13}, {2.2f, upper, 8}, 180});
    Add(place, half.color, {{17.6f, upper, -17.15f}, {4, 1.1f, 0.3f}});
    AddRailing(place, Colors().yellow, {19.6f, upper, -17.1f}, {foundryReach.x, upper, -17.1f});
    AddPortal(place, {19, upper, -25.4f}, 0, Color::Rgb(half.isFirst ? 0x5FE3FF : 0xC77DFF));
    AddCrate(place, {16.5f, 0, -20.5f}, 1.9f, 6);
    AddCrate(place, {18.2f, 0, -20.2f}, 1.1f, 25);
    AddBreakable(place, Colors().planks, {{11.6f, 0, -12}, Vector3(1.3f), 15}, 80);
    Add(place, OwnFoundry().concrete, {{13.3f, 0, -24.2f}, {0.5f, upper - 0.25f, 3.6f}});
    Add(place, OwnFoundry().concrete, {{21.2f, 0, -17.3f}, {3.4f, upper - 0.25f, 0.4f}});
    AddDecor(place, Colors().lamp, {{18, upper - 0.37f, -22.5f}, {5, 0.12f, 0.3f}});
    half.AddSpawn({21.8f, 0, -21.8f}, -25);
    half.AddSpawn({21.3f, 0, -15.9f}, -5);
}

void BuildTanks(const MapHalf& half) {
    SceneObject& place = half.place;
    AddTank(place, {-13.5f, 0, -13}, 4.6f, 6, half.color);
    AddTank(place, {-17.5f, 0, -20.5f}, 4, 5, half.color);
    AddPipe(place, OwnFoundry().rust, {-13.5f, 4.6f, -13}, {-17.5f, 4.6f, -20.5f}, 0.6f);
    // Ends inside the furnace's stack, which goes from 7.9 to 13.9, so the pipe's open end doesn't
    // show.
    AddPipe(place, OwnFoundry().rust, {-13.5f, 5.4f, -13}, {0, 9, 0}, 0.6f);
    AddBarrel(place, {-10.6f, 0, -14.6f}, Colors().yellow);
    Add(place, OwnFoundry().concrete, {{-21.6f, 0, -17}, {2.8f, 3, 0.5f}});
    AddJumpPad(place, {-13, 0, -21}, {-6.4f, upper, -20.6f}, 1.6f);
    half.AddSpawn({-21.2f, 0, -21.6f}, 15);
    half.AddSpawn({-15.6f, 0, -16.6f}, 95);
}

void BuildFoundryHalf(const MapHalf& half) {
    BuildGround(half);
    BuildHall(half);
    BuildCatwalks(half);
    BuildGallery(half);
    BuildTanks(half);
}

void BuildFoundryMiddle(SceneObject& place) {
    // The beds close the hole that the two halves leave in the yard.
    AddFloor(place, OwnFoundry().iron, {-channelEnd, -channel}, {channelEnd, channel}, trough, 0.7f);
    AddFloor(place, OwnFoundry().iron, {-moat, -moat}, {moat, moat}, trough, 0.7f);
    AddHazard(place, OwnFoundry().melt, {0, trough, 0}, {moat * 2, 0.15f, moat * 2}, 20);
    // Reaches 0.9 beyond the moat, so the posts at 5.1 in BuildCatwalks can stand on the yard's
    // floor.
    AddDeck(place, OwnFoundry().grate, {-5.5f, -5.5f}, {5.5f, 5.5f}, upper);

    const auto addRing = [&](const MaterialRef& material, float y, float width, float height) {
        Add(place, material, {.base = Up * y, .size = {width, height, width}, .form = Form::Column});
    };
    // From the bottom up: the body from -0.25 to 7.25, two glowing bands 0.05 proud of it, a
    // collar over the step, the stack, and a glowing rim at 13.9.
    addRing(OwnFoundry().iron, trough, 5.4f, 7.5f);
    addRing(OwnFoundry().melt, 1.4f, 5.5f, 0.5f);
    addRing(OwnFoundry().melt, upper + 1.6f, 5.5f, 0.35f);
    addRing(OwnFoundry().rust, 7.2f, 6, 0.7f);
    addRing(OwnFoundry().iron, 7.9f, 3.6f, 6);
    addRing(OwnFoundry().melt, 13.9f, 3.9f, 0.5f);
    AddLamp(place, Up * 1.2f, Color::Rgb(0xFF7A20), 3, 11);
}

AudioClipPtr Clank(float pitch) {
    // The second tone, at 2.76 times the pitch, is no whole multiple of it, which gives the ring
    // of metal rather than of a string. A short burst of noise adds the blow.
    const Wave blow = Mix({Louder(Struck(Tone(pitch), 0.18f), 0.35f), Louder(Struck(Tone(pitch * 2.76f), 0.1f), 0.25f),
                           Louder(Struck(Noise(3000), 0.02f), 0.3f)});
    return OneShot("Clank", 1.6, Mix({blow, Later(Louder(blow, 0.6f), 0.45f)}));
}

void BuildFoundrySurroundings(SceneObject& place) {
    place.Add<MeltFlow>();
    AddDecor(place, OwnFoundry().iron, {-Up * 2.f, {400, 1, 400}});
    // Ten blocks in a circle, 36 degrees apart and 58 from the middle, well outside the walls'
    // corners at about 36. Heights go 15, 19, 23 in turn, and the odd ones get a chimney.
    for (int i = 0; i < 10; ++i) {
        SceneObject& works = AddGroup(place, "Works", Euler(0, 36.f * i + 10, 0) * Forward * 58.f, 36.f * i + 10);
        const Block block{.size = {18, 15 + 4.f * (i % 3), 10}};
        AddDecor(works, OwnFoundry().iron, block);
        AddWindows(works, Colors().lamp, block, {1.3f, 1.6f}, 1);
        if (i % 2) AddDecor(works, OwnFoundry().brick, {.base = {12, 0, 0}, .size = {3, 36, 3}, .form = Form::Column});
    }
    // Starts just inside the glowing rim, and its radius of 1.4 stays within the stack's 1.8.
    Effects::AddPlume(place, Up * 14.f, 22,
                      {.colors = Effects::Fading(0xFFD27A, 0xFF6410),
                       .lifetime = {1.2f, 2.4f},
                       .size = {0.2f, 0.5f},
                       .speed = {2, 5},
                       .radius = 1.4f,
                       .cone = 25});

    // Clip and loop have the same length of 6 and must keep it, so that the end runs on into the
    // start. At 55 a second the buzz fits 330 whole times.
    const auto hum = AudioClip::Create("Hum", 6, Endless(Mix({Louder(Buzz(55), 0.2f), Louder(Noise(400), 0.5f)}), 6));
    const auto steam = OneShot("Steam", 2, Louder(Struck(Noise(8000), 0.4f, 0.15f), 0.5f));
    Ambience::Add(place, hum, 0.16f,
                  {{{Clank(210), Clank(290)}, {5, 12}, {{0, 2, -18}, {0, 2, 18}}},
                   {{steam}, {8, 18}, {{-13.5f, 7.5f, -13}, {13.5f, 7.5f, 13}}}});
    Ambience::AddLoop(place, Up * 2.f, Ambience::Wind(300, 6), 0.7f, 15);
}

}  // namespace

namespace Content::Maps {

// A const at namespace scope is private to its source file unless it is declared extern. This one
// holds numbers and function pointers, so no material is made until a builder runs.
extern const MapDefinition Foundry{.name = "Foundry",
                                   .sky = {.top = 0x1E2A5E,
                                           .horizon = 0x8FA3C8,
                                           .ground = 0xA88C80,
                                           .ambient = 2.6f,
                                           .shadow = 0xB4B0C8,
                                           .fog = {30, 150},
                                           .sun = 0xFFE2C8,
                                           .sunIntensity = 1,
                                           .sunAngles = {58, -50}},
                                   .reach = foundryReach,
                                   .buildHalf = BuildFoundryHalf,
                                   .buildMiddle = BuildFoundryMiddle,
                                   .buildSurroundings = BuildFoundrySurroundings};

}  // namespace Content::Maps
