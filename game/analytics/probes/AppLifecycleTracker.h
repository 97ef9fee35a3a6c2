// Reports to analytics when the app goes to the background, and for how long.
#pragma once

#include "engine/text/TimeText.h"

#include <optional>

class AppLifecycleTracker {
public:
    static void ReportPause(bool paused);
    /// Focus loss alone is not reported.
    static void ReportFocus(bool /*focused*/) {}

    /// For the last resume; nullopt and 0 before the first.
    static std::optional<engine::UtcTime> LastResumedAtUtc();
    static int64_t LastPausedMs();
};
