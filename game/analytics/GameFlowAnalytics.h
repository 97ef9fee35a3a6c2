// Reports app-wide events to analytics.
#pragma once

#include "game/analytics/collector/AnalyticsErrorCode.h"

#include <string>

namespace Project::Scripts::Analytics::Facades {

// Static entry points without state of their own: callers measure the waited and paused times in
// milliseconds and name the source, and the implementation adds what the shared context knows at
// that moment.
class GameFlowAnalytics {
public:
    static void ConnectionScreenStuck(int64_t waitedMs, const std::string& stage, const std::string& trigger,
                                      AnalyticsErrorCode error);
    static void TrackBounceRate();
    static void AppBackgrounded(const std::string& source);
    static void AppResumed(const std::string& source, int64_t pausedMs);
    static void LowMemory();
};

}  // namespace Project::Scripts::Analytics::Facades
