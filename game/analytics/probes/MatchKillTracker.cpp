/*
 * Keeps a tally of the local player's kills by weapon, tied to the id of the match flow they were
 * made in. The first kill under a new id restarts the tally, so nothing has to reset it when a
 * match begins. KillsByWeaponWire compares the ids again, which keeps the last match's kills out
 * of a match without any.
 */
#include "game/analytics/probes/MatchKillTracker.h"

#include "game/analytics/MatchAnalytics.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/analytics/collector/AnalyticsScopes.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/world/KillManager.h"

#include <map>

using Project::Scripts::Analytics::Facades::MatchAnalytics;

namespace {

struct Kills {
    std::string flowId;  ///< the match that they were made in
    std::map<std::string, int> byWeapon;
    engine::Subscription subscription;
};

Kills& Counted() {
    static auto& kills = *new Kills;
    return kills;
}

void HandleKill(const PlayerKilledPlayerInfo& kill) {
    if (!AnalyticsScopes::IsActive(AnalyticsScope::Match) || kill.killerId == kill.deadId ||
        !MultiplayerManager::Instance() || kill.killerId != MultiplayerManager::GetMyNetworkID()) {
        return;
    }
    auto& kills = Counted();
    // A different id marks the first kill of this match, so the event goes out once per flow.
    if (kills.flowId != AnalyticsContext::Instance().matchFlowId) {
        kills.flowId = AnalyticsContext::Instance().matchFlowId;
        kills.byWeapon.clear();
        MatchAnalytics::FirstKill(kill.weaponKey);
    }
    ++kills.byWeapon[engine::EnumName(kill.weaponKey)];
}

}  // namespace

void MatchKillTracker::Subscribe() {
    Counted().subscription = KillManager::OnPlayerKilledPlayer().Subscribe(HandleKill);
}

std::string MatchKillTracker::KillsByWeaponWire() {
    if (Counted().flowId != AnalyticsContext::Instance().matchFlowId) return "";
    std::string text;
    // The map is sorted by weapon name, so equal tallies give the same text.
    for (auto& [weapon, count] : Counted().byWeapon) {
        text += fmt::format("{}{}:{}", text.empty() ? "" : ",", weapon, count);
    }
    return text;
}
