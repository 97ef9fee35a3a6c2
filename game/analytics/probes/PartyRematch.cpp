/*
 * Links a finished match with the party's next one in the same mode and reports when that one is
 * entered. Prepare comes first, while the finish screen is active; TransitionStarted then adds the
 * new flow's id, and Entered sends the event and clears the record. The ids are compared with the
 * context along the way, so a rematch that was given up isn't reported for a later match.
 */
#include "game/analytics/probes/PartyRematch.h"

#include "game/analytics/collector/AnalyticsContext.h"
#include "game/analytics/collector/RAnalytics.h"

namespace {

struct Rematch {
    std::string previousFlowId;
    std::string newFlowId;
    std::string modeWire;
    int32_t partySize = 0;
};

Rematch& CurrentRematch() {
    static auto& rematch = *new Rematch;
    return rematch;
}

const AnalyticsContext::FinishedMatch& Finished() { return AnalyticsContext::Instance().lastFinishedMatch; }

}  // namespace

bool PartyRematch::IsRematch(GameModeType nextMode) {
    return Finished().IsSet() && AnalyticsScopes::IsActive(AnalyticsScope::FinishScreen) &&
           AnalyticsGameModes::AreSame(Finished().mode, nextMode);
}

void PartyRematch::Prepare(GameModeType nextMode, int32_t partySize) {
    if (!IsRematch(nextMode)) return;
    CurrentRematch().previousFlowId = Finished().matchFlowId;
    CurrentRematch().modeWire = AnalyticsGameModes::ToWire(nextMode);
    CurrentRematch().partySize = std::max(partySize, 1);
}

void PartyRematch::TransitionStarted(GameModeType nextMode) {
    const auto& context = AnalyticsContext::Instance();
    auto& rematch = CurrentRematch();
    // The last finished match must still be the one that Prepare saw, and the context must already
    // be in the new flow, because its id is taken here.
    if (!rematch.previousFlowId.empty() && rematch.previousFlowId == Finished().matchFlowId && context.IsMatchFlow() &&
        AnalyticsGameModes::AreSame(Finished().mode, nextMode)) {
        rematch.newFlowId = context.matchFlowId;
    }
}

void PartyRematch::Entered(GameModeType mode) {
    const Rematch& rematch = CurrentRematch();
    if (rematch.newFlowId.empty() || rematch.newFlowId != AnalyticsContext::Instance().matchFlowId) return;
    RAnalytics::Track(RAnalyticsEventName::PartyRematchEntered, AnalyticsCategories::MatchRematch,
                      {.gameMode = rematch.modeWire.empty() ? AnalyticsGameModes::ToWire(mode) : rematch.modeWire,
                       .properties = {{"party_size", std::to_string(rematch.partySize)},
                                      {"previous_match_flow_id", rematch.previousFlowId},
                                      {"new_match_flow_id", rematch.newFlowId}}});
    // Comes after the event, since rematch refers to this same record. With the id cleared, a
    // second call for the same match reports nothing.
    CurrentRematch() = {};
}
