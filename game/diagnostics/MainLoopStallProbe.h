// Records long frame gaps, for disconnect reports. Main thread only.
#pragma once

#include <cstdint>

class MainLoopStallProbe {
public:
    static constexpr double StallThresholdSeconds = 1;

    /// Once in every frame.
    static void Tick();

    /// The current stall, else the last long one.
    static int32_t LastStallMs();
    /// 0 during a stall, -1 if there was none.
    static int32_t LastStallMsAgo();
};
