// Two quays in the evening sun, with a canal to wade through between them. A crane above a moored tug is the high
// ground; each quay has a warehouse to fight in and on, and a yard of containers.
#include "content/Meshes.h"
#include "content/maps/MapKit.h"
#include "content/places/Letters.h"
#include "content/sounds/Ambience.h"
#include "content/sounds/OneShot.h"
#include "engine/audio/Waves.h"
#include "engine/render/meshes/Shapes.h"

using namespace engine;
using namespace engine::waves;
using namespace Content;

namespace {

constexpr Vector2 harbourReach{24, 28};
// The quays lie at height 0. The canal reaches 4 to either side of the middle with its bed at
// -2.2, so -bed serves as its depth further down.
constexpr float bank = 4, bed = -2.2f, craneDeck = 6, containerHeight = 2.6f;

struct HarbourColors {
    MaterialRef quay = Tiled("Quay", 0xD9CDBB, 0.4f), mud = Paint("Mud", 0x4F8C93), sea = Paint("Sea", 0x2F86AE);
    MaterialRef brick = Laid("Brick", 0xD9A088, {0.6f, 0.25f}), tar = Tiled("Tar", 0x8B8FA0, 0.6f);
    MaterialRef red = Paint("Red", 0xD9483B), blue = Paint("Blue", 0x3A74C9), green = Paint("Green", 0x55A35C);
};

const HarbourColors& OwnHarbour() {
    static const auto& palette = *new HarbourColors;
    return palette;
}

/// Long in its own z.
void AddContainer(SceneObject& place, const Vector3& foot, float yaw, const MaterialRef& color, bool isOpen = false) {
    // Ribs and rods go into one mesh that is just drawn, while the solid parts are blocks. A
    // closed container is one solid box; an open one has two side walls and a roof, so players can
    // walk through from end to end.
    constexpr Vector3 size{2.6f, containerHeight, 6};
    SceneObject& container = AddGroup(place, "Container", foot, yaw);
    MeshBuilder ribs("Ribs");
    const Mesh& box = *Shapes::Box()->rough;
    for (float side : {-1.f, 1.f}) {
        // Ten ribs, from -2.7 to 2.7. The bound of 3 lies half a step past the last, so rounding
        // in the sums of 0.6 can't drop it or add another.
        for (float z = -2.7f; z < 3; z += 0.6f) {
            ribs.Add(box, {side * 1.3f, size.y / 2, z}, {0.07f, size.y - 0.3f, 0.22f}, {0.86f, 0.86f, 0.86f});
        }
        if (isOpen) {
            // Centred at 1.24 and 0.12 thick, the wall has its outer face at 1.3 like a closed
            // box. It stops 0.14 below the top, where the roof takes over.
            Add(container, color, {{side * 1.24f, 0, 0}, {0.12f, size.y - 0.14f, size.z}});
            continue;
        }
        for (float x : {-0.75f, -0.25f, 0.25f, 0.75f}) {
            ribs.Add(box, {x, size.y / 2, side * 3}, {0.06f, size.y - 0.3f, 0.08f}, {0.55f, 0.55f, 0.55f});
        }
    }
    AddRenderer(container, ribs.Build(), {color}).castsShadow = false;
    Add(container, color, isOpen ? Block{{0, size.y - 0.14f, 0}, {size.x, 0.14f, size.z}} : Block{.size = size});
}

void BuildQuay(const MapHalf& half) {
    SceneObject& place = half.place;
    // The half has the quay from the canal's edge backwards; turned by half a turn about the
    // middle, it makes the other quay. The slab is 3.2 thick and so reaches below the bed at -2.2,
    // which makes its front the wall of the canal.
    AddFloor(place, OwnHarbour().quay, {-harbourReach.x, -harbourReach.y}, {harbourReach.x, -bank}, 0, 3.2f);
    AddMarking(place, Colors().yellow, {-harbourReach.x, -bank - 0.5f}, {harbourReach.x, -bank - 0.25f});
    for (float x : {-21.f, -9.f, 9.f, 21.f}) {
        Add(place, Colors().navy, {.base = {x, 0, -4.9f}, .size = {0.45f, 0.6f, 0.45f}, .form = Form::Column});
    }
    // A bridge, and two ways out of the water.
    AddDeck(place, Colors().planks, {13, -bank}, {17, bank}, 0);
    for (float x : {13.1f, 16.9f}) AddRailing(place, Colors().white, {x, 0, -bank}, {x, 0, bank});
    // The stairs rise along the bank from x -17.4 to -21.8. They end at the block that follows,
    // whose top is level with the quay and which touches it at z -4.
    AddStairs(place, Colors().stone, {{-19.6f, bed, -3}, {2, -bed, 4.4f}, -90});
    Add(place, Colors().stone, {{-22.9f, bed, -3}, {2.2f, -bed, 2}});
    AddLadder(place, Colors().yellow, {10.8f, bed, -bank + 0.06f}, -bed, 180);
    // Closes one end of the canal, and the turned half closes the other. The two blocks after it
    // are both needed here, because a quay has its full width in one half.
    Add(place, Colors().navy, {{harbourReach.x + 0.4f, bed - 1, 0}, {0.8f, 4.2f, bank * 2}});
    for (float x : {-1.f, 1.f})
        Add(place, Colors().stone, {{x * (harbourReach.x + 0.4f), -3.2f, -16}, {0.8f, 4.3f, 24}});

    AddContainer(place, {-13.5f, 0, -7.6f}, 90, OwnHarbour().green);
    AddCrate(place, {-9.6f, 0, -7.6f}, 1.7f);
    AddCrate(place, {-8.2f, 0, -7.9f}, 0.9f, 12);
    AddCrate(place, {6.4f, 0, -8.8f}, 1.3f, 20);
    AddCrate(place, {19.5f, 0, -6.6f}, 1.7f, 5);
    AddBarrel(place, {21, 0, -6.9f}, OwnHarbour().red);
    AddBarrel(place, {-5.6f, 0, -16.4f}, OwnHarbour().blue);
    for (const Vector3& foot : {Vector3(-19, 0, -5.6f), Vector3(12, 0, -5.6f)}) AddLantern(place, foot);
    half.AddSpawn({-14, 0, -10.4f}, 90);
}

void BuildWarehouse(const MapHalf& half) {
    constexpr float roof = 4;
    // The house has its own frame with its foot at (-14.5, 0, -18), and its walls are at local x
    // 6.5 and z 6 either way. Openings start with their offset along the wall and their width, so
    // the barricade that follows, at z 2, fills the west door.
    SceneObject& house = AddBuilding(half.place, {.base = {-14.5f, 0, -18},
                                                  .size = {13, roof, 12},
                                                  .walls = OwnHarbour().brick,
                                                  .trim = half.color,
                                                  .roof = OwnHarbour().tar,
                                                  .south = {{-3.5f, 2}},
                                                  .north = {WindowAt(-3.6f), {2.5f, 3.6f, 0, 3}},
                                                  .west = {{2, 2}},
                                                  .east = {{-4, 2.2f}}});
    AddBarricade(house, {-6.3f, 0, 2}, {2, 2.6f}, 90);
    AddMarking(house, Colors().planks, {-6.1f, -5.6f}, {6.1f, 5.6f});
    AddCrate(house, {2.6f, 0, -3.3f}, 1.9f);
    AddCrate(house, {0.2f, 0, 0.9f}, 1.1f, 15);
    AddCrate(house, {-3.2f, 0, -1.6f}, 1.9f, 8);
    AddCrate(house, {5, 0, 3}, 1.2f);
    AddBarrel(house, {-5.4f, 0, 5}, OwnHarbour().red);
    AddBarrel(house, {1, 0, -5}, OwnHarbour().blue);
    for (float x : {-3.f, 3.f}) AddDecor(house, Colors().lamp, {{x, roof - 0.42f, 0}, {0.3f, 0.12f, 5}});
    AddLamp(house, Up * 2.f, Color::Rgb(0xFFE0A0), 1.3f, 8);

    // Outside the east wall at 6.5, the stairs run from z 6 to -2, where the landing takes over at
    // roof height and leads onto the roof.
    AddStairs(house, Colors().stone, {{7.55f, 0, 2}, {2, roof, 8}, 180});
    AddDeck(house, OwnHarbour().tar, {6.55f, -4.5f}, {8.55f, -2}, roof);
    AddRailing(house, Colors().white, {8.5f, roof, -4.45f}, {8.5f, roof, -2});
    AddLadder(house, Colors().yellow, {-6.62f, 0, -3}, roof, 90);
    Add(house, Colors().wall, {{-2.6f, roof, 5.8f}, {7.8f, 1, 0.4f}});
    Add(house, Colors().wall, {{2.4f, roof, 0.5f}, {2.4f, 1.2f, 3}});
    Add(house, half.color, {.base = {-3, roof, -1.5f}, .size = {2.6f, 3, 2.6f}, .form = Form::Column});
    Add(house, Colors().navy, {.base = {-3, roof + 3, -1.5f}, .size = {3, 0.9f, 3}, .form = Form::Cone});
    // Stands 0.02 in front of the north wall and is turned round to read from the canal.
    AddLetters(house, half.isFirst ? "1" : "2", Colors().white, {-0.9f, 1.2f, 6.02f}, 1.6f)
        .SetLocalRotation(Euler(0, 180, 0));
    // These break the long views down the alleys.
    AddCrate(half.place, {-23, 0, -13.4f}, 1.9f);
    AddCrate(half.place, {-11, 0, -26.3f}, 1.9f, 6);
    AddCrate(half.place, {-11.2f, 0, -24.7f}, 0.9f, -10);
    // Given in the half's coordinates, not the house's. The first is inside the house, the second
    // in the alley behind it.
    half.AddSpawn({-19.8f, 0, -20.4f}, 15);
    half.AddSpawn({-22.6f, 0, -26.2f}, 5);
}

void BuildYard(const MapHalf& half) {
    SceneObject& place = half.place;
    AddMarking(place, OwnHarbour().tar, {5, -26.5f}, {23, -10.2f});
    AddContainer(place, {8, 0, -14.5f}, 0, OwnHarbour().blue, true);
    AddContainer(place, {15.5f, 0, -12}, 90, half.color);
    AddContainer(place, {19.8f, 0, -16.3f}, 0, Colors().yellow);
    AddContainer(place, {13, 0, -21}, 90, OwnHarbour().red);
    AddContainer(place, {13.6f, containerHeight, -21}, 90, Colors().white);
    AddContainer(place, {19.8f, 0, -23.6f}, 90, OwnHarbour().green, true);
    // Crates lead up, and planks from one container to the next.
    AddCrate(place, {15.9f, 0, -15.6f}, 0.9f, 10);
    AddCrate(place, {17.5f, 0, -15.2f}, 1.75f);
    // Bridges the gap exactly: the blue container ends at x 9.3 and the one in the half's colour
    // starts at 12.5.
    AddDeck(place, Colors().planks, {9.3f, -13}, {12.5f, -11.8f}, containerHeight);
    AddLadder(place, Colors().yellow, {6.6f, 0, -15.4f}, containerHeight, 90);
    AddBreakable(place, Colors().planks, {{13, 0, -16.6f}, Vector3(1.3f), 20}, 80);
    AddBarricade(place, {8, 0, -11.7f}, {2.3f, 2.4f}, 0);
    half.AddSpawn({11, 0, -15.2f}, 5);
    half.AddSpawn({14.5f, 0, -24.4f}, -65);
    half.AddSpawn({22.6f, 0, -20.6f}, -5);
}

void BuildOffice(const MapHalf& half) {
    SceneObject& office = AddBuilding(half.place, {.base = {0, 0, -21.5f},
                                                   .size = {6, 3.2f, 5},
                                                   .walls = Colors().wall,
                                                   .trim = half.color,
                                                   .roof = OwnHarbour().tar,
                                                   .north = {WindowAt(0, 3.4f)},
                                                   .west = {{0, 1.6f, 0, 2.4f}},
                                                   .east = {{0, 1.6f, 0, 2.4f}}});
    AddBreakable(office, Colors().glass, {{0, 1.1f, 2.3f}, {3.4f, 1.3f, 0.06f}}, 1);
    Add(office, Colors().wood, {{0, 0, 1.6f}, {2.4f, 0.8f, 0.8f}});
    Add(office, Colors().metal, {{2.4f, 3.2f, -2}, {0.1f, 4, 0.1f}});
    AddDecor(office, half.color, {{1.45f, 6, -2}, {1.8f, 1.1f, 0.04f}});
    half.AddDuelStart({4.8f, 0, -25.6f}, -5);
    half.AddSpawn({-6.8f, 0, -23.6f}, 45);
}

/// The end of the crane that stands on this quay.
void BuildCraneLegs(const MapHalf& half) {
    SceneObject& place = half.place;
    for (float x : {-2.3f, 2.3f}) {
        Add(place, Colors().yellow, {{x, 0, -6.6f}, {0.7f, 10, 0.7f}});
        Add(place, Colors().navy, {{x, 0, -6.6f}, {1.1f, 1, 2}});
        // The factor puts the railing at 1.91, just inside the deck's edge at 2. It stops 1.6
        // short of the middle; there the plate at 1.95 goes on at positive x, and the turned half
        // puts one on the other side.
        AddRailing(place, Colors().navy, {x * 0.83f, craneDeck, -6.2f}, {x * 0.83f, craneDeck, -1.6f});
    }
    Add(place, Colors().yellow, {{0, 10, -6.6f}, {5.6f, 0.7f, 0.9f}});
    Add(place, Colors().navy, {{1.95f, craneDeck, 0}, {0.12f, 1.1f, 3.2f}});
    AddLadder(place, Colors().navy, {-1.3f, 0, -7.56f}, craneDeck, 0);
    AddJumpPad(place, {0.6f, 0, -14.5f}, {0.3f, craneDeck, -5.8f});
    // A gangway from the quay's edge at z -4 to the tug's deck at -2.2; the turned half adds one
    // on the far side.
    AddDeck(place, Colors().planks, {-5.4f, -bank}, {-3.4f, -2.2f}, 0);
}

/// Close the quay off at its back.
void BuildHouses(const MapHalf& half) {
    const MaterialRef fronts[] = {OwnHarbour().brick, Colors().wall,      half.color,
                                  Colors().sand,      OwnHarbour().brick, Colors().wall};
    // Six fronts of 8.2 make 49.2, a little more than the quay's 48, so no gap is left at the
    // ends. Heights go 7, 9, 8 and repeat.
    for (int i = 0; i < 6; ++i) {
        const Block house{{8.2f * (float(i) - 2.5f), 0, -harbourReach.y - 1.5f}, {8.2f, 7 + float(i * 2 % 3), 3}, 180};
        Add(half.place, fronts[i], house);
        Add(half.place, Colors().navy,
            {.base = house.base + Up * house.size.y, .size = {8.2f, 1.8f, 3.5f}, .yaw = 180, .form = Form::Ramp});
        // Starts at 2.4, the height of the door frame, and takes as much off the block, so the
        // windows stay above the doors and within the house.
        AddWindows(half.place, i % 2 ? Colors().navy : Colors().lamp,
                   {house.base + Up * 2.4f, house.size - Up * 2.4f, 180}, {1.1f, 1.3f});
        const Vector3 door = house.base + Forward * 1.5f;
        AddDecor(half.place, Colors().stone, {door, {1.5f, 2.4f, 0.06f}});
        AddDecor(half.place, Colors().wood, {door, {1.2f, 2.25f, 0.1f}});
    }
}

void BuildHarbourHalf(const MapHalf& half) {
    BuildQuay(half);
    BuildWarehouse(half);
    BuildYard(half);
    BuildOffice(half);
    BuildCraneLegs(half);
    BuildHouses(half);
}

void BuildHarbourMiddle(SceneObject& place) {
    AddFloor(place, OwnHarbour().mud, {-harbourReach.x, -bank}, {harbourReach.x, bank}, bed);
    AddWater(place, {0, bed, 0}, {harbourReach.x * 2, 0.45f, bank * 2});

    SceneObject& tug = AddGroup(place, "Tug");
    // The hull ends at -0.25 to leave room for the deck, whose top is level with the quays.
    Add(tug, OwnHarbour().red, {{0, bed, 0}, {12, -bed - 0.25f, 4.4f}});
    AddDeck(tug, Colors().planks, {-6, -2.2f}, {6, 2.2f}, 0);
    for (float x : {-6.f, 6.f}) {
        // Round ends, half under the deck and half beyond it. Their tops lie at -0.02, so they
        // don't flicker through the planks where the two overlap.
        Add(tug, OwnHarbour().red, {.base = {x, bed, 0}, .size = {4.4f, -bed - 0.02f, 4.4f}, .form = Form::Column});
        AddBarrel(tug, {x * 1.1f, 0, 0}, Colors().yellow);
    }
    Add(tug, Colors().white, {.size = {4.6f, 2.5f, 2}});
    Add(tug, Colors().navy, {{0, 2.5f, 0}, {5, 0.16f, 2.4f}});
    for (float yaw : {0.f, 180.f}) AddWindows(tug, Colors().navy, {{0, 1.1f, 0}, {4.6f, 1.2f, 2}, yaw}, {0.8f, 0.6f});
    Add(tug, OwnHarbour().red, {.base = {0, 2.6f, 0}, .size = {1, 1.5f, 1}, .form = Form::Column});

    AddDeck(place, Colors().planks, {-2, -7.5f}, {2, 7.5f}, craneDeck);
    // Rests on the cross beams that BuildCraneLegs puts at 10 to 10.7 over each quay.
    Add(place, Colors().yellow, {{0, 10.7f, 0}, {1.2f, 0.9f, 24}});
    Add(place, OwnHarbour().red, {{0, 9.6f, 0}, {2, 1.1f, 2.4f}});
}

AudioClipPtr Gull(float pitch) {
    // The tone falls to 0.7 of its pitch, from 1500 to 1050 for the lower gull. The cry comes
    // three times, at 0, 0.32 and 0.58, so the last follows faster.
    const Wave cry =
        Louder(Struck(Mix({Tone(pitch, pitch * 0.7f, 0.25f), Louder(Buzz(pitch / 2), 0.2f)}), 0.08f, 0.04f), 0.5f);
    return OneShot("Gull", 1.2, Mix({cry, Later(cry, 0.32f), Later(cry, 0.58f)}));
}

AudioClipPtr ShipHorn() {
    return OneShot("Horn", 3, Struck(Mix({Louder(Buzz(98), 0.3f), Louder(Tone(147), 0.3f)}), 1.2f, 0.2f));
}

/// Long in its own z, with its bridge at the stern.
const MeshRef& Freighter() {
    // Built on the first call and shared by both ships. The paints go into the mesh as colours, so
    // a ship is drawn with one material.
    static const auto& mesh = *new MeshRef([] {
        const MaterialRef cargo[] = {OwnHarbour().red, Colors().yellow, OwnHarbour().green, OwnHarbour().blue};
        MeshBuilder ship("Freighter");
        const auto add = [&](const MaterialRef& paint, const Vector3& base, const Vector3& size, float yaw = 0) {
            ship.Add(*Shapes::Box()->rough, base + Up * (size.y / 2), size, paint->BaseColor(), Euler(0, yaw, 0));
        };
        add(Colors().navy, Zero, {9, 4.5f, 40});
        // The bow is a box turned by 45 degrees. Its side of 6.36 gives a diagonal of about 9, the
        // width of the hull.
        add(Colors().navy, Forward * 20.f, {6.36f, 5.6f, 6.36f}, 45);
        add(Colors().white, {0, 4.5f, -16}, {8, 8, 5});
        add(Colors().navy, {0, 10.2f, -16}, {8.2f, 1.2f, 5.2f});
        add(OwnHarbour().red, {0, 12.5f, -17}, {2.2f, 2.6f, 2});
        constexpr int stacked[] = {3, 4, 3, 4, 2, 3};
        for (int column = 0; column < 6; ++column) {
            for (int row = 0; row < stacked[column]; ++row) {
                const Vector3 base{0, 4.5f + 2.6f * float(row), 4.9f * float(column) - 10.4f};
                // The sum numbers the places, with 4 to a column since no stack is higher. Column
                // 1, row 0 gives 7 * 4 = 28, then 28 % 13 = 2 and 2 % 4 = 2, which is green. Check
                // the neighbours again if the stacks change.
                add(cargo[7 * (column * 4 + row) % 13 % 4], base, {7.5f, 2.5f, 4.8f});  // no two neighbours alike
            }
        }
        return ship.Build();
    }());
    return mesh;
}

void BuildHarbourSurroundings(SceneObject& place) {
    for (float side : {-1.f, 1.f}) {
        // The sea starts at 24.8, where the canal's end blocks stop, and its surface is at -1.8,
        // the height at which the ships are set. The land behind the quays starts at 28 and ends
        // at 300, as the sea does.
        AddDecor(place, OwnHarbour().sea, {{side * (harbourReach.x + 150.8f), -2.8f, 0}, {300, 1, 600}});
        AddDecor(place, Colors().stone, {{0, -3, side * (harbourReach.y + 136)}, {harbourReach.x * 2 + 1.6f, 3, 272}});
        SceneObject& ship = AddGroup(place, "Ship", {side * 62, -1.8f, side * -22}, side * 14);
        AddRenderer(ship, Freighter(), {Colors().backdrop}).castsShadow = false;
    }
    SceneObject& lighthouse = AddGroup(place, "Lighthouse", {52, -2, 16});
    AddDecor(lighthouse, Colors().sand, {.base = -Up * 3.f, .size = {16, 6, 14}, .form = Form::Ball});
    // Five drums of 3.5, white and red in turn, each 0.35 narrower than the one below. The top is
    // at 2 + 5 * 3.5 = 19.5, where the lamp sits, so lamp and roof must move with any change here.
    for (int i = 0; i < 5; ++i) {
        const float width = 4.6f - 0.35f * float(i);
        AddDecor(lighthouse, i % 2 ? OwnHarbour().red : Colors().white,
                 {.base = Up * (2 + 3.5f * float(i)), .size = {width, 3.5f, width}, .form = Form::Column});
    }
    AddDecor(lighthouse, Colors().lamp, {.base = Up * 19.5f, .size = Vector3(2.4f), .form = Form::Column});
    AddDecor(lighthouse, OwnHarbour().red, {.base = Up * 21.9f, .size = {3.8f, 2, 3.8f}, .form = Form::Cone});

    Ambience::Add(place, Ambience::Wind(900, 0.35f), 0.25f,
                  {{{Gull(1500), Gull(1800)}, {4, 11}, {{-20, 10, 6}, {20, 10, -6}, {0, 13, 0}}},
                   {{ShipHorn()}, {35, 70}, {{30, 4, -10}, {-30, 4, 10}}, 0.17f}});
    for (float x : {-15.f, 15.f}) Ambience::AddLoop(place, {x, bed + 0.6f, 0}, Ambience::RunningWater(), 0.15f, 10);
}

}  // namespace

namespace Content::Maps {

// The fields must keep the order in which MapDefinition declares them. Those left out, such as the
// shadow, take their defaults.
extern const MapDefinition Harbour{.name = "Harbour",
                                   .sky = {.top = 0x4A78C8,
                                           .horizon = 0xFFD9B8,
                                           .ground = 0xE6CDB8,
                                           .ambient = 1.35f,
                                           .fog = {50, 240},
                                           .sun = 0xFFDDB0,
                                           .sunIntensity = 1.55f,
                                           .sunAngles = {32, 56}},
                                   .reach = harbourReach,
                                   .buildHalf = BuildHarbourHalf,
                                   .buildMiddle = BuildHarbourMiddle,
                                   .buildSurroundings = BuildHarbourSurroundings};

}  // namespace Content::Maps
