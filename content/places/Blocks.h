// What places are built from: visible solids with colliders.
#pragma once

#include "engine/render/Material.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/scene/SceneObject.h"

class HitBox;

namespace Content {

using engine::Color;
using engine::MaterialRef;
using engine::SceneObject;
using engine::Vector3;

enum class Form { Box, Ramp, Column, Cone, Ball };

struct Block {
    Vector3 base{0};  ///< the centre of its bottom face
    Vector3 size{1};
    float yaw = 0;
    Form form = Form::Box;  ///< a ramp rises in its facing direction
    bool isSolid = true;    ///< otherwise it has no collider
    bool castsShadow = true;
};

/// An empty object to put things on, so that they move and turn together.
SceneObject& AddGroup(SceneObject& place, const char* name, const Vector3& position = engine::Zero, float yaw = 0);
SceneObject& Add(SceneObject& place, const MaterialRef& material, const Block& block);
/// Visual only: no collider and no shadow.
SceneObject& AddDecor(SceneObject& place, const MaterialRef& material, Block block);
/// A straight piece between two points, of that width and depth.
void AddBar(engine::MeshBuilder& mesh, const Vector3& from, const Vector3& to, const engine::Vector2& size);

/// An invisible wall.
void AddBorder(SceneObject& place, const Vector3& base, const Vector3& size);
/// A box trigger that blocks neither bodies nor shots. Its components decide what happens on entry.
SceneObject& AddZone(SceneObject& place, std::string name, const Vector3& base, const Vector3& size);
/// A box that weapons hit, for the HitBoxesOwner on the target or above it.
HitBox& AddHitBox(SceneObject& target, const Vector3& middle, const Vector3& size);
/// Climbed by walking into it. As high as the roof that it leads to.
void AddLadder(SceneObject& place, const MaterialRef& material, const Vector3& foot, float height, float yaw);
void AddLamp(SceneObject& place, const Vector3& position, const Color& color, float intensity, float range);

}  // namespace Content
