// What the player sees while the game loads.
#pragma once

#include "game/loading/LoadScreen.h"

namespace Content {

/// Covers everything but connection problems. Exists from the first frame on and outlives all scenes.
LoadScreen& BuildLoadScreen();

/// Hides the game beneath the load screen.
engine::SceneObject& BuildSplashCanvas();

}  // namespace Content
