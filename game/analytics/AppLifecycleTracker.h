// Tells the analytics when the app goes to the background and comes back. Nothing collects it yet.
#pragma once

#include "engine/text/TimeText.h"

#include <optional>

class AppLifecycleTracker {
public:
    static void ReportPause(bool /*paused*/) {}

    static std::optional<engine::UtcTime> LastResumedAtUtc() { return std::nullopt; }
    static int64_t LastPausedMs() { return 0; }
};
