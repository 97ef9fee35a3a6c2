// Who is in which trigger, found anew after each physics step where something has changed.
#pragma once

#include "engine/physics/internal/World.h"

namespace engine::physics {

/// Tells the components who came and who left since the last step.
void TellTriggers();

/// The guests of a trigger that is being switched off are told in the next step.
void LeaveBehind(Shape& trigger);

}  // namespace engine::physics
