/*
 * Turns a scope and a time threshold into one analytics event. A constant table decides which
 * scopes take part and supplies the event name and category; both public functions search it
 * through Find, so they agree on what counts. TimeStep adds the mode of the current match and, for
 * map loads, a memory snapshot.
 */
#include "game/analytics/TimeAnalytics.h"

#include "game/analytics/collector/AnalyticsContext.h"
#include "game/analytics/collector/RAnalytics.h"
#include "game/analytics/probes/MemoryProbe.h"

namespace Project::Scripts::Analytics::Facades {

namespace {

struct Step {
    AnalyticsScope scope;
    RAnalyticsEventName name;
    AnalyticsCategory category;
};

// Startup, FinishScreen and Tutorial have no row, so TimeStep sends nothing for them.
constexpr Step TimeSteps[] = {
    {AnalyticsScope::Session, RAnalyticsEventName::SessionTimeStep, AnalyticsCategories::TimeStepSession},
    {AnalyticsScope::Lobby, RAnalyticsEventName::LobbyTimeStep, AnalyticsCategories::TimeStepLobby},
    {AnalyticsScope::MatchConnect, RAnalyticsEventName::MatchConnectTimeStep,
     AnalyticsCategories::TimeStepMatchConnect},
    {AnalyticsScope::PreMatch, RAnalyticsEventName::PreMatchTimeStep, AnalyticsCategories::TimeStepPreMatch},
    {AnalyticsScope::MapLoad, RAnalyticsEventName::MapLoadTimeStep, AnalyticsCategories::TimeStepMapLoad},
    {AnalyticsScope::Match, RAnalyticsEventName::MatchTimeStep, AnalyticsCategories::TimeStepMatch},
};

// The pointer leads into the constant table, so it stays valid; null means no row.
const Step* Find(AnalyticsScope scope) {
    auto step = std::ranges::find(TimeSteps, scope, &Step::scope);
    return step == std::end(TimeSteps) ? nullptr : step;
}

}  // namespace

bool TimeAnalytics::HasTimeStep(AnalyticsScope scope) { return Find(scope); }

void TimeAnalytics::TimeStep(AnalyticsScope scope, int thresholdSeconds, int64_t elapsedMs) {
    const Step* step = Find(scope);
    if (!step) return;
    AnalyticsProperties properties;
    if (scope == AnalyticsScope::MapLoad) MemoryProbe::AddSnapshot(properties, step->name);
    // With a threshold of 60 and 60250 ms elapsed, value is 60 and durationMs is 60250.
    RAnalytics::Track(step->name, step->category,
                      {.durationMs = elapsedMs,
                       .gameMode = AnalyticsContext::Instance().matchGameModeWire,
                       .value = thresholdSeconds,
                       .properties = std::move(properties),
                       .scope = scope});
}

}  // namespace Project::Scripts::Analytics::Facades
