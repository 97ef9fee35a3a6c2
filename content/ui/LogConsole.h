// The log on the screen, for testers.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Content {

/// Outlives the scene that it is added to. Returns the button that opens it, which is hidden.
engine::SceneObject& AddLogConsole();

}  // namespace Content
