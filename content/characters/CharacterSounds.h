// What characters sound like.
#pragma once

#include "game/character/OwnerSoundsController.h"

namespace Content {

/// On the local player's body.
OwnerSoundsController& AddOwnerSounds(engine::SceneObject& body);

}  // namespace Content
