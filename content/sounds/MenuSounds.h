// What menus sound like.
#pragma once

#include "game/world/audio/AudioUiController.h"

namespace Content {

AudioUiController& AddMenuSounds(engine::SceneObject& object);

}  // namespace Content
