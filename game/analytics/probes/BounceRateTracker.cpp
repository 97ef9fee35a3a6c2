#include "game/analytics/probes/BounceRateTracker.h"

#include "engine/tasks/Task.h"
#include "engine/tasks/Waits.h"
#include "game/analytics/GameFlowAnalytics.h"
#include "game/analytics/probes/AppLifecycleTracker.h"

using Project::Scripts::Analytics::Facades::GameFlowAnalytics;

namespace {

/// Game time. The background doesn't count, also where frames go on there.
engine::Task<> Wait() {
    for (double left = BounceRateTracker::RetainedThresholdSeconds; left > 0;) {
        co_await engine::NextFrame();
        if (!AppLifecycleTracker::IsInBackground()) left -= engine::Time::Delta();
    }
    GameFlowAnalytics::TrackBounceRate();
}

}  // namespace

void BounceRateTracker::ArmOnce() {
    static bool isArmed = false;
    if (!std::exchange(isArmed, true)) Wait().Forget();
}
