// The weapon slots and the ammunition, at the lower edge between the thumbs.
#pragma once

#include "engine/scene/SceneObject.h"

class SwitchWeaponsPanel;

namespace Content {

SwitchWeaponsPanel& AddWeaponPanel(engine::SceneObject& hud);

}  // namespace Content
