// The strip at the top in which short messages pass.
#pragma once

#include "engine/ui/Rectangle.h"

namespace Content {

/// Where it stops. Scenes that show something there move it.
engine::Rectangle& AddToast();
/// While that object is shown, it stops so far below the edge.
void MoveToast(engine::Rectangle& toast, engine::SceneObject& shown, float top);

}  // namespace Content
