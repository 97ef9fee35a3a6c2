/*
 * Sends the events of a tutorial run, timed by one stopwatch for the run and one for the current
 * step. Started restarts the first and StepStarted the second, so both come before the functions
 * that report elapsed time. The three outcomes share Finished, which lets one of them through.
 */
#include "game/analytics/TutorialAnalytics.h"

#include "game/analytics/collector/RAnalytics.h"

using Name = RAnalyticsEventName;

static void Track(Name name, std::optional<int64_t> durationMs, AnalyticsProperties properties = {},
                  const AnalyticsCategory& category = AnalyticsCategories::TutorialLifecycle) {
    RAnalytics::Track(name, category, {.durationMs = durationMs, .properties = std::move(properties)});
}

void TutorialAnalytics::Eligible(bool enabled, Text configSource) {
    Track(Name::TutorialEligible, {}, {{"group", enabled ? "tutorial" : "off"}, {"config_source", configSource}});
}

void TutorialAnalytics::LoadFailed(Text kind, int64_t durationMs) {
    Track(Name::TutorialLoadFailed, durationMs, {{"error", kind}});
}

void TutorialAnalytics::Started() {
    _total.Restart();
    // The duration here is the load time given to the constructor, as the run itself has only just
    // begun.
    Track(Name::TutorialStarted, _loadMs);
}

void TutorialAnalytics::StepStarted(int32_t number, Text id) {
    StepNumber = number;
    StepId = id;
    _step.Restart();
}

void TutorialAnalytics::StepCompleted(AnalyticsProperties extra) {
    // Replaces any "step" or "step_id" that the caller put in extra.
    AddStep(extra);
    Track(Name::TutorialStepCompleted, _step.ElapsedMs(), std::move(extra), AnalyticsCategories::TutorialStep);
}

void TutorialAnalytics::Finished(Text result, int32_t kills, int32_t coins, Text skin, Text error) {
    if (std::exchange(_finished, true)) return;
    AnalyticsProperties properties{{"result", result},
                                   {"kills", std::to_string(kills)},
                                   {"reward_coins", std::to_string(coins)},
                                   {"reward_skin", skin}};
    // A run that was skipped or failed also names the step it stopped at, the last one given to
    // StepStarted.
    if (result != "completed") AddStep(properties);
    if (!error.empty()) properties["error"] = error;
    Track(Name::TutorialFinished, _total.ElapsedMs(), std::move(properties));
}

// Does not look at _finished. Nothing stops _total in Finished, so this duration includes the time
// between outcome and exit.
void TutorialAnalytics::Exit(TutorialExit exit) {
    Track(Name::TutorialExit, _total.ElapsedMs(), {{"exit", exit == TutorialExit::Battle ? "battle" : "lobby"}});
}

void TutorialAnalytics::AddStep(AnalyticsProperties& properties) const {
    properties["step"] = std::to_string(StepNumber);
    properties["step_id"] = StepId;
}
