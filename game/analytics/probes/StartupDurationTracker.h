// Reports to analytics, at growing intervals, that startup is still in progress.
#pragma once

class StartupDurationTracker {
public:
    static void Start();
    static void Stop();

    /// 1, 3, 5, 10, 15, 20, 25, 30, 50, 80 and so on, in seconds. After a stall it is the last one that has passed.
    static int NextThreshold(int previousSeconds);
};
