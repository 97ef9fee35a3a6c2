// Notes long gaps between two frames. Nothing is noted yet.
#pragma once

#include <cstdint>

class MainLoopStallProbe {
public:
    static void Tick() {}

    static int32_t LastStallMs() { return 0; }
    /// -1 when there was none.
    static int32_t LastStallMsAgo() { return -1; }
};
