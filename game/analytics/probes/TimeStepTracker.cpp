/*
 * Keeps one ticking coroutine per analytics scope and reports the scope's elapsed time as
 * thresholds pass. Restarting a scope stops its old ticker, then registers a new one tied to the
 * current run id. The ticker measures against the scope's own clock, so late wake-ups do not add
 * up.
 */
#include "game/analytics/probes/TimeStepTracker.h"

#include "engine/tasks/Task.h"
#include "engine/tasks/Waits.h"
#include "game/analytics/TimeAnalytics.h"

#include <map>

using Project::Scripts::Analytics::Facades::TimeAnalytics;

namespace {

constexpr int FirstStepsSeconds[] = {1, 3, 5, 10, 20, 30};
constexpr int EarlyStepSeconds = 30, EarlyUntilSeconds = 300;
constexpr int MidStepSeconds = 60, MidUntilSeconds = 1200;
constexpr int LateStepSeconds = 300;

std::map<AnalyticsScope, engine::CancellationSource>& Tickers() {
    static auto& tickers = *new std::map<AnalyticsScope, engine::CancellationSource>;
    return tickers;
}

engine::Task<> Tick(AnalyticsScope scope, std::string runId, engine::CancellationToken cancellation) {
    int previous = 0;
    // The limit counts reports, not seconds; skipped thresholds use up none of it.
    for (int ticks = 0; ticks < TimeStepTracker::MaxTicksPerRun; ++ticks) {
        int expected = TimeStepTracker::NextThreshold(previous);
        int64_t wait = expected * 1000 - AnalyticsScopes::ElapsedMs(scope);
        if (wait > 0) co_await engine::DelayUnscaled(double(wait) / 1000, cancellation);
        // The scope may have ended or begun another run during the wait, and this ticker must not
        // report for that run.
        if (!AnalyticsScopes::IsActive(scope) || AnalyticsScopes::RunId(scope) != runId) co_return;
        // Read again because the wait can overrun, for example when the app was paused.
        int64_t elapsed = AnalyticsScopes::ElapsedMs(scope);
        previous = TimeStepTracker::HighestReached(elapsed, expected);
        TimeAnalytics::TimeStep(scope, previous, elapsed);
    }
}

}  // namespace

void TimeStepTracker::Restart(AnalyticsScope scope) {
    Stop(scope);
    if (!TimeAnalytics::HasTimeStep(scope)) return;
    engine::CancellationSource ticker;
    Tickers().insert_or_assign(scope, ticker);
    Tick(scope, AnalyticsScopes::RunId(scope), ticker.Token()).Forget();
}

void TimeStepTracker::Stop(AnalyticsScope scope) {
    // The entry leaves the map before it is cancelled; an unknown scope gives an empty node and
    // nothing happens.
    if (auto ticker = Tickers().extract(scope)) ticker.mapped().Cancel();
}

void TimeStepTracker::StopAll() {
    // The map is emptied first, so code that runs on cancellation cannot disturb this loop.
    for (auto& [scope, ticker] : std::exchange(Tickers(), {})) ticker.Cancel();
}

int TimeStepTracker::NextThreshold(int previousSeconds) {
    for (int threshold : FirstStepsSeconds) {
        if (threshold > previousSeconds) return threshold;
    }
    // 30 leads to 60, 300 to 360 and 1200 to 1500: a boundary value already takes the longer step.
    if (previousSeconds < EarlyUntilSeconds) return previousSeconds + EarlyStepSeconds;
    return previousSeconds + (previousSeconds < MidUntilSeconds ? MidStepSeconds : LateStepSeconds);
}

int TimeStepTracker::HighestReached(int64_t elapsedMs, int minimumSeconds) {
    // With 100,000 ms elapsed and a minimum of 20, this climbs through 30 and 60 to 90 and stops
    // before 120.
    int reached = minimumSeconds;
    while (elapsedMs / 1000 >= NextThreshold(reached)) reached = NextThreshold(reached);
    return reached;
}
