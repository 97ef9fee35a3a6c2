// Every five seconds, one line in the log: where the game is, how smoothly it ran, and what that cost.
#pragma once

#include "engine/scene/SceneObject.h"

class PerfProbe : public engine::Component {
public:
    /// Does nothing in batch mode.
    static void Install();

    void OnStart() override;
    void OnUpdate() override;

private:
    /// Real seconds, measured by the markers in the frame loop.
    struct Frame {
        double main = 0, presentWait = 0, render = 0;
        double physics = 0, longestStep = 0;
        int steps = 0;
    };
    /// The stats behind one log line.
    struct Window {
        double start = 0;
        int frames = 0, slowFrames = 0, stalls = 0;
        double frameSeconds = 0, worstFrame = 0, longestStall = 0;
        int steps = 0, maxStepsPerFrame = 0;
        double physics = 0, maxPhysicsPerFrame = 0, longestStep = 0;
        int timedFrames = 0;
        double main = 0, presentWait = 0, render = 0, gpu = 0;
    };
    struct ProcessCounters {
        int64_t majorFaults = 0;
        double cpuSeconds = 0;

        static ProcessCounters Read();
    };

    void InstallMarkers();
    void CountFrame();
    void ReportSettingsIfChanged();
    void Report();
    std::string DescribeFrames() const;
    std::string DescribeProcess();
    std::string DescribeThermal();

    Frame _frame;
    Window _window;
    ProcessCounters _counters;  ///< at the window's start
    std::string _settings;
    // A source that has failed once is not asked again.
    bool _thermalUnavailable = false;
    bool _batteryUnavailable = false;
};
