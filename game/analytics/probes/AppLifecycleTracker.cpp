/*
 * Turns pause notifications into a background event and a resume event that carries the time spent
 * away. ReportPause filters out repeats, then calls GoToBackground, which starts two clocks, or
 * Return, which reads both. The figures for the last resume stay readable until the next one
 * replaces them.
 */
#include "game/analytics/probes/AppLifecycleTracker.h"

#include "engine/core/Log.h"
#include "engine/frame/Stopwatch.h"
#include "engine/text/Numbers.h"
#include "game/analytics/GameFlowAnalytics.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/diagnostics/NetworkStateWatcher.h"

using Project::Scripts::Analytics::Facades::GameFlowAnalytics;

namespace {

constexpr const char* Source = "pause";

struct Lifecycle {
    bool isBackground = false;
    engine::Stopwatch paused;
    engine::UtcTime pausedAtUtc;
    std::optional<engine::UtcTime> lastResumedAtUtc;
    int64_t lastPausedMs = 0;
};

Lifecycle& CurrentLifecycle() {
    static auto& lifecycle = *new Lifecycle;
    return lifecycle;
}

void GoToBackground() {
    CurrentLifecycle().paused.Restart();
    CurrentLifecycle().pausedAtUtc = engine::Time::Utc();
    GameFlowAnalytics::AppBackgrounded(Source);
    engine::Log::Info("[Lifecycle] уход в фон ({}), сеть {}", Source, NetworkStateWatcher::Refresh());
}

void Return() {
    auto& state = CurrentLifecycle();
    const engine::UtcTime now = engine::Time::Utc();
    // Negative if the wall clock was set back past the pause; the stopwatch then wins. If the
    // stopwatch slept through and shows 2000 ms while the calendar shows 60000, the result is
    // 60000.
    const auto byCalendar = std::chrono::duration_cast<std::chrono::milliseconds>(now - state.pausedAtUtc).count();
    // The stopwatch may stop while the device sleeps, and the wall clock may be set back.
    state.lastPausedMs = std::max<int64_t>(state.paused.ElapsedMs(), byCalendar);
    state.lastResumedAtUtc = now;
    state.paused.Reset();
    GameFlowAnalytics::AppResumed(Source, state.lastPausedMs);
    engine::Log::Info("[Lifecycle] возврат из фона через {} с ({}), сеть {}",
                      engine::FormatNumber(double(state.lastPausedMs) / 1000, "0.0"), Source,
                      NetworkStateWatcher::Refresh());
}

}  // namespace

void AppLifecycleTracker::ReportPause(bool paused) {
    // Before a session starts, the check ends ahead of the exchange, so isBackground isn't updated
    // either. After that a repeated state is dropped here, and Return runs only after a
    // GoToBackground.
    if (!AnalyticsContext::Instance().sessionStarted ||
        std::exchange(CurrentLifecycle().isBackground, paused) == paused)
        return;
    if (paused) {
        GoToBackground();
    } else {
        Return();
    }
}

std::optional<engine::UtcTime> AppLifecycleTracker::LastResumedAtUtc() { return CurrentLifecycle().lastResumedAtUtc; }
int64_t AppLifecycleTracker::LastPausedMs() { return CurrentLifecycle().lastPausedMs; }
