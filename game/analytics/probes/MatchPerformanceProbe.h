// Measures a match's frame rate and server latency.
#pragma once

#include <cstdint>

class MatchPerformanceProbe {
public:
    /// Called at the start of each match flow. Only what happens in the match itself counts.
    static void Reset();
    static void AddRoundTrip(double roundTripMs);
    /// Called once per frame.
    static void Tick();

    static bool HasRtt();
    static int32_t RttP50Ms();
    static int32_t RttP90Ms();
    static int32_t FpsAvg();
    /// In the slowest tenth of the frames.
    static int32_t FpsP10();
};
