/*
 * Builds the lobby, a square island with a fountain near its middle, a club house behind that, and
 * a market, a dance floor, boxes to climb and mode gates around. BuildLobbyPlace calls one builder
 * for each part; they hand nothing to each other and fit together by coordinates alone, so moving
 * one part means checking its neighbours. Heights count from the top of the ground at 0. House,
 * gates and letters have their front at -z, the side from which players arrive, while benches,
 * stalls and the weapons basket face +z before they are turned.
 */
#include "content/scenes/LobbyPlace.h"

#include "content/Meshes.h"
#include "content/effects/Particles.h"
#include "content/menus/Modes.h"
#include "content/places/Buildings.h"
#include "content/places/Furniture.h"
#include "content/places/Goods.h"
#include "content/places/Letters.h"
#include "content/places/Paints.h"
#include "content/places/Usables.h"
#include "content/shop/ShopScreen.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/render/meshes/Shapes.h"
#include "game/menus/lobby/ModeGate.h"
#include "game/world/zones/SurfaceZone.h"

using namespace engine;
using namespace Content;

namespace {

constexpr float half = 24;  ///< from the middle to the edge

void BuildGround(SceneObject& place) {
    // This one box, 48 m wide, carries everybody. Only its renderer is off; the slabs that are
    // seen instead are not solid.
    Add(place, Colors().paving, {.base = {0, -1, 0}, .size = {half * 2, 1, half * 2}})
        .Get<Renderer>()
        ->SetEnabled(false);
    // The visible floor is split into seamless slabs, so that each lamp lights only part of it.
    constexpr float slab = half * 2 / 3;
    for (int i = 0; i < 9; ++i) {
        // Row and column are shifted to -1, 0 and 1: slab 0 is centred at (-16, -16), slab 4 in
        // the middle, slab 8 at (16, 16).
        const Vector3 base{slab * float(i / 3 - 1), -1, slab * float(i % 3 - 1)};
        Add(place, Colors().paving, {.base = base, .size = {slab, 1, slab}, .isSolid = false, .castsShadow = false})
            .Get<MeshRenderer>()
            ->mesh = Shapes::Box()->rough;
    }
    // Ways that lead to the fountain and on, and lawns in the corners.
    Add(place, Colors().path,
        {.base = {0, -0.06f, -13.6f}, .size = {4, 0.08f, 18}, .isSolid = false, .castsShadow = false});
    // Its top is at 0.025 m and that of the paths at 0.02 m, so the sand covers their ends where
    // they overlap, instead of flickering.
    Add(place, Colors().sand,
        {.base = {0, -0.06f, 2},
         .size = {17, 0.085f, 17},
         .form = Form::Column,
         .isSolid = false,
         .castsShadow = false});
    for (float x : {-1.f, 1.f}) {
        Add(place, Colors().path,
            {.base = {x * 12, -0.06f, 2}, .size = {8, 0.08f, 3.4f}, .isSolid = false, .castsShadow = false});
        // The lawns are solid and rise to 0.12 m, so what stands on them starts at that height, or
        // at 0.1 m to be sunk in a little.
        Add(place, Colors().grass, {.base = {x * 14.5f, -0.05f, -14}, .size = {15, 0.17f, 16}, .castsShadow = false});
        AddFlowers(place, {x * 7.6f, 0.12f, -14}, {0.9f, 0, 13});
        AddTree(place, {x * 13, 0.1f, -8.5f}, 1.1f, Colors().blossom);
        AddTree(place, {x * 19, 0.1f, -13.5f}, 1.4f, Colors().leaves);
        AddTree(place, {x * 12, 0.1f, -19}, 1.2f, Colors().leaves);
        AddBench(place, {x * 16, 0.12f, -17}, x * -40, Colors().wood);
        // Behind the club house
        Add(place, Colors().grass, {.base = {x * 17.8f, -0.05f, 17.5f}, .size = {11, 0.17f, 11}, .castsShadow = false});
        AddTree(place, {x * 20.5f, 0.1f, 20.5f}, 1.5f, Colors().leaves);
        AddTree(place, {x * 15, 0.1f, 21.2f}, 1, Colors().blossom);
    }
}

/// A hedge, and a border that nobody jumps over.
void BuildEdge(SceneObject& place) {
    for (float side : {-1.f, 1.f}) {
        // The hedge ends flush with the island's edge and reaches from 23.2 to 24 m. The border's
        // inner face is at 23.7 m, inside the hedge, so that the hedge is what players touch
        // first.
        const float edge = side * (half - 0.4f);
        Add(place, Colors().leaves, {.base = {edge, 0, 0}, .size = {0.8f, 1.1f, half * 2}});
        Add(place, Colors().leaves, {.base = {0, 0, edge}, .size = {half * 2, 1.1f, 0.8f}});
        AddBorder(place, {side * half, 0, 0}, {0.6f, 14, half * 2});
        AddBorder(place, {0, 0, side * half}, {half * 2, 14, 0.6f});
    }
}

/// The rock that all of it floats on, and others far away.
void BuildIslands(SceneObject& place) {
    // Its top meets the underside of the ground at -1 m.
    Add(place, Colors().bark, {.base = {0, -7, 0}, .size = {44, 6, 44}, .isSolid = false, .castsShadow = false});
    const std::pair<Vector3, float> islands[] = {
        {{-62, -6, 58}, 22}, {{55, 4, 74}, 16}, {{78, -12, 8}, 20}, {{-80, 2, -6}, 15}, {{16, 14, 110}, 14}};
    // Here top is where grass and rock meet, not the highest point. The first island, of size 22,
    // has grass from -6 to -4.6 m on a rock that goes down 11 m, to -17 m.
    for (auto [top, size] : islands) {
        const Vector3 rock{size * 0.8f, size * 0.5f, size * 0.8f};
        Add(place, Colors().grass, {.base = top, .size = {size, 1.4f, size}, .form = Form::Column, .isSolid = false});
        Add(place, Colors().bark, {.base = top - Up * rock.y, .size = rock, .form = Form::Column, .isSolid = false});
        AddTree(place, top + Up * 1.3f, size * 0.2f, Colors().leaves);
    }
}

void BuildFountain(SceneObject& place) {
    SceneObject& fountain = AddGroup(place, "Fountain", {0, 0, 2});
    // Keep this even, or two stones of the same colour and height would meet where the ring
    // closes.
    constexpr int stones = 16;
    for (int i = 0; i < stones; ++i) {
        const float yaw = 360.f * float(i) / stones;
        const float height = i % 2 ? 0.28f : 0.29f;  // neighbours overlap, and would flicker there
        // A stone is 1.66 m wide, while a sixteenth of the circle at 3.9 m is 1.53 m, so no gaps
        // open on the outside of the ring.
        Add(fountain, i % 2 ? Colors().white : Colors().stone,
            {.base = Euler(0, yaw, 0) * Vector3(0, 0, 3.9f), .size = {1.66f, height, 0.5f}, .yaw = yaw});
    }
    Add(fountain, Colors().water, {.size = {7.6f, 0.18f, 7.6f}, .form = Form::Column, .isSolid = false});
    // A square box in a round pool: its corners are 3.96 m from the middle, still within the ring
    // of stones, whose outer faces are at 4.15 m.
    SceneObject& basin = AddZone(fountain, "Basin", {0, 0, 0}, {5.6f, 0.2f, 5.6f});
    auto& zone = basin.Add<TriggerZone>();
    basin.Add<SurfaceZone>([&](SurfaceZone& surface) {
        surface._type = SurfaceType::Water;
        surface._zones = {zone};
    });

    Add(fountain, Colors().stone, {.size = {1.9f, 0.55f, 1.9f}, .form = Form::Column});
    Add(fountain, Colors().white, {.base = {0, 0.55f, 0}, .size = {1.2f, 0.4f, 1.2f}, .form = Form::Column});
    AddCrystal(fountain, Up * 2.05f);
    AddLamp(fountain, {0, 2.6f, 0}, Color::Rgb(0x6FE9FF), 1.3f, 9);

    Effects::AddPlume(fountain, Up, 70,
                      {.colors = Effects::Fading(0xE8FAFF, 0xE8FAFF, 0.8f),
                       .lifetime = {0.7f, 0.95f},
                       .size = {0.08f, 0.2f},
                       .speed = {3.4f, 4.4f},
                       .radius = 0.1f,
                       .cone = 24,
                       .gravity = 0.9f});

    // The diagonals keep the benches off the ways to the fountain, and the extra half turn makes
    // them face the water.
    for (float yaw : {45.f, 135.f, 225.f, 315.f}) {
        AddBench(fountain, Euler(0, yaw, 0) * Vector3(0, 0, 7.2f), yaw + 180, Colors().wood);
    }
}

/// A picture for each of the wall's frames, from left to right. One metre wide and 0.7 high, from its lower edge.
void PaintPictures(SceneObject& wall, const Vector3& first, float distance) {
    // All the pictures become one mesh that carries its own colours, so one object with one
    // material is enough. That material is white in order not to tint them.
    MeshBuilder art("Pictures");
    Vector3 corner = Zero;
    // Both helpers capture corner by reference: it has to move on by distance before the shapes of
    // the next picture are added.
    const auto add = [&](const MeshRef& shape, Vector3 at, Vector3 size, uint32_t color, float turn = 0) {
        art.Add(*shape, corner + at, size, Color::Rgb(color), Euler(0, 0, turn));
    };
    const auto disc = [&](Vector3 at, float size, uint32_t color) {
        art.Add(*Shapes::Cylinder(), corner + at, {size, 0.02f, size}, Color::Rgb(color), Euler(90, 0, 0));
    };
    constexpr float flat = 0.02f;
    // The sun behind mountains
    disc({0.1f, 0.42f, 0.01f}, 0.36f, 0xFFE28A);
    // Smaller z is nearer to the viewer, so the mountains at 0 cover the sun at 0.01.
    add(Shapes::Cone(), {-0.22f, 0.2f, 0}, {0.72f, 0.4f, flat}, 0x7A3B5E);
    add(Shapes::Cone(), {0.3f, 0.14f, 0}, {0.6f, 0.28f, flat}, 0x4E2A52);
    // The fountain's crystal
    corner.x += distance;
    add(Shapes::Box(), {0, 0.36f, 0}, {0.36f, 0.36f, flat}, 0x35C2B4, 45);
    add(Shapes::Box(), {-0.04f, 0.4f, -0.01f}, {0.16f, 0.16f, flat}, 0xD6FFF6, 45);
    // An island with a tree
    corner.x += distance;
    add(Shapes::Box(), {0, 0.12f, 0}, {0.8f, 0.12f, flat}, 0x5FB04C);
    add(Shapes::Cone(), {0, 0.03f, 0.01f}, {0.6f, 0.14f, flat}, 0x7A5238, 180);
    add(Shapes::Box(), {0.1f, 0.28f, 0}, {0.06f, 0.22f, flat}, 0x6B4630);
    disc({0.1f, 0.46f, 0}, 0.3f, 0xFFB3D1);
    // Crossed swords
    corner.x += distance;
    for (const float side : {-1.f, 1.f}) {
        // The blades lie 0.01 before and behind the middle, so that they do not flicker where they
        // cross.
        add(Shapes::Box(), {side * 0.04f, 0.38f, side * 0.01f}, {0.07f, 0.6f, flat}, 0xFFFFFF, side * 45);
        add(Shapes::Box(), {side * 0.2f, 0.2f, 0}, {0.2f, 0.06f, flat}, 0x241B40, side * 45);
    }
    AddRenderer(AddGroup(wall, "Pictures", first), art.Build(), {Colors().white}).castsShadow = false;
}

// Height of the roof's floor above the ground. Ramp, stairs, ladder and landings all end at it.
constexpr float terrace = 3.5f;

void BuildLounge(SceneObject& house) {
    Add(house, Colors().planks, {.base = {0, -0.03f, 0}, .size = {15.2f, 0.06f, 6.6f}, .isSolid = false});
    Add(house, Colors().pink,
        {.base = {0, 0, -0.6f}, .size = {4.6f, 0.05f, 2.6f}, .form = Form::Column, .isSolid = false});
    AddBench(house, {-5, 0, 2.6f}, 180, Colors().pink);
    AddBench(house, {5, 0, 2.6f}, 180, Colors().teal);
    AddBench(house, {-6.9f, 0, 0}, 90, Colors().teal);
    AddBench(house, {6.9f, 0, 0}, -90, Colors().pink);
    Add(house, Colors().navy, {.base = {0, 0, 2.2f}, .size = {4.4f, 1, 0.7f}});
    Add(house, Colors().wood, {.base = {0, 1, 2.15f}, .size = {4.7f, 0.08f, 0.95f}});
    const MaterialRef pictures[] = {Colors().orange, Colors().yellow, Colors().teal, Colors().pink};
    for (int i = 0; i < 4; ++i) {
        const float x = -6 + 4 * float(i);
        Add(house, Colors().white, {.base = {x, 1.35f, 3.17f}, .size = {1.5f, 1, 0.06f}, .isSolid = false});
        Add(house, pictures[i], {.base = {x, 1.45f, 3.12f}, .size = {1.3f, 0.8f, 0.06f}, .isSolid = false});
        // The balls reach 3.24 m, a little into the ceiling at 3.2 m, so that no gap shows. They
        // only glow; the room's light comes from the single lamp added last.
        Add(house, Colors().lamp, {.base = {x, 2.9f, 0}, .size = Vector3(0.34f), .form = Form::Ball, .isSolid = false});
    }
    // Start and distance repeat the frames' x, which is -6 + 4 * i. At 3.07 the pictures lie just
    // before the coloured boards, whose front is at 3.09.
    PaintPictures(house, {-6, 1.5f, 3.07f}, 4);
    AddLamp(house, {0, 2.3f, 0}, Color::Rgb(0xFFD9A0), 1.4f, 10);
}

/// A lounge below, a terrace on the roof, and three ways up: a ramp, stairs and a ladder.
void BuildClubHouse(SceneObject& place) {
    SceneObject& house = AddGroup(place, "Club House", {0, 0, 17.5f});
    constexpr float height = 3.2f;
    // The two low walls in front leave the doorway between them. Above them the glass fills the
    // space from 0.9 to 2.5 m, where the beam over the whole front begins.
    const Block walls[] = {{{0, 0, 3.4f}, {16, height, 0.4f}},     {{-7.8f, 0, 0}, {0.4f, height, 6.4f}},
                           {{7.8f, 0, 0}, {0.4f, height, 6.4f}},   {{-5.2f, 0, -3.2f}, {5.6f, 0.9f, 0.4f}},
                           {{5.2f, 0, -3.2f}, {5.6f, 0.9f, 0.4f}}, {{0, 2.5f, -3.2f}, {16, 0.7f, 0.4f}}};
    for (const Block& wall : walls) Add(house, Colors().wall, wall);
    for (float x : {-7.7f, -2.2f, 2.2f, 7.7f}) {
        Add(house, Colors().teal, {.base = {x, 0, -3.25f}, .size = {0.45f, height, 0.55f}});
    }
    for (float x : {-4.95f, 4.95f}) {
        Add(house, Colors().glass, {.base = {x, 0.9f, -3.2f}, .size = {5, 1.6f, 0.1f}});
        AddFlowers(house, {x, 0, -3.75f}, {4.6f, 0, 0.6f});
    }
    AddLetters(house, "CLUB", Colors().navy, {0, 2.58f, -3.42f}, 0.55f);
    BuildLounge(house);

    // The slab stops at 3.48 m and the planks go up to 3.5 m, so one walks exactly at the height
    // of terrace and the two tops do not share a plane.
    Add(house, Colors().orange, {.base = {0, height, 0}, .size = {17, terrace - height - 0.02f, 7.6f}});
    Add(house, Colors().planks, {.base = {0, terrace - 0.04f, 0}, .size = {16.6f, 0.04f, 7.2f}});
    // The front railing has a gap from 5.9 to 7.3 m, centred on the ladder at 6.6 m. The sides
    // have no railing, since ramp and stairs arrive there.
    const Block railings[] = {{{0, terrace, 3.7f}, {17, 0.7f, 0.12f}},
                              {{-1.3f, terrace, -3.7f}, {14.4f, 0.7f, 0.12f}},
                              {{7.9f, terrace, -3.7f}, {1.2f, 0.7f, 0.12f}}};
    for (const Block& railing : railings) Add(house, Colors().white, railing);
    for (float x : {-4.5f, 4.5f}) Add(house, Colors().navy, {.base = {x, terrace, 3.7f}, .size = {0.2f, 4.2f, 0.2f}});
    Add(house, Colors().navy, {.base = {0, terrace + 1.95f, 3.7f}, .size = {9, 0.15f, 0.2f}});
    // The letters stand on the beam, whose top is at terrace + 2.1, and end level with the posts
    // at terrace + 4.2.
    AddLetters(house, "HALVEX", Colors().pink, {0, terrace + 2.1f, 3.45f}, 2.1f);
    AddTable(house, {-5, terrace, 0.4f}, Colors().yellow);
    AddTable(house, {5, terrace, 0.8f}, Colors().pink);
    AddBench(house, {0, terrace, 3}, 180, Colors().teal);
    for (float x : {-8.2f, 8.2f}) Add(house, Colors().metal, {.base = {x, terrace, 3.5f}, .size = {0.1f, 2.6f, 0.1f}});
    AddGarland(house, {-8.2f, terrace + 2.6f, 3.5f}, {8.2f, terrace + 2.6f, 3.5f});

    AddLadder(house, Colors().metal, {6.6f, 0, -3.86f}, terrace, 0);
    // Rises 3.5 m over 9 m, about 21 degrees. It ends at z = 2.7, where the landing on the next
    // line begins; from there one steps sideways onto the roof, whose edge is at x = -8.5.
    Add(house, Colors().planks, {.base = {-9.6f, 0, -1.8f}, .size = {2.2f, terrace, 9}, .form = Form::Ramp});
    Add(house, Colors().stone, {.base = {-9.6f, 0, 3.2f}, .size = {2.2f, terrace, 1}});
    // The stairs end at z = 2.675, exactly where their own landing starts. Whoever changes one
    // length has to move the centres too, or a gap opens.
    AddStairs(house, Colors().stone, {.base = {9.6f, 0, -1.375f}, .size = {2.2f, terrace, 8.1f}});
    Add(house, Colors().stone, {.base = {9.6f, 0, 3.3f}, .size = {2.2f, terrace, 1.25f}});
}

/// Boxes to jump up on, each higher than the last, to a place with a view.
void BuildClimb(SceneObject& place) {
    SceneObject& climb = AddGroup(place, "Climb", {16.5f, 0, 1});
    const MaterialRef colors[] = {Colors().yellow, Colors().orange, Colors().pink, Colors().teal, Colors().navy};
    // The tops rise by 0.8 m from box to box, up to 4 m, and the gaps between neighbours are 1 m
    // at most. Players must be able to jump that, or the way up ends.
    const Block boxes[] = {{{-2.5f, 0, -3}, {1.8f, 0.8f, 1.8f}},
                           {{0, 0, -3.6f}, {1.8f, 1.6f, 1.8f}},
                           {{2.7f, 0, -3}, {1.8f, 2.4f, 1.8f}},
                           {{3.4f, 0, -0.2f}, {1.8f, 3.2f, 1.8f}},
                           {{3, 0, 3.4f}, {4, 4, 4}}};
    for (int i = 0; Block box : boxes) {
        const float top = box.size.y;
        // The box gives up 0.12 m for its white cover, so the height to jump stays as listed: the
        // first is 0.68 m plus 0.12 m. The loop works on a copy, so the table can be const.
        box.size.y = top - 0.12f;
        Add(climb, colors[i++], box);
        Add(climb, Colors().white,
            {.base = box.base + Up * box.size.y, .size = {box.size.x + 0.1f, 0.12f, box.size.z + 0.1f}});
    }
    AddBench(climb, {3, 4, 4.6f}, 180, Colors().yellow);
    Add(climb, Colors().metal, {.base = {4.6f, 4, 4.9f}, .size = {0.08f, 3, 0.08f}, .form = Form::Column});
    Add(climb, Colors().pink, {.base = {3.9f, 6.1f, 4.9f}, .size = {1.3f, 0.8f, 0.04f}, .isSolid = false});
    // A tunnel that can only be passed crouching.
    Add(climb, Colors().teal, {.base = {-2.2f, 1.5f, 3.4f}, .size = {2.4f, 0.35f, 4}});
    // The walls leave a passage 1.6 m wide and 1.5 m high.
    for (float x : {-3.2f, -1.2f}) Add(climb, Colors().navy, {.base = {x, 0, 3.4f}, .size = {0.4f, 1.5f, 4}});
}

void BuildMarket(SceneObject& place) {
    // The turn lays the row along the island's edge and points the stalls' fronts, at +z, to the
    // middle.
    SceneObject& market = AddGroup(place, "Market", {-17.5f, 0, 1.5f}, 90);
    const MaterialRef colors[] = {Colors().pink, Colors().teal, Colors().orange};
    for (int stall = 0; stall < 3; ++stall) {
        SceneObject& stand = AddGroup(market, "Stall", {4.4f * float(stall - 1), 0, -1.6f});
        // The same number picks the stall that is opened here, its colour and its goods, so colors
        // and the array of functions below have to keep this order.
        OpenStall(stand, stall);
        Add(stand, Colors().wood, {.size = {3.2f, 1, 0.9f}});
        Add(stand, colors[stall], {.base = {0, 0.25f, 0.46f}, .size = {3, 0.5f, 0.04f}, .isSolid = false});
        for (float x : {-1.5f, 1.5f}) Add(stand, Colors().white, {.base = {x, 0, -0.3f}, .size = {0.1f, 2.6f, 0.1f}});
        for (int stripe = 0; stripe < 6; ++stripe) {
            const Block awning{
                .base = {0.56f * (float(stripe) - 2.5f), 2.45f, 0.25f}, .size = {0.56f, 0.07f, 1.9f}, .isSolid = false};
            // Six stripes of 0.56 m make an awning 3.36 m wide; the tilt lowers its front edge.
            Add(stand, stripe % 2 ? Colors().white : colors[stall], awning).SetLocalRotation(Euler(16, 0, 0));
        }
        // The functions can share an array only while their signatures are the same. Up puts the
        // goods on the counter, which is 1 m high.
        std::array{AddGifts, AddWeaponRack, AddFigurines}[stall](stand, Up);
        AddCrate(stand, {2.2f, 0, -0.4f}, 0.7f, 12.f * float(stall));
    }
}

/// Where players dance and meet.
void BuildDanceFloor(SceneObject& place) {
    SceneObject& floor = AddGroup(place, "Dance Floor", {-15.5f, 0, 10});
    const MaterialRef colors[] = {Colors().pink, Colors().yellow, Colors().teal, Colors().orange};
    constexpr int tiles = 5;
    for (int i = 0; i < tiles * tiles; ++i) {
        // Tiles of 1.04 m every 1.1 m leave joints of 6 cm. The count is odd, so that one tile is
        // in the middle and the outer ones are at 2.2 m on each side.
        const Vector3 base{1.1f * float(i % tiles - tiles / 2), -0.05f, 1.1f * float(i / tiles - tiles / 2)};
        // Adding the row shifts the colours by two from row to row: tile 0 has colour 0, tile 1
        // colour 1, and tile 5, beside tile 0 in the next row, (5 + 1) % 4 = 2. So no tile touches
        // one of its own colour, not even at a corner.
        Add(floor, colors[(i + i / tiles) % 4], {.base = base, .size = {1.04f, 0.12f, 1.04f}});
    }
    for (float x : {-3.2f, 3.2f}) {
        for (float z : {-3.2f, 3.2f}) Add(floor, Colors().white, {.base = {x, 0, z}, .size = {0.12f, 3, 0.12f}});
        // Each garland runs to the opposite corner, so the two cross above the middle.
        AddGarland(floor, {x, 3, -3.2f}, {-x, 3, 3.2f});
    }
    Add(floor, Colors().navy, {.base = {-3.6f, 0, 0}, .size = {0.8f, 1.1f, 2}});
    for (float z : {-1.8f, 1.8f}) Add(floor, Colors().metal, {.base = {-3.6f, 0, z}, .size = {0.8f, 1.6f, 0.8f}});
}

void BuildGate(SceneObject& place) {
    SceneObject& gate = AddGroup(place, "Gate", {0, 0, -21}, 180);  // behind every arrival's camera
    for (float x : {-3.2f, 3.2f}) {
        Add(gate, Colors().navy, {.base = {x, 0, 0}, .size = {0.9f, 4.6f, 0.9f}});
        Add(gate, Colors().pink, {.base = {x, 1.7f, -0.48f}, .size = {0.66f, 2.5f, 0.04f}, .isSolid = false});
        Add(gate, Colors().yellow, {.base = {x, 4.6f, 0}, .size = Vector3(0.8f), .form = Form::Ball, .isSolid = false});
    }
    Add(gate, Colors().teal, {.base = {0, 3.8f, 0}, .size = {7.6f, 0.9f, 0.6f}});
    AddLetters(gate, "HALVEX", Colors().white, {0, 3.97f, -0.34f}, 0.56f);
}

void AddModeGate(SceneObject& place, const Mode& mode, const Vector3& foot, float yaw) {
    SceneObject& gate = AddGroup(place, "Mode Gate", foot, yaw);
    const MaterialRef paint = Material::Make(mode.color);
    constexpr float height = 3.1f;  // so that the own name is below the gate's
    for (float x : {-1.1f, 1.1f}) Add(gate, Colors().white, {{x, 0, 0}, {0.3f, height, 0.5f}});
    Add(gate, paint, {{0, 0, 0.15f}, {1.9f, height, 0.15f}});
    Add(gate, Colors().navy, {Up * height, {2.8f, 0.65f, 0.6f}});
    AddDecor(gate, paint, {.base = {0, 0, -0.3f}, .size = {2.2f, 0.04f, 2.2f}, .form = Form::Column});
    // The text is centred on the beam, which spans 3.1 to 3.75 m, and 3 cm before its face so that
    // it is not hidden in it.
    AddLettering(gate, mode.name, {0, height + 0.32f, -0.33f}, 2.6f);
    AddSign(AddWorldCanvas(gate, "Sign", {0, 1.85f, 0.04f}), SpriteOf(mode.icon),
            Placement::At(Anchor::Center, {0, 0}, {240, 240}));
    // MakeUsable replaces tag and layer and adds a trigger, so a child gets them instead of the
    // gate. Its box covers the metre from z = -0.95 to 0.05, where a player stands in front of the
    // panel.
    SceneObject& step = AddGroup(gate, "Step", {0, 0, -0.45f});
    step.Add<ModeGate>([&](ModeGate& usable) {
        usable._popUpInteractions = MakeUsable(step, {2, 2.5f, 1}, mode.name);
        usable._gameMode = mode.type;
        // A mode without a hint leaves the component's own value in place.
        if (mode.lockHint) usable._lockHint = mode.lockHint;
    });
}

/// In view of arriving players, on both sides of the path.
void BuildModeGates(SceneObject& place) {
    // The angles turn the fronts towards the path, more so for the gate further out. Modes must
    // hold at least three entries.
    AddModeGate(place, Modes[0], {-4.2f, 0, -5.6f}, -16);
    AddModeGate(place, Modes[1], {4.2f, 0, -5.6f}, 16);
    AddModeGate(place, Modes[2], {7.8f, 0, -4.6f}, 24);
    // The basket's front is at +z and not at -z like the gates', so facing the arriving players
    // takes 150 degrees where a gate would need -30.
    AddWeaponsBasket(place, {-7.6f, 0, -4.8f}, 150);
}

}  // namespace

void Content::BuildLobbyPlace(SceneObject& place) {
    BuildGround(place);
    BuildEdge(place);
    BuildIslands(place);
    BuildFountain(place);
    BuildClubHouse(place);
    BuildClimb(place);
    BuildMarket(place);
    BuildDanceFloor(place);
    BuildGate(place);
    BuildModeGates(place);
    for (float x : {-1.f, 1.f}) {
        AddPlanter(place, {x * 10.4f, 0, 6.4f}, x < 0 ? Colors().blossom : Colors().leaves);
        for (float z : {-12.f, -16.5f}) AddLantern(place, {x * 8.8f, 0.1f, z});  // not before an arrival's camera
        // These stand on the bare paving at 0; the ones above stand on the lawns, 2 cm deep in the
        // grass.
        AddLantern(place, {x * 9.5f, 0, 9.5f});
    }
    AddTable(place, {11.2f, 0, -2.2f}, Colors().orange);
    AddTable(place, {-11.2f, 0, -2.2f}, Colors().teal);
}
