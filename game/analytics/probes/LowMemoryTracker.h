// Tells the analytics when the device runs short of memory, but not each time.
#pragma once

class LowMemoryTracker {
public:
    static constexpr double MinIntervalSeconds = 30;
    static constexpr int MaxPerSession = 20;

    /// Called at launch; again it changes nothing.
    static void Subscribe();
};
