// What each weapon looks like, made when it is first asked for and shared by all models and pictures of it. A weapon
// lies along z with its front ahead, and is held at its origin.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/render/meshes/Mesh.h"
#include "game/base/terms/WeaponKey.h"

struct WeaponLooks;
namespace Modelling {
struct WeaponShape;
}

namespace WeaponShapes {

const WeaponLooks& Looks(WeaponKey weapon);
const Modelling::WeaponShape& Shape(WeaponKey weapon);

/// In one piece, with the two parts that a skin has materials for: the body, and everything else.
engine::MeshRef Get(WeaponKey weapon);
/// The same of what the weapon is loaded with, such as its arrow or rocket, around its own pivot.
engine::MeshRef Round(WeaponKey weapon);

/// Drawn in the two colours of a skin, and with its pattern if it has one.
engine::SpriteRef Icon(std::string name, WeaponKey weapon, const engine::Color& body, const engine::Color& details,
                       const engine::Image* pattern = nullptr);

}  // namespace WeaponShapes
