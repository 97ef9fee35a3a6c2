// The local player's match status, for code that needs nothing more. The room keeps it up to date.
#pragma once

#include "engine/core/Event.h"
#include "game/base/terms/ShooterModeStatus.h"

#include <cstdint>

class GameShoteorStatus {
public:
    static ShooterModeStatus State();
    /// Seconds that are left of the present phase.
    static int32_t Time();

    static void SetState(ShooterModeStatus state);
    static void SetTime(int32_t time);

    static engine::Event<ShooterModeStatus>& OnChangeState();
    /// Raised even if the value is unchanged.
    static engine::Event<int32_t>& OnChangeTime();
};
