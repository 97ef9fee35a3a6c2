#include "content/effects/FireAndSmoke.h"

#include "content/Meshes.h"
#include "content/effects/EffectSounds.h"
#include "engine/Engine.h"
#include "engine/physics/Layers.h"
#include "engine/render/meshes/Shapes.h"
#include "game/weapons/views/effects/SmokeZone.h"
#include "game/world/zones/TriggerZoneShooter.h"

using namespace engine;
using namespace EffectPictures;

namespace Effects {

constexpr float coreRadius = 0.75f;

struct Ball {
    Vector3 center;
    float radius;
};

/// One sphere, stretched over balls that lie around the origin: far fewer triangles than they have, and no overdraw.
static MeshRef SkinOf(const std::vector<Ball>& balls) {
    auto skin = std::make_shared<Mesh>(Shapes::Sphere(28));
    for (MeshVertex& vertex : skin->vertices) {
        const Vector3 way = vertex.normal;
        for (float farthest = 0; const Ball& ball : balls) {
            const float along = glm::dot(way, ball.center);
            const float halfChordSquared = ball.radius * ball.radius - SqrLength(ball.center - way * along);
            if (halfChordSquared < 0 || along + std::sqrt(halfChordSquared) < farthest) continue;
            farthest = along + std::sqrt(halfChordSquared);
            vertex.position = way * farthest;
            vertex.normal = Normalized(vertex.position - ball.center);
        }
    }
    skin->MeasureSize();
    return skin;
}

/// Billows around a ball, a little less than 1 in radius.
static MeshRef CloudMesh() {
    static const auto& mesh = *new MeshRef([] {
        std::vector<Ball> balls{{Zero, coreRadius}};
        Random chance(7);
        constexpr int billows = 22;
        for (int i = 0; i < billows; ++i) {
            const float y = 1 - 2 * (i + 0.5f) / billows, around = std::sqrt(1 - y * y), angle = i * 2.4f;
            const Vector3 way(std::cos(angle) * around, y, std::sin(angle) * around);
            balls.push_back({way * chance.Range(0.5f, 0.58f), chance.Range(0.33f, 0.4f)});
        }
        return SkinOf(balls);
    }());
    return mesh;
}

/// Opaque: nothing shows through the cloud's core, not even name cards.
static MaterialRef CloudMaterial() {
    static const auto& material = *new MaterialRef([] {
        MaterialRef grey = Material::Make(Color::Rgb(0x404246), Color::Rgb(0x8A8D92));
        grey->shader = Shader::Find("Vertex Lit");
        return grey;
    }());
    return material;
}

// clang-format off
void AddFire(SceneObject& parent) {
    const Gradient heat({{0, {1, 0.95f, 0.55f}}, {0.3f, {1, 0.68f, 0.12f}}, {0.7f, {0.98f, 0.3f, 0.05f}}, {1, {0.5f, 0.1f, 0.04f}}},
                        {{0, 0}, {0.12f, 0.95f}, {0.6f, 0.85f}, {1, 0}});
    ParticleSystem& flames = AddStream(parent, "Flames", 24, {.picture = Flame(), .colors = heat, .lifetime = {0.4f, 0.7f},
        .size = {0.7f, 1.15f}, .growth = {1, 0.55f}, .speed = {0, 0.3f}, .radius = 0.5f, .gravity = -0.45f});
    flames.Object().SetLocalScale({1, 0.2f, 1});
    flames.Object().SetLocalPosition(Up * 0.25f);
    const Gradient soot({{0, {0.2f, 0.17f, 0.15f}}}, {{0, 0}, {0.4f, 0.25f}, {1, 0}});
    AddStream(parent, "Soot", 1.5f, {.picture = Puff(), .colors = soot, .lifetime = 1.4f, .size = 0.7f, .growth = {0.6f, 1.8f},
        .radius = 0.3f, .gravity = -0.3f, .spin = 25});
    EffectSounds::AddLoop(parent, EffectSounds::Fire()).playOnEnable = true;
}

SmokeZone& AddSmokeCloud(SceneObject& parent) {
    SceneObject& cloud = SceneObject::CreateInactive("Cloud", &parent);
    MeshRenderer& core = Content::AddRenderer(cloud, CloudMesh(), {CloudMaterial()});
    core.castsShadow = false;

    const Gradient haze({{0, {0.74f, 0.76f, 0.79f}}}, {{0, 0}, {0.2f, 0.9f}, {0.7f, 0.9f}, {1, 0}});
    ParticleSystem& puffs = AddStream(cloud, "Puffs", 4.5f, {.picture = Puff(), .colors = haze, .lifetime = {2, 3},
        .size = {0.45f, 0.65f}, .growth = {0.9f, 1.15f}, .speed = {3.6f, 4}, .cone = 72, .drag = 4, .spin = 10});
    puffs.Object().SetLocalRotation(Euler(-90, 0, 0));
    puffs.settings.space = ParticleSpace::Local;
    puffs.settings.prewarm = true;

    auto& zone = cloud.Add<SmokeZone>();
    zone._triggerZone = AddTrigger(cloud, 1);
    zone._occluder = cloud.Add<Occluder>();
    zone._occluder->radius = coreRadius * 0.98f;  // the triangles lie a little within the ball
    zone._renderers = {core, puffs.Renderer()};
    return zone;
}
// clang-format on

TriggerZoneShooter& AddTrigger(SceneObject& parent, float radius) {
    SceneObject& object = SceneObject::Create("Trigger", &parent);
    object.SetLayer(Layers::Named("Ignore Weapons And Player"));
    auto& sphere = object.Add<SphereCollider>();
    sphere.isTrigger = true;
    sphere.SetRadius(radius);
    auto& zone = object.Add<TriggerZoneShooter>();
    zone._isActive = false;
    return zone;
}

}  // namespace Effects
