// Notices when the main thread stands still. Nothing is watched yet.
#pragma once

class MainThreadStallWatchdog {
public:
    /// A pause is no stall.
    static void ReportPause(bool /*paused*/) {}
};
