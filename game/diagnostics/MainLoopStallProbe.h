// Notes long gaps between two frames. Nothing is noted yet.
#pragma once

class MainLoopStallProbe {
public:
    static void Tick() {}
};
