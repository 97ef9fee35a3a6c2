/*
 * Defines the two templates for what a hit leaves on a surface. Each builder gets a root object,
 * and AddMark hangs a flat picture below it and puts the mark component on the root, wired to that
 * picture. The bullet hole also gets dust and sparks that burst as it is enabled. The root's
 * forward direction points into the surface, so pictures and bursts are moved backward to come out
 * of it.
 */
#include "content/effects/Marks.h"

#include "content/Meshes.h"
#include "content/effects/Particles.h"
#include "content/places/Buildings.h"
#include "engine/Engine.h"
#include "engine/render/meshes/Shapes.h"
#include "game/weapons/kinds/hits/HitMarks.h"

using namespace engine;
using namespace WeaponSpace;

namespace Effects {

namespace {

// Drawn before other transparent things, and sorted by kind, so that all marks of a kind are one draw call.
constexpr int splatOrder = -11, holeOrder = -10, dustOrder = -9, sparksOrder = -8;

// Makes a new material at each call. The builders keep the result in a static, without which marks
// of a kind would not share one and could not be drawn together.
MaterialRef Decal(const char* shader, const EffectPictures::Picture& picture, const Color& color) {
    auto material = std::make_shared<Material>(Shader::Find(shader));
    material->surface = Surface::Transparent;
    material->SetBaseColor(color);
    material->SetMainTexture(picture);
    return material;
}

template <class Mark>
Mark& AddMark(SceneObject& root, const MaterialRef& material, int sortingOrder) {
    // The offset has an object of its own, so a change to the model's pose or size leaves the gap
    // to the surface as it is.
    SceneObject& lift = SceneObject::Create("Lift", &root);
    lift.SetLocalPosition(-Forward * Content::AboveMarkings);
    SceneObject& model = SceneObject::Create("Model", &lift);
    MeshRenderer& renderer = Content::AddRenderer(model, Shapes::Quad(), {material});
    renderer.castsShadow = false;
    renderer.sortingOrder = sortingOrder;

    auto& mark = root.Add<Mark>();
    mark._markModel = model;
    mark._renderer = renderer;
    return mark;
}

void AddImpact(SceneObject& mark, std::string name, int count, int sortingOrder, const Spray& spray) {
    ParticleSystem& burst = AddBurst(mark, std::move(name), count, spray);
    // AddBurst turns playOnEnable off and may choose a sorting order, so both must be set after
    // it.
    burst.settings.playOnEnable = true;
    burst.Renderer().sortingOrder = sortingOrder;
    // Particles leave along the object's forward direction; the half turn makes the cone open away
    // from the surface, starting 5 cm in front of it.
    burst.Object().SetLocalPose(-Forward * 0.05f, Euler(0, 180, 0));
}

}  // namespace

// clang-format off
const Template bulletHole("Bullet hole", [](SceneObject& root) {
    static const auto& material = *new MaterialRef(Decal("Unlit", EffectPictures::Hole(), Color::Rgb(0x2A2724)));
    auto& mark = AddMark<HitMarkStandard>(root, material, holeOrder);
    mark._blinkTime = 0.35f;
    mark._blinkCurve = Curve::Linear(0, 0, 1, 1);
    mark._gradient = Gradient({{0, {1, 0.8f, 0.4f}}, {0.35f, {0.7f, 0.25f, 0.05f}}, {1, Zero}}, {{0, 1}});

    AddImpact(root, "Dust", 3, dustOrder, {.picture = EffectPictures::Dust(), .colors = Fading(0xD8D0C2, 0xB8B4AC, 0.55f),
        .lifetime = {0.3f, 0.55f}, .size = {0.18f, 0.28f}, .growth = {0.6f, 2}, .speed = {0.6f, 2}, .cone = 25, .drag = 5, .spin = 40});
    AddImpact(root, "Sparks", 6, sparksOrder, {.picture = EffectPictures::Drop(), .colors = Fading(0xFFF6C8, 0xFF9A2E, 1, 0.5f),
        .lifetime = {0.1f, 0.25f}, .size = 0.018f, .speed = {3, 6}, .cone = 60, .gravity = 1, .stretch = 0.03f});
});
// clang-format on

const Template paintSplat("Paint splat", [](SceneObject& root) {
    static const auto& material = *new MaterialRef(Decal("Lit", EffectPictures::Splats(), Color::White));
    AddMark<HitMarkPaintball>(root, material, splatOrder);
});

}  // namespace Effects
