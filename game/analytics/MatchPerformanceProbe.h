// Measures how smoothly matches run. There are none yet.
#pragma once

class MatchPerformanceProbe {
public:
    static void Tick() {}
    static void AddRoundTrip(int /*milliseconds*/) {}
};
