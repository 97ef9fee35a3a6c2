// Keeps the context's match stage in step with the room.
#pragma once

#include "game/base/terms/ShooterModeStatus.h"

#include <string>

class MatchStageTracker {
public:
    /// Called at launch; idempotent.
    static void Subscribe();
    /// Empty for None.
    static std::string ToWire(ShooterModeStatus status);
};
