// What the sniper sees through the scope.
#pragma once

#include "game/weapons/kinds/guns/SniperRifleScope.h"

namespace Content {

/// On a child of the rifle's first-person model. The caller lists the parts that the picture replaces in `_models`.
SniperRifleScope& AddScope(engine::SceneObject& model);

}  // namespace Content
