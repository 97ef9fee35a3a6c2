/*
 * Builds the lasting effects out of particle streams, meshes and triggers. Fire is two streams and
 * a looping sound on the given object. A smoke cloud is an inactive object with an opaque ball, a
 * camera-facing picture of billows, an occluder and a trigger, all handed to a SmokeZone. These
 * parts are sized for a cloud of radius 1 and hang below or on the cloud object, whose scale then
 * sets the real size.
 */
#include "content/effects/FireAndSmoke.h"

#include "content/Meshes.h"
#include "content/effects/EffectSounds.h"
#include "engine/Engine.h"
#include "engine/physics/Layers.h"
#include "engine/render/SceneGeometry.h"
#include "engine/render/meshes/Shapes.h"
#include "game/weapons/views/effects/SmokeZone.h"
#include "game/world/zones/TriggerZoneShooter.h"

using namespace engine;
using namespace EffectPictures;

namespace Effects {

// As a share of the cloud's radius. The ball, the occluder and the billow picture all derive from
// it, so they stay matched when it changes.
constexpr float coreRadius = 0.8f;

/// A picture of billowing smoke before the core, whatever side one looks from. A single layer, since each costs much
/// without a GPU.
class BillowRenderer : public Renderer {
    void Describe(SceneGeometry& scene) const override {
        const Vector3& middle = Object().Position();
        const float radius = Object().WorldScale().x, time = float(Time::Now());
        const Vector3 toEye = scene.view.position - middle;
        // The sine is that of the angle between the line to the middle and the edge of the core as
        // the eye sees it. It passes 0.97 when the eye is nearer than about 0.82 of the radius,
        // close to the core or in it; returning then also keeps the square root below away from
        // zero and negative numbers.
        const float distance = Length(toEye), sine = coreRadius * radius / distance;
        if (sine > 0.97f || !scene.Sees(middle, radius * 1.3f)) return;

        // The picture stands at this fraction of the way to the eye, which is just at the core's
        // front until the cap keeps it 15% of the distance away from the eye.
        const float nearer = std::min(sine, 0.85f), swell = 1.34f + 0.04f * std::sin(time * 0.9f);
        // Perspective is undone so that the picture covers the core's outline by the same margin
        // from any distance: swell / 0.8, about 1.68 times. With radius 1 at 4 m, sine is 0.2, the
        // outline is 0.65 wide from its middle at that plane, and half is about 1.09.
        const float half = radius * swell * (1 - nearer) / std::sqrt(1 - sine * sine);
        const Quaternion turn = LookRotation(-toEye) * Euler(0, 0, 9 * std::sin(time * 0.4f));
        const float side = std::sin(middle.x * 3) < 0 ? -1.f : 1.f;  // mirrors some, so that neighbours differ
        const Vector3 place = middle + toEye * nearer, x = turn * Right * half * side, y = turn * Up * half;
        const uint32_t white = Color::White.Packed();
        scene.BeginQuads(*this, place);
        scene.AddQuad({{place - x - y, {0, 1}, white},
                       {place - x + y, {0, 0}, white},
                       {place + x + y, {1, 0}, white},
                       {place + x - y, {1, 1}, white}});
    }
};

/// Equally round from any distance, since it decides who is hidden.
static MeshRef CoreMesh() {
    // Built at the first call and shared by all clouds, so changing the mesh would change each of
    // them.
    static const auto& mesh = *new MeshRef([] {
        auto ball = std::make_shared<Mesh>(Shapes::Sphere(40));
        ball->MeasureSize();
        return ball;
    }());
    return mesh;
}

/// Opaque: nothing shows through the cloud's core, not even name cards.
static MaterialRef CoreMaterial() {
    static const auto& material = *new MaterialRef([] {
        MaterialRef grey = Material::Make(Color::Rgb(0x404246), Color::Rgb(0x8A8D92));
        grey->shader = Shader::Find("Vertex Lit");
        return grey;
    }());
    return material;
}

// clang-format off
void AddFire(SceneObject& parent) {
    // Colour keys come first, then opacity keys. Flames start and end at zero opacity, so they
    // neither pop in nor out.
    const Gradient heat({{0, {1, 0.95f, 0.55f}}, {0.3f, {1, 0.68f, 0.12f}}, {0.7f, {0.98f, 0.3f, 0.05f}}, {1, {0.5f, 0.1f, 0.04f}}},
                        {{0, 0}, {0.12f, 0.95f}, {0.6f, 0.85f}, {1, 0}});
    ParticleSystem& flames = AddStream(parent, "Flames", 24, {.picture = Flame(), .colors = heat, .lifetime = {0.4f, 0.7f},
        .size = {0.6f, 0.95f}, .growth = {1, 0.5f}, .speed = {0, 0.3f}, .radius = 0.5f, .gravity = -0.45f});
    // Flattens the ball in which flames start into a low disc; AddSystem lets particles follow the
    // scale of the hierarchy.
    flames.Object().SetLocalScale({1, 0.2f, 1});
    flames.Object().SetLocalPosition(Up * 0.25f);
    const Gradient soot({{0, {0.2f, 0.17f, 0.15f}}}, {{0, 0}, {0.4f, 0.25f}, {1, 0}});
    AddStream(parent, "Soot", 1.5f, {.picture = Dust(), .colors = soot, .lifetime = 1.4f, .size = 0.7f, .growth = {0.6f, 1.8f},
        .radius = 0.3f, .gravity = -0.3f, .spin = 25});
    EffectSounds::AddLoop(parent, EffectSounds::Fire()).playOnEnable = true;
}

SmokeZone& AddSmokeCloud(SceneObject& parent) {
    // Created inactive so that the zone's fields are all set before anything in the cloud is
    // enabled. It is still inactive on return.
    SceneObject& cloud = SceneObject::CreateInactive("Cloud", &parent);
    SceneObject& ball = SceneObject::Create("Core", &cloud);
    // Twice the radius, since the scale sets the ball's diameter: 1.6 for a radius of 0.8.
    ball.SetLocalScale(Vector3(coreRadius * 2));
    MeshRenderer& core = Content::AddRenderer(ball, CoreMesh(), {CoreMaterial()});
    core.castsShadow = false;

    auto& billows = SceneObject::Create("Billows", &cloud).Add<BillowRenderer>();
    billows.SetSharedMaterial(FlatMaterial(Cloud(), false));

    auto& zone = cloud.Add<SmokeZone>();
    zone._triggerZone = AddTrigger(cloud, 1);
    zone._occluder = cloud.Add<Occluder>();
    zone._occluder->radius = coreRadius * 0.98f;  // the triangles lie a little within the ball
    zone._core = core;
    zone._renderers = {billows};
    return zone;
}
// clang-format on

TriggerZoneShooter& AddTrigger(SceneObject& parent, float radius) {
    // A child of its own, so that the layer set here leaves the parent's layer alone.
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
