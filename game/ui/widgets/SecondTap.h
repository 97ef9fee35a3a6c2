// Double taps. The second tap is meant for what was under the finger at the first.
#pragma once

#include "engine/ui/CanvasGroup.h"

/// For an object that has just come under the finger: no tap reaches it or what is in it until a double tap is over.
inline void IgnoreSecondTap(engine::SceneObject& object) {
    object.GetOrAdd<engine::CanvasGroup>().IgnorePointersFor(0.35);
}
