/*
 * Keeps one run per active scope, each with an id and a stopwatch, in a process-wide map. Begin,
 * End and Reset change the map and the scope's time step tracking together, so the two stay in
 * step. The queries only read the map, and an inactive scope answers with 0 or an empty id.
 */
#include "game/analytics/collector/AnalyticsScopes.h"

#include "engine/frame/Stopwatch.h"
#include "game/analytics/collector/MatchVocabulary.h"
#include "game/analytics/probes/TimeStepTracker.h"

#include <map>

namespace {

using enum AnalyticsScope;

// Current takes the first active entry, so the order decides: with Session, Lobby and MatchConnect
// active it returns MatchConnect. A scope missing here would never be current.
constexpr AnalyticsScope NarrowestFirst[] = {MapLoad, PreMatch, Match,   FinishScreen, MatchConnect,
                                             Lobby,   Tutorial, Startup, Session};

struct Run {
    engine::Stopwatch elapsed;
    std::string runId;
};

std::map<AnalyticsScope, Run>& Runs() {
    static auto& runs = *new std::map<AnalyticsScope, Run>;
    return runs;
}

const Run* Find(AnalyticsScope scope) {
    auto run = Runs().find(scope);
    return run == Runs().end() ? nullptr : &run->second;
}

}  // namespace

void AnalyticsScopes::Begin(AnalyticsScope scope, const std::string& runId) {
    if (scope == None) return;
    // Returning early keeps the stopwatch and the time steps of a continuing run from starting
    // over.
    if (const Run* run = Find(scope); run && run->runId == runId) return;
    Run run{.elapsed = {}, .runId = runId};
    run.elapsed.Restart();
    Runs().insert_or_assign(scope, std::move(run));
    TimeStepTracker::Restart(scope);
}

void AnalyticsScopes::End(AnalyticsScope scope) {
    Runs().erase(scope);
    TimeStepTracker::Stop(scope);
}

void AnalyticsScopes::Reset() {
    Runs().clear();
    TimeStepTracker::StopAll();
}

bool AnalyticsScopes::IsActive(AnalyticsScope scope) { return Find(scope); }

int64_t AnalyticsScopes::ElapsedMs(AnalyticsScope scope) {
    const Run* run = Find(scope);
    return run ? run->elapsed.ElapsedMs() : 0;
}

std::string AnalyticsScopes::RunId(AnalyticsScope scope) {
    const Run* run = Find(scope);
    return run ? run->runId : "";
}

AnalyticsScope AnalyticsScopes::Current() {
    auto scope = std::ranges::find_if(NarrowestFirst, &AnalyticsScopes::IsActive);
    return scope == std::end(NarrowestFirst) ? None : *scope;
}

std::string AnalyticsScopes::ToWire(AnalyticsScope scope) { return AnalyticsName(scope); }
