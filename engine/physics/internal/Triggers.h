// Trigger overlaps, recomputed after each physics step in which something changed.
#pragma once

#include "engine/physics/internal/World.h"

namespace engine::physics {

/// Notifies components of trigger enters and exits since the last step.
void TellTriggers();

/// Colliders inside a trigger that is being disabled get their exit event in the next step.
void LeaveBehind(Shape& trigger);

}  // namespace engine::physics
