/*
 * Starts one wait per process that sends the bounce-rate event after 30 seconds. ArmOnce may be
 * called repeatedly, since only its first call starts the wait.
 */
#include "game/analytics/probes/BounceRateTracker.h"

#include "engine/tasks/Task.h"
#include "engine/tasks/Waits.h"
#include "game/analytics/GameFlowAnalytics.h"

using Project::Scripts::Analytics::Facades::GameFlowAnalytics;

namespace {

/// Game time: the background doesn't count.
engine::Task<> Wait() {
    co_await engine::Delay(BounceRateTracker::RetainedThresholdSeconds);
    GameFlowAnalytics::TrackBounceRate();
}

}  // namespace

void BounceRateTracker::ArmOnce() {
    static bool isArmed = false;
    if (!std::exchange(isArmed, true)) Wait().Forget();
}
