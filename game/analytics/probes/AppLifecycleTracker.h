// Tells the analytics when the app goes to the background, and for how long.
#pragma once

#include "engine/text/TimeText.h"

#include <optional>

class AppLifecycleTracker {
public:
    static void ReportPause(bool paused);
    /// Losing the focus alone is nothing to report.
    static void ReportFocus(bool /*focused*/) {}

    /// Of the last return; none and 0 before the first.
    static std::optional<engine::UtcTime> LastResumedAtUtc();
    static int64_t LastPausedMs();
};
