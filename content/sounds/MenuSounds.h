// What menus sound like.
#pragma once

#include "game/audio/AudioUiController.h"

namespace Content {

AudioUiController& AddMenuSounds(engine::SceneObject& object);

}  // namespace Content
