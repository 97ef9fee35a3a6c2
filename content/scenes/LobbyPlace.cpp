#include "content/scenes/LobbyPlace.h"

#include "content/scenes/Blocks.h"
#include "engine/draw/Patterns.h"
#include "engine/physics/Collider.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"
#include "game/world/Rotate.h"
#include "game/world/SurfaceZone.h"

using namespace engine;
using Content::Add;
using Content::Block;
using Content::Form;

namespace {

MaterialRef Paint(const char* name, uint32_t color, uint32_t glow = 0) {
    MaterialRef material = Material::Make(Color::Rgb(color), glow ? Color::Rgb(glow) : Color::Clear);
    material->name = name;
    return material;
}

MaterialRef Tiles(const char* name, uint32_t color, float perMetre) {
    MaterialRef material = Paint(name, color);
    material->SetMainTexture(Patterns::Tile());
    material->tilesByMetre = true;
    material->SetVector(SurfaceProperty::BaseMapWindow, {perMetre, perMetre, 0, 0});
    return material;
}

struct Paints {
    MaterialRef paving = Tiles("Paving", 0xE9DFCB, 0.5f), path = Tiles("Path", 0xF3B684, 1);
    MaterialRef grass = Paint("Grass", 0x7CC35A), leaves = Paint("Leaves", 0x4FA64A),
                blossom = Paint("Blossom", 0xF58FB4);
    MaterialRef wood = Paint("Wood", 0xB9824F), bark = Paint("Bark", 0x7C5638), stone = Paint("Stone", 0xCFC8BC);
    MaterialRef wall = Paint("Wall", 0xFBF3E4), navy = Paint("Navy", 0x2C3E66), teal = Paint("Teal", 0x24A79A);
    MaterialRef orange = Paint("Orange", 0xF2803A), yellow = Paint("Yellow", 0xFFCB3D), pink = Paint("Pink", 0xEE6A94);
    MaterialRef white = Paint("White", 0xFFFFFF), metal = Paint("Metal", 0x5A6478);
    MaterialRef lamp = Paint("Lamp", 0xFFE9B0, 0xFFD98A), crystal = Paint("Crystal", 0x7DF3FF, 0x35C8E6);
    MaterialRef water = [] {
        MaterialRef material = Material::Make(Color::Rgb(0x3FC1E8, 0.62f));
        material->name = "Water";
        return material;
    }();
    MaterialRef glass = [] {
        MaterialRef material = Material::Make(Color::Rgb(0xA9E6FF, 0.35f));
        material->name = "Glass";
        return material;
    }();
};

const Paints& Colors() {
    static const auto& paints = *new Paints;
    return paints;
}

SceneObject& Group(SceneObject& place, const char* name, const Vector3& position = Zero, float yaw = 0) {
    SceneObject& group = SceneObject::Create(name, &place);
    group.SetLocalPose(position, Euler(0, yaw, 0));
    return group;
}

// Furniture

void AddTree(SceneObject& place, const Vector3& foot, float size, const MaterialRef& crown) {
    SceneObject& tree = Group(place, "Tree", foot, foot.x * 40);
    Add(tree, Colors().bark, {.size = Vector3(0.36f, 2.2f, 0.36f) * size, .form = Form::Column});
    const Block leaves[] = {{{0, 1.7f, 0}, {2.5f, 1.9f, 2.5f}},
                            {{0.6f, 2.6f, 0.35f}, {1.7f, 1.5f, 1.7f}},
                            {{-0.55f, 2.5f, -0.3f}, {1.8f, 1.6f, 1.8f}}};
    for (Block ball : leaves) {
        ball.base *= size;
        ball.size *= size;
        ball.form = Form::Ball;
        ball.isSolid = false;
        Add(tree, crown, ball);
    }
}

void AddPlanter(SceneObject& place, const Vector3& foot, const MaterialRef& crown) {
    Add(place, Colors().stone, {.base = foot, .size = {2.6f, 0.45f, 2.6f}});
    Add(place, Colors().grass, {.base = foot + Up * 0.45f, .size = {2.2f, 0.06f, 2.2f}, .isSolid = false});
    AddTree(place, foot + Up * 0.4f, 1, crown);
}

void AddBench(SceneObject& place, const Vector3& foot, float yaw, const MaterialRef& color) {
    SceneObject& bench = Group(place, "Bench", foot, yaw);
    Add(bench, color, {.base = {0, 0.4f, 0}, .size = {1.9f, 0.1f, 0.5f}});
    Add(bench, color, {.base = {0, 0.55f, -0.24f}, .size = {1.9f, 0.42f, 0.08f}});
    for (float side : {-0.75f, 0.75f}) Add(bench, Colors().metal, {.base = {side, 0, 0}, .size = {0.1f, 0.4f, 0.45f}});
}

void AddTable(SceneObject& place, const Vector3& foot, const MaterialRef& shade) {
    SceneObject& table = Group(place, "Table", foot);
    Add(table, Colors().white, {.base = {0, 0.72f, 0}, .size = {1.2f, 0.07f, 1.2f}, .form = Form::Column});
    Add(table, Colors().metal, {.size = {0.09f, 2.5f, 0.09f}, .form = Form::Column});
    Add(table, shade, {.base = {0, 2.25f, 0}, .size = {2.7f, 0.6f, 2.7f}, .form = Form::Cone, .isSolid = false});
    for (float yaw : {30.f, 150.f, 270.f}) {
        const Vector3 seat = Euler(0, yaw, 0) * Vector3(0, 0, 1.05f);
        Add(table, shade, {.base = seat, .size = {0.42f, 0.45f, 0.42f}, .form = Form::Column});
    }
}

void AddLantern(SceneObject& place, const Vector3& foot) {
    Add(place, Colors().navy, {.base = foot, .size = {0.5f, 0.25f, 0.5f}});
    Add(place, Colors().navy, {.base = foot, .size = {0.12f, 3, 0.12f}, .form = Form::Column});
    Add(place, Colors().lamp, {.base = foot + Up * 3.f, .size = Vector3(0.42f), .form = Form::Ball, .isSolid = false});
    Add(place, Colors().navy,
        {.base = foot + Up * 3.36f, .size = {0.5f, 0.12f, 0.5f}, .form = Form::Cone, .isSolid = false});
}

// Places

void BuildGround(SceneObject& place) {
    constexpr float half = 24;
    Add(place, Colors().paving, {.base = {0, -1, 0}, .size = {half * 2, 1, half * 2}});
    // Ways from the gate to the fountain and on, and lawns in the corners.
    Add(place, Colors().path, {.base = {0, -0.06f, -12}, .size = {4, 0.08f, 20}, .isSolid = false});
    Add(place, Colors().path,
        {.base = {0, -0.06f, 2}, .size = {13, 0.085f, 13}, .form = Form::Column, .isSolid = false});
    for (float x : {-1.f, 1.f}) {
        Add(place, Colors().path, {.base = {x * 12, -0.06f, 2}, .size = {12, 0.08f, 3.4f}, .isSolid = false});
        Add(place, Colors().grass, {.base = {x * 14.5f, -0.05f, -13.5f}, .size = {15, 0.17f, 17}});
        for (float z : {-7.5f, -19.5f}) {
            AddTree(place, {x * (11 + z * -0.3f), 0.1f, z}, 1.1f, z < -10 ? Colors().leaves : Colors().blossom);
        }
    }
    // The edge: a hedge, and a border that nobody jumps over.
    for (float side : {-1.f, 1.f}) {
        const float edge = side * (half - 0.4f);
        Add(place, Colors().leaves, {.base = {edge, 0, 0}, .size = {0.8f, 1.1f, half * 2}});
        Add(place, Colors().leaves, {.base = {0, 0, edge}, .size = {half * 2, 1.1f, 0.8f}});
        Content::AddBorder(place, {side * half, 0, 0}, {0.6f, 14, half * 2});
        Content::AddBorder(place, {0, 0, side * half}, {half * 2, 14, 0.6f});
    }
    // The rock that all of it floats on, and others far away.
    Add(place, Colors().bark, {.base = {0, -7, 0}, .size = {44, 6, 44}, .isSolid = false});
    struct Island {
        Vector3 position;
        float size;
    };
    for (auto [position, size] : {Island{{-62, -6, 58}, 22}, Island{{55, 4, 74}, 16}, Island{{78, -12, 8}, 20},
                                  Island{{-80, 2, -6}, 15}, Island{{16, 14, 110}, 14}}) {
        Add(place, Colors().grass,
            {.base = position, .size = {size, 1.4f, size}, .form = Form::Column, .isSolid = false});
        Add(place, Colors().bark,
            {.base = position - Up * size * 0.5f,
             .size = {size * 0.8f, size * 0.5f, size * 0.8f},
             .form = Form::Column,
             .isSolid = false});
        AddTree(place, position + Up * 1.3f, size * 0.2f, Colors().leaves);
    }
}

void BuildFountain(SceneObject& place) {
    SceneObject& fountain = Group(place, "Fountain", {0, 0, 2});
    constexpr int stones = 16;
    constexpr float radius = 3.9f;
    for (int i = 0; i < stones; ++i) {
        const float yaw = 360.f * float(i) / stones;
        Add(fountain, i % 2 ? Colors().white : Colors().stone,
            {.base = Euler(0, yaw, 0) * Vector3(0, 0, radius), .size = {1.6f, 0.28f, 0.5f}, .yaw = yaw});
    }
    Add(fountain, Colors().water, {.size = {7.6f, 0.18f, 7.6f}, .form = Form::Column, .isSolid = false});
    SceneObject& basin = Group(fountain, "Basin", {0, 0.1f, 0});
    basin.Add<BoxCollider>([](BoxCollider& box) {
        box.isTrigger = true;
        box.SetSize({5.6f, 0.2f, 5.6f});
    });
    auto& zone = basin.Add<TriggerZone>();
    auto& surface = basin.Add<SurfaceZone>();
    surface._type = SurfaceType::Water;
    surface._zones = {zone};

    Add(fountain, Colors().stone, {.size = {1.9f, 0.55f, 1.9f}, .form = Form::Column});
    Add(fountain, Colors().white, {.base = {0, 0.55f, 0}, .size = {1.2f, 0.4f, 1.2f}, .form = Form::Column});
    SceneObject& crystal = Group(fountain, "Crystal", {0, 2.5f, 0});
    crystal.Add<Rotate>()._rotateVelocity = {0, 35, 0};
    Add(crystal, Colors().crystal, {.size = {1.1f, 1.3f, 1.1f}, .form = Form::Cone, .isSolid = false});
    SceneObject& lower =
        Add(crystal, Colors().crystal, {.size = {1.1f, 1.3f, 1.1f}, .form = Form::Cone, .isSolid = false});
    lower.SetLocalPose({0, -0.65f, 0}, Euler(180, 0, 0));
    Content::AddLamp(fountain, {0, 2.6f, 0}, Color::Rgb(0x6FE9FF), 1.3f, 9);

    SceneObject& spray = Group(fountain, "Spray", {0, 1, 0});
    spray.SetLocalRotation(Euler(-90, 0, 0));
    spray.Add<ParticleSystem>([](ParticleSystem& system) {
        ParticleSettings& drops = system.settings;
        drops.isLooping = drops.prewarm = true;
        drops.rate = 70;
        drops.startLifetime = {0.7f, 0.95f};
        drops.startSpeed = {3.4f, 4.4f};
        drops.startSize = {0.08f, 0.2f};
        drops.startColor = Color::Rgb(0xE8FAFF, 0.8f);
        drops.angle = 24;
        drops.gravity = 0.9f;
    });
    auto drop = std::make_shared<Material>(Shader::Find("Unlit"));
    drop->SetMainTexture(Patterns::SoftDot());
    drop->surface = Surface::Transparent;
    spray.Get<ParticleSystem>()->Renderer().sharedMaterials = {drop};

    for (float yaw : {45.f, 135.f, 225.f, 315.f}) {
        AddBench(fountain, Euler(0, yaw, 0) * Vector3(0, 0, 7.2f), yaw + 180, Colors().wood);
    }
}

/// One walks on them as on a ramp, which is smoother.
void AddStairs(SceneObject& place, const Vector3& base, const Vector3& size) {
    constexpr int steps = 18;
    const float depth = size.z / steps;
    for (int i = 0; i < steps; ++i) {
        Add(place, i % 2 ? Colors().stone : Colors().white,
            {.base = base + Vector3(0, 0, depth * (float(i) + 0.5f) - size.z / 2),
             .size = {size.x, size.y * float(i + 1) / steps, depth},
             .isSolid = false});
    }
    Add(place, Colors().stone, {.base = base, .size = size, .form = Form::Ramp}).Get<Renderer>()->SetEnabled(false);
}

void BuildClubHouse(SceneObject& place) {
    SceneObject& house = Group(place, "Club House", {0, 0, 17.5f});
    constexpr float height = 3.2f, roof = 0.3f;
    const Block walls[] = {{{0, 0, 3.4f}, {16, height, 0.4f}},     {{-7.8f, 0, 0}, {0.4f, height, 6.4f}},
                           {{7.8f, 0, 0}, {0.4f, height, 6.4f}},   {{-5.2f, 0, -3.2f}, {5.6f, 0.9f, 0.4f}},
                           {{5.2f, 0, -3.2f}, {5.6f, 0.9f, 0.4f}}, {{0, 2.5f, -3.2f}, {16, 0.7f, 0.4f}}};
    for (const Block& wall : walls) Add(house, Colors().wall, wall);
    for (float x : {-7.7f, -2.2f, 2.2f, 7.7f})
        Add(house, Colors().teal, {.base = {x, 0, -3.25f}, .size = {0.45f, height, 0.55f}});
    for (float x : {-4.95f, 4.95f}) Add(house, Colors().glass, {.base = {x, 0.9f, -3.2f}, .size = {5, 1.6f, 0.1f}});
    Add(house, Colors().orange, {.base = {0, height, 0}, .size = {17, roof, 7.6f}});
    Add(house, Colors().yellow, {.base = {0, 2.62f, -3.45f}, .size = {4, 0.5f, 0.12f}, .isSolid = false});
    Add(house, Colors().path, {.base = {0, -0.03f, 0}, .size = {15.2f, 0.06f, 6.6f}, .isSolid = false});

    // The lounge
    AddBench(house, {-5, 0, 2.6f}, 180, Colors().pink);
    AddBench(house, {5, 0, 2.6f}, 180, Colors().teal);
    Add(house, Colors().navy, {.base = {0, 0, 2.4f}, .size = {4.4f, 1, 0.7f}});
    Add(house, Colors().wood, {.base = {0, 1, 2.35f}, .size = {4.7f, 0.08f, 0.95f}});
    for (float x : {-5.f, 0.f, 5.f}) {
        Add(house, Colors().lamp, {.base = {x, 2.62f, 0}, .size = Vector3(0.4f), .form = Form::Ball, .isSolid = false});
    }
    Content::AddLamp(house, {0, 2.3f, 0}, Color::Rgb(0xFFD9A0), 1.4f, 10);

    // The terrace: up the ramp, the stairs or the ladder.
    constexpr float top = height + roof;
    const Block railings[] = {{{0, top, 3.7f}, {17, 0.7f, 0.12f}},
                              {{-1.3f, top, -3.7f}, {14.4f, 0.7f, 0.12f}},
                              {{7.9f, top, -3.7f}, {1.2f, 0.7f, 0.12f}}};
    for (const Block& railing : railings) Add(house, Colors().white, railing);
    AddTable(house, {-5, top, 0}, Colors().yellow);
    AddTable(house, {5, top, 0}, Colors().pink);
    Content::AddLadder(house, Colors().metal, {6.6f, 0, -3.86f}, top, 0);
    Add(house, Colors().stone, {.base = {-9.6f, 0, -1.8f}, .size = {2.2f, top, 9}, .form = Form::Ramp});
    Add(house, Colors().stone, {.base = {-9.6f, 0, 3.2f}, .size = {2.2f, top, 1}});
    AddStairs(house, {9.6f, 0, -1.375f}, {2.2f, top, 8.1f});
    Add(house, Colors().stone, {.base = {9.6f, 0, 3.3f}, .size = {2.2f, top, 0.9f}});
}

/// Boxes to jump up on, each higher than the last, to a place with a view.
void BuildClimb(SceneObject& place) {
    SceneObject& climb = Group(place, "Climb", {16.5f, 0, 1});
    const MaterialRef colors[] = {Colors().yellow, Colors().orange, Colors().pink, Colors().teal, Colors().navy};
    const Block boxes[] = {{{-2.5f, 0, -3}, {1.8f, 0.8f, 1.8f}},
                           {{0, 0, -3.6f}, {1.8f, 1.6f, 1.8f}},
                           {{2.7f, 0, -3}, {1.8f, 2.4f, 1.8f}},
                           {{3.4f, 0, -0.2f}, {1.8f, 3.2f, 1.8f}},
                           {{3, 0, 3.4f}, {4, 4, 4}}};
    for (int i = 0; const Block& box : boxes) Add(climb, colors[i++], box);
    AddBench(climb, {3, 4, 4.6f}, 180, Colors().white);
    Add(climb, Colors().metal, {.base = {4.6f, 4, 4.9f}, .size = {0.08f, 3, 0.08f}, .form = Form::Column});
    Add(climb, Colors().pink, {.base = {3.9f, 6.1f, 4.9f}, .size = {1.3f, 0.8f, 0.04f}, .isSolid = false});
    // A pipe that one only gets through on one's knees.
    Add(climb, Colors().teal, {.base = {-2.2f, 1.15f, 3}, .size = {2.4f, 0.5f, 4}});
    for (float x : {-3.2f, -1.2f}) Add(climb, Colors().navy, {.base = {x, 0, 3}, .size = {0.4f, 1.15f, 4}});
}

void BuildMarket(SceneObject& place) {
    SceneObject& market = Group(place, "Market", {-17.5f, 0, 1.5f}, 90);
    const MaterialRef colors[] = {Colors().pink, Colors().teal, Colors().orange};
    for (int stall = 0; stall < 3; ++stall) {
        SceneObject& stand = Group(market, "Stall", {4.4f * float(stall - 1), 0, -1.6f});
        Add(stand, Colors().wood, {.size = {3.2f, 1, 0.9f}});
        Add(stand, colors[stall], {.base = {0, 0.25f, 0.46f}, .size = {3, 0.5f, 0.04f}, .isSolid = false});
        for (float x : {-1.5f, 1.5f}) Add(stand, Colors().white, {.base = {x, 0, -0.3f}, .size = {0.1f, 2.6f, 0.1f}});
        for (int stripe = 0; stripe < 6; ++stripe) {
            SceneObject& awning = Add(stand, stripe % 2 ? Colors().white : colors[stall],
                                      {.base = {0.56f * (float(stripe) - 2.5f), 2.45f, 0.25f},
                                       .size = {0.56f, 0.07f, 1.9f},
                                       .isSolid = false});
            awning.SetLocalRotation(Euler(16, 0, 0));
        }
        for (int i = 0; i < 3; ++i) {
            Add(stand, colors[(stall + i) % 3],
                {.base = {float(i) - 1, 1, 0}, .size = Vector3(0.34f), .yaw = 20.f * float(i), .isSolid = false});
        }
    }
}

void BuildGate(SceneObject& place) {
    SceneObject& gate = Group(place, "Gate", {0, 0, -18});
    for (float x : {-3.2f, 3.2f}) {
        Add(gate, Colors().navy, {.base = {x, 0, 0}, .size = {0.9f, 4.6f, 0.9f}});
        Add(gate, Colors().pink, {.base = {x, 1.7f, 0.48f}, .size = {0.66f, 2.5f, 0.04f}, .isSolid = false});
        Add(gate, Colors().yellow, {.base = {x, 4.6f, 0}, .size = Vector3(0.8f), .form = Form::Ball, .isSolid = false});
    }
    Add(gate, Colors().teal, {.base = {0, 3.9f, 0}, .size = {7.6f, 0.7f, 0.6f}});
    Add(gate, Colors().yellow, {.base = {0, 4.05f, 0.32f}, .size = {4, 0.36f, 0.04f}, .isSolid = false});
}

}  // namespace

void Content::BuildLobbyPlace(SceneObject& place) {
    BuildGround(place);
    BuildFountain(place);
    BuildClubHouse(place);
    BuildClimb(place);
    BuildMarket(place);
    BuildGate(place);
    for (float x : {-1.f, 1.f}) {
        AddPlanter(place, {x * 5.5f, 0, -5.5f}, x < 0 ? Colors().blossom : Colors().leaves);
        for (float z : {-9.f, -15.f}) AddLantern(place, {x * 2.6f, 0, z});
        AddLantern(place, {x * 9, 0, 9.5f});
    }
    AddTable(place, {-9.5f, 0, 7}, Colors().teal);
    AddTable(place, {9, 0, -3}, Colors().orange);
}
