// Reports low-memory warnings to analytics, rate-limited.
#pragma once

class LowMemoryTracker {
public:
    static constexpr double MinIntervalSeconds = 30;
    static constexpr int MaxPerSession = 20;

    /// Called at launch; idempotent.
    static void Subscribe();
};
