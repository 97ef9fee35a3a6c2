// What places are built from: solids that one sees, stands on and runs into.
#pragma once

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/SceneObject.h"

namespace Content {

using engine::Color;
using engine::MaterialRef;
using engine::SceneObject;
using engine::Vector3;

enum class Form { Box, Ramp, Column, Cone, Ball };

struct Block {
    Vector3 base{0};  ///< the middle of its lower side
    Vector3 size{1};
    float yaw = 0;
    Form form = Form::Box;  ///< a ramp rises to where it is turned
    bool isSolid = true;    ///< otherwise one walks through it
    bool castsShadow = true;
};

/// An empty object to put things on, so that they move and turn together.
SceneObject& AddGroup(SceneObject& place, const char* name, const Vector3& position = engine::Zero, float yaw = 0);
SceneObject& Add(SceneObject& place, const MaterialRef& material, const Block& block);
/// For the eye only: it neither stops anybody nor throws a shadow.
SceneObject& AddDecor(SceneObject& place, const MaterialRef& material, Block block);
/// Shows many small solids as one.
void Cover(SceneObject& object, engine::MeshBuilder& mesh, const MaterialRef& material);

/// Nobody gets through it, and nobody sees it.
void AddBorder(SceneObject& place, const Vector3& base, const Vector3& size);
/// A box that notices who enters it, and stops neither bodies nor shots. What happens then is up to its components.
SceneObject& AddZone(SceneObject& place, std::string name, const Vector3& base, const Vector3& size);
/// Is climbed by who walks against it. As high as the roof that it leads to.
void AddLadder(SceneObject& place, const MaterialRef& material, const Vector3& foot, float height, float yaw);
void AddLamp(SceneObject& place, const Vector3& position, const Color& color, float intensity, float range);

}  // namespace Content
