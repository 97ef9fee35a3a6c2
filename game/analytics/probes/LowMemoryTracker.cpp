/*
 * Passes the system's low-memory warnings on to analytics while a session is running. The time and
 * number of reports are kept for the whole process and are not reset here.
 */
#include "game/analytics/probes/LowMemoryTracker.h"

#include "engine/device/Android.h"
#include "game/analytics/GameFlowAnalytics.h"
#include "game/analytics/collector/AnalyticsContext.h"

using Project::Scripts::Analytics::Facades::GameFlowAnalytics;

namespace {

struct Reports {
    std::optional<double> lastAt;
    int count = 0;
    engine::Subscription subscription;
};

Reports& Reported() {
    static auto& reports = *new Reports;
    return reports;
}

void HandleLowMemory() {
    auto& reports = Reported();
    if (!AnalyticsContext::Instance().sessionStarted || reports.count >= LowMemoryTracker::MaxPerSession) return;
    const double now = engine::Time::Real();
    // A dropped warning doesn't move lastAt: after a report at 100 s, one at 120 s is dropped and
    // one at 130 s goes out.
    if (reports.lastAt && now - *reports.lastAt < LowMemoryTracker::MinIntervalSeconds) return;
    reports.lastAt = now;
    ++reports.count;
    GameFlowAnalytics::LowMemory();
}

}  // namespace

void LowMemoryTracker::Subscribe() {
    Reported().subscription = engine::Android::LowMemory().Subscribe(HandleLowMemory);
}
