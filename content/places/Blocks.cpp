/*
 * Creates the scene objects that places are made of: blocks, decor, borders, zones, hit boxes,
 * ladders and lamps. Add is the centre: it makes an object, takes the block's size as its scale,
 * and gives it a shape, and a collider if it is solid. AddDecor and AddLadder go through it.
 * Borders, zones and hit boxes have no renderer, and give the size to their collider instead,
 * while their layer tells what they are for.
 */
#include "content/places/Blocks.h"

#include "content/Meshes.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Layers.h"
#include "engine/render/Light.h"
#include "engine/render/meshes/Shapes.h"
#include "game/weapons/kinds/hits/HitBox.h"

#include <numbers>

using namespace engine;

namespace {

MeshRef MeshOf(Content::Form form) {
    switch (form) {
        case Content::Form::Ramp: return Shapes::Wedge();
        case Content::Form::Column: return Shapes::Cylinder();
        case Content::Form::Cone: return Shapes::Cone();
        case Content::Form::Ball: return Shapes::Sphere();
        default: return Shapes::Box();
    }
}

/// The corners of a wedge, or of two rings above each other.
std::vector<Vector3> CornersOf(Content::Form form) {
    // Only the corners at z = 0.5 have an upper one, so the wedge rises towards its own +z, like a
    // ramp block.
    if (form == Content::Form::Ramp) {
        return {{-0.5f, -0.5f, -0.5f}, {0.5f, -0.5f, -0.5f}, {-0.5f, -0.5f, 0.5f},
                {0.5f, -0.5f, 0.5f},   {-0.5f, 0.5f, 0.5f},  {0.5f, 0.5f, 0.5f}};
    }
    // Round forms are approximated by 12 sides. Corner 3, at 90 degrees, is (0.5, 0.5, 0).
    constexpr int sides = 12;
    std::vector<Vector3> corners;
    for (int i = 0; i < sides; ++i) {
        const float angle = float(i) * 2 * std::numbers::pi_v<float> / sides;
        const Vector3 corner{std::sin(angle) * 0.5f, 0.5f, std::cos(angle) * 0.5f};
        corners.push_back(corner * Vector3(1, -1, 1));
        // The upper ring of a cone shrinks to its tip, so this point is added 12 times.
        corners.push_back(form == Content::Form::Cone ? Vector3(0, 0.5f, 0) : corner);
    }
    return corners;
}

void AddCollider(SceneObject& object, Content::Form form) {
    switch (form) {
        case Content::Form::Box: object.Add<BoxCollider>(); break;
        case Content::Form::Ball: object.Add<SphereCollider>(); break;
        // Ramps, columns and cones get a hull. Its points span -0.5 to 0.5, as the block's size is
        // in the object's scale.
        default: object.Add<ConvexCollider>([&](ConvexCollider& hull) { hull.SetPoints(CornersOf(form)); });
    }
}

}  // namespace

SceneObject& Content::AddGroup(SceneObject& place, const char* name, const Vector3& position, float yaw) {
    SceneObject& group = SceneObject::Create(name, &place);
    group.SetLocalPose(position, Euler(0, yaw, 0));
    return group;
}

void Content::AddBar(MeshBuilder& mesh, const Vector3& from, const Vector3& to, const Vector2& size) {
    const Vector3 way = to - from;
    // The box is long in y and sits halfway, then its Up is turned into the direction. From (0, 0,
    // 0) to (0, 0, 2) it is 2 long, with its centre at (0, 0, 1).
    mesh.Add(*Shapes::Box()->rough, from + way * 0.5f, {size.x, Length(way), size.y}, Color::White, FromTo(Up, way));
}

SceneObject& Content::Add(SceneObject& place, const MaterialRef& material, const Block& block) {
    // The object is named after the material, which therefore must not be null.
    SceneObject& object = SceneObject::Create(material->name, &place);
    // A block is given by its bottom, but its pose by the centre: at a height of 3 it is lifted by
    // 1.5.
    object.SetLocalPose(block.base + Up * (block.size.y / 2), Euler(0, block.yaw, 0));
    object.SetLocalScale(block.size);
    AddRenderer(object, MeshOf(block.form), {material}).castsShadow = block.castsShadow;
    if (block.isSolid) AddCollider(object, block.form);
    return object;
}

SceneObject& Content::AddDecor(SceneObject& place, const MaterialRef& material, Block block) {
    // The block is a copy, so the caller's flags don't change.
    block.isSolid = block.castsShadow = false;
    return Add(place, material, block);
}

void Content::AddBorder(SceneObject& place, const Vector3& base, const Vector3& size) {
    SceneObject& border = SceneObject::Create("Border", &place);
    border.SetLayer(Layers::Named("Player Border"));
    border.SetLocalPosition(base + Up * (size.y / 2));
    border.Add<BoxCollider>([&](BoxCollider& box) { box.SetSize(size); });
}

SceneObject& Content::AddZone(SceneObject& place, std::string name, const Vector3& base, const Vector3& size) {
    SceneObject& zone = SceneObject::Create(std::move(name), &place);
    zone.SetLayer(Layers::Named("Ignore Weapons And Player"));
    zone.SetLocalPosition(base + Up * (size.y / 2));
    zone.Add<BoxCollider>([&](BoxCollider& box) {
        box.SetSize(size);
        // As a trigger it reports what enters, and doesn't push it back.
        box.isTrigger = true;
    });
    return zone;
}

// Unlike the base in the methods above, `middle` is the centre, relative to the target. The HitBox
// is returned so that the caller can change its type, as AddTarget does for the inner one.
HitBox& Content::AddHitBox(SceneObject& target, const Vector3& middle, const Vector3& size) {
    SceneObject& box = SceneObject::Create(target.name + " Hit Box", &target);
    box.SetLayer(Layers::Named("Hit Box"));
    box.SetLocalPosition(middle);
    box.Add<BoxCollider>().SetSize(size);
    return box.Add<HitBox>();
}

void Content::AddLadder(SceneObject& place, const MaterialRef& material, const Vector3& foot, float height, float yaw) {
    constexpr float width = 0.7f, depth = 0.12f;
    SceneObject& ladder = SceneObject::Create("Ladder", &place);
    ladder.tag = "Climbing Zone";
    ladder.SetLayer(Layers::Named("Player Border"));  // shots pass between the rungs
    ladder.SetLocalPose(foot, Euler(0, yaw, 0));
    ladder.Add<BoxCollider>([&](BoxCollider& box) {
        // The ladder's origin is at its foot, so the collider is raised by half its height. This
        // one box does all the colliding: the rails and rungs below aren't solid.
        box.SetCenter({0, height / 2, 0});
        box.SetSize({width, height, depth});
    });
    for (float side : {-0.5f, 0.5f}) {
        // The rails stand 0.35 to either side, and go 0.9 beyond the height, to hold on to at the
        // top.
        Add(ladder, material, {.base = {side * width, 0, 0}, .size = {0.08f, height + 0.9f, 0.08f}, .isSolid = false});
    }
    // The last rung stays below the height: a ladder of 3 has 10 rungs, from 0.25 to 2.95.
    for (float rung = 0.25f; rung < height; rung += 0.3f) {
        Add(ladder, material, {.base = {0, rung, 0}, .size = {width, 0.05f, 0.06f}, .isSolid = false});
    }
}

void Content::AddLamp(SceneObject& place, const Vector3& position, const Color& color, float intensity, float range) {
    SceneObject& lamp = SceneObject::Create("Lamp", &place);
    lamp.SetLocalPosition(position);
    lamp.Add<Light>([&](Light& light) {
        light.color = color;
        light.intensity = intensity;
        light.range = range;
        // Lamps light their surroundings without shadows.
        light.castsShadow = false;
    });
}
