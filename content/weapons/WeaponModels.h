// The models of weapons by themselves, as the shop shows them.
#pragma once

#include "engine/scene/Template.h"
#include "game/base/terms/WeaponKey.h"

namespace WeaponModels {

/// One renderer with the weapon's shape, and a WeaponSkinSetter on the root.
const engine::Template& Base(WeaponKey weapon);

/// Adds the shape, dressed in nothing yet, and what dresses it. For models of every kind.
void AddShape(engine::SceneObject& root, WeaponKey weapon);

}  // namespace WeaponModels
