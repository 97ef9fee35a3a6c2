// Brings a player back to the shooting range whose game died there. Should it die there again and again, it stops.
#pragma once

#include "game/base/terms/GameModeType.h"

namespace Project::App {

struct PolygonReturnAfterRestart {
    static constexpr const char* LastModeKey = "LastOnlineGameMode";
    static constexpr const char* ReturnsInRowKey = "PolygonReturnsAfterRestartInRow";
    static constexpr int MaxDeathAgeMs = 5 * 60 * 1000;
    static constexpr int MaxReturnsInRow = 3;

    static void RememberOnlineMode(GameModeType mode);
    /// Asked once, when the app has started. A yes counts as a return.
    static bool ShouldReturn();
};

}  // namespace Project::App
