/*
 * Runs a background loop that tells analytics how long loading has lasted so far. Starting it
 * cancels the previous loop first, so restarts do not report twice. The loop waits for the next
 * threshold, reports it and repeats until it is cancelled, startup completes or the checkpoint
 * limit is reached.
 */
#include "game/analytics/probes/StartupDurationTracker.h"

#include "engine/tasks/Task.h"
#include "engine/tasks/Waits.h"
#include "game/analytics/StartupFlowAnalytics.h"
#include "game/analytics/collector/AnalyticsContext.h"

using Project::Scripts::Analytics::Facades::StartupFlowAnalytics;

namespace {

constexpr int FirstThresholdsSeconds[] = {1, 3, 5, 10, 15, 20, 25, 30, 50};
constexpr int StepSeconds = 30;
constexpr int MaxCheckpoints = 240;

engine::CancellationSource& Running() {
    static auto& running = *new engine::CancellationSource;
    return running;
}

engine::Task<> Report(engine::CancellationToken cancellation) {
    const auto& context = AnalyticsContext::Instance();
    int threshold = 0;
    for (int checkpoints = 0; checkpoints < MaxCheckpoints; ++checkpoints) {
        threshold = StartupDurationTracker::NextThreshold(threshold);
        // Zero or negative when the threshold has already passed; it is then reported without a
        // wait.
        const int64_t wait = threshold * 1000 - context.LoadingElapsedMs();
        if (wait > 0) co_await engine::DelayUnscaled(double(wait) / 1000, cancellation);
        // Both can change during the wait, so they are checked right before reporting.
        if (cancellation.IsCancelled() || context.startupComplete) co_return;
        StartupFlowAnalytics::StartupTimeCheckpoint(threshold);
    }
}

}  // namespace

void StartupDurationTracker::Start() {
    Stop();
    Running() = {};
    Report(Running().Token()).Forget();
}

void StartupDurationTracker::Stop() { Running().Cancel(); }

int StartupDurationTracker::NextThreshold(int previousSeconds) {
    for (int threshold : FirstThresholdsSeconds) {
        if (threshold > previousSeconds) return threshold;
    }
    const int64_t elapsedSeconds = AnalyticsContext::Instance().LoadingElapsedMs() / 1000;
    // Past the table, steps overrun by a stall are skipped: after 50 with 145 s elapsed, 80 moves
    // on to 110 and then 140, because 170 is still ahead.
    int threshold = previousSeconds + StepSeconds;
    while (elapsedSeconds >= threshold + StepSeconds) threshold += StepSeconds;
    return threshold;
}
