// Detects a main thread stall and logs which frame system it is in, before the process gets killed for it. The main
// thread sets a marker before each system; the watchdog's thread checks the markers.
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

    /// Inserts markers before all systems registered so far.
    static void InsertMarkers();

    /// In milliseconds, on a clock that never pauses.
    static int64_t Now();

    /// The watchdog thread's logic and state.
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
