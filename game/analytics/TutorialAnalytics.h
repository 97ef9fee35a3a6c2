// Reports to analytics who gets the tutorial and how one run of it goes.
#pragma once

#include "engine/frame/Stopwatch.h"
#include "game/analytics/collector/AnalyticsProperties.h"
#include "game/base/terms/TutorialExit.h"

class TutorialAnalytics {
public:
    using Text = const std::string&;

    // Before there is a run
    static void Eligible(bool enabled, Text configSource);
    static void LoadFailed(Text kind, int64_t durationMs);

    explicit TutorialAnalytics(int64_t loadMs) : _loadMs(loadMs) {}

    void Started();
    void StepStarted(int32_t number, Text id);
    void StepCompleted(AnalyticsProperties extra = {});
    // Only the first of these three is reported.
    void Completed(int32_t kills, int32_t coins, Text skin) { Finished("completed", kills, coins, skin, ""); }
    void Skipped(int32_t kills, int32_t coins, Text skin) { Finished("skipped", kills, coins, skin, ""); }
    void Failed(Text error) { Finished("failed", 0, 0, "", error); }
    void Exit(TutorialExit exit);

    // The step that was started last
    int32_t StepNumber = 0;
    std::string StepId;

private:
    void Finished(Text result, int32_t kills, int32_t coins, Text skin, Text error);
    void AddStep(AnalyticsProperties& properties) const;

    int64_t _loadMs;
    engine::Stopwatch _total;
    engine::Stopwatch _step;
    bool _finished = false;
};
