// Notes long gaps between two frames, for what is told of lost connections. For the main thread.
#pragma once

#include <cstdint>

class MainLoopStallProbe {
public:
    static constexpr double StallThresholdSeconds = 1;

    /// Once in every frame.
    static void Tick();

    /// The gap that is still going on, else the last one that was long.
    static int32_t LastStallMs();
    /// 0 while one goes on, -1 when there was none.
    static int32_t LastStallMsAgo();
};
