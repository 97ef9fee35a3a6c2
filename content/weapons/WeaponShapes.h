// What every weapon looks like: a few solids, put together once and shared by all models and pictures of it. A weapon
// lies along z with its front ahead, and is held at its origin. Lengths are in metres.
#pragma once

#include "engine/render/Mesh.h"
#include "game/base/terms/WeaponKey.h"

namespace WeaponShapes {

/// Two parts: the body, which skins colour, and the details.
engine::MeshRef Get(WeaponKey weapon);

}  // namespace WeaponShapes
