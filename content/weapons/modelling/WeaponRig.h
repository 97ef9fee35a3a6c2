// Builds the models of a weapon from its looks.
#pragma once

#include "content/weapons/modelling/WeaponLooks.h"
#include "engine/render/Material.h"
#include "game/base/terms/WeaponKey.h"

namespace Modelling {

/// As the shop shows it: in one piece on the root, with a WeaponSkinSetter.
void BuildPlainModel(engine::SceneObject& root, WeaponKey weapon);
/// In visible hands, under an object at the eye. The moves take their times from the data.
void BuildFirstPersonModel(engine::SceneObject& root, WeaponKey weapon, const WeaponData& data);
/// A reload is seen for as long as its sound lasts, times the stretch.
void BuildThirdPersonModel(engine::SceneObject& root, WeaponKey weapon, float reloadStretch);

/// Of the slots that no skin colours: Plain and Glow.
const std::vector<engine::MaterialRef>& TrimMaterials();

}  // namespace Modelling
