// Reports how long players stay in a scope.
#pragma once

#include "game/analytics/collector/AnalyticsScopes.h"

namespace Project::Scripts::Analytics::Facades {

class TimeAnalytics {
public:
    static bool HasTimeStep(AnalyticsScope scope);
    static void TimeStep(AnalyticsScope scope, int thresholdSeconds, int64_t elapsedMs);
};

}  // namespace Project::Scripts::Analytics::Facades
