/*
 * Times the steps of joining a match and keeps one watchdog on the step expected next. MarkStep
 * records a step, restarts the stopwatch and arms the watchdog; if the time limit passes before
 * another MarkStep, Disarm or Reset, a stuck event is sent. A step is reported as stuck at most
 * once until Reset.
 */
#include "game/analytics/probes/MatchConnectFlowTracker.h"

#include "engine/frame/Stopwatch.h"
#include "engine/tasks/Task.h"
#include "engine/tasks/Waits.h"
#include "game/analytics/MatchAnalytics.h"
#include "game/analytics/collector/AnalyticsContext.h"

#include <bitset>

using Project::Scripts::Analytics::Facades::MatchAnalytics;

namespace {

constexpr int32_t StuckConnectMs = 10000;
constexpr int32_t StuckLoadMs = 20000;  ///< where maps are loaded

struct Flow {
    engine::Stopwatch sinceLastStep;
    std::bitset<MatchConnectSteps::Last + 1> passed;
    std::bitset<MatchConnectSteps::Last + 1> stuckReported;
    int32_t lastStep = MatchConnectSteps::None;
    engine::CancellationSource watchdog;
};

Flow& CurrentFlow() {
    static auto& flow = *new Flow;
    return flow;
}

bool IsStep(int32_t step) { return step > MatchConnectSteps::None && step <= MatchConnectSteps::Last; }

// The flow id is taken by value, because it is compared after the wait, when the context may
// already hold another match's id.
engine::Task<> Watch(int32_t lastStep, int32_t expected, std::string flowId, engine::CancellationToken cancellation) {
    const int32_t threshold = expected >= MatchConnectSteps::BattleSceneLoading ? StuckLoadMs : StuckConnectMs;
    co_await engine::DelayUnscaled(threshold / 1000.0, cancellation);
    if (CurrentFlow().stuckReported[expected] || AnalyticsContext::Instance().matchFlowId != flowId) co_return;
    CurrentFlow().stuckReported[expected] = true;
    MatchAnalytics::ConnectStuck(lastStep, expected, threshold);
}

void Arm(int32_t expected) {
    // Comes before the checks, so a step that expects nothing further still ends the previous
    // wait.
    MatchConnectFlowTracker::Disarm();
    auto& flow = CurrentFlow();
    const std::string& flowId = AnalyticsContext::Instance().matchFlowId;
    if (!IsStep(expected) || flow.passed[expected] || flow.stuckReported[expected] || flowId.empty()) return;
    // A fresh source, since the old one has just been cancelled.
    flow.watchdog = {};
    Watch(flow.lastStep, expected, flowId, flow.watchdog.Token()).Forget();
}

}  // namespace

int64_t MatchConnectFlowTracker::MarkStep(int32_t step, int32_t expectNext) {
    auto& flow = CurrentFlow();
    const int64_t elapsed = flow.sinceLastStep.ElapsedMs();
    if (IsStep(step)) flow.passed[step] = true;
    flow.lastStep = step;
    flow.sinceLastStep.Restart();
    Arm(expectNext);
    return elapsed;
}

bool MatchConnectFlowTracker::Passed(int32_t step) { return IsStep(step) && CurrentFlow().passed[step]; }
void MatchConnectFlowTracker::Disarm() { CurrentFlow().watchdog.Cancel(); }

void MatchConnectFlowTracker::Reset() {
    // Cancels while the source that belongs to the pending wait is still in place; the next line
    // replaces it.
    Disarm();
    CurrentFlow() = {};
}
