// Reports time spent in a scope to analytics, at growing intervals.
#pragma once

#include "game/analytics/collector/AnalyticsScopes.h"

class TimeStepTracker {
public:
    static constexpr int MaxTicksPerRun = 240;

    static void Restart(AnalyticsScope scope);
    static void Stop(AnalyticsScope scope);
    static void StopAll();

    /// 1, 3, 5, 10, 20, 30, 60 and so on, in seconds.
    static int NextThreshold(int previousSeconds);
    /// The last threshold that has passed, at least the given one.
    static int HighestReached(int64_t elapsedMs, int minimumSeconds);
};
