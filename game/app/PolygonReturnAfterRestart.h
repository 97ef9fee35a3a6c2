// Returns the player to the shooting range after a crash there. Gives up after repeated crashes.
#pragma once

#include "game/base/terms/GameModeType.h"

namespace Project::App {

struct PolygonReturnAfterRestart {
    static constexpr const char* LastModeKey = "LastOnlineGameMode";
    static constexpr const char* ReturnsInRowKey = "PolygonReturnsAfterRestartInRow";
    static constexpr int MaxDeathAgeMs = 5 * 60 * 1000;
    static constexpr int MaxReturnsInRow = 3;

    static void RememberOnlineMode(GameModeType mode);
    /// Call once at startup. A true result counts as one return.
    static bool ShouldReturn();
};

}  // namespace Project::App
