// The window in which weapons are chosen, with the WeaponSelector that opens it.
#pragma once

#include "engine/scene/SceneObject.h"

class WeaponSelector;

namespace Content {

WeaponSelector& AddLoadoutWindow();

}  // namespace Content
