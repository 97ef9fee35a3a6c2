// Where the match of this device's player stands, for all who only need to know that. Its room keeps it up to date.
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
    /// Also when it is the same as before.
    static engine::Event<int32_t>& OnChangeTime();
};
