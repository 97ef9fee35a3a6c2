// Notices while the main thread stands still, and tells the log in which system of the frame, before anybody kills the
// process for it. The main thread leaves a mark before each system; a thread of the watchdog's own looks at the marks.
#pragma once

#include <cstdint>
#include <map>
#include <string>

class MainThreadStallWatchdog {
public:
    /// Once, when the first scene has loaded.
    static void Install();
    /// A pause is no stall.
    static void ReportPause(bool paused);

    /// Sets marks before all systems that the frame has by now.
    static void InsertMarkers();

    /// In milliseconds, on a clock that nothing stops.
    static int64_t Now();

    /// What the watchdog's thread does and knows.
    class Watch {
    public:
        static constexpr int64_t PollIntervalMs = 500;

        explicit Watch(int64_t now);
        void Poll(int64_t now);

    private:
        void Report(int64_t now);
        std::string DescribeProcess();

        int64_t _lastPoll;
        int32_t _progress;
        int64_t _stallStart;     ///< when the main thread was last seen to move
        std::string _stalledIn;  ///< empty until the stall is reported
        int64_t _nextRepeat = 0;
        std::map<std::string, int64_t> _cpuMsAtStall;  ///< by thread
    };
};
