/*
 * Hands out the bonus of each early match once, and again when the latest match is rejoined. With
 * multipliers {2, 1.5} and aim multipliers {3}, the first match gets 2 and 3, the second 1.5 and
 * 1, the third nothing.
 */
#include "game/profile/records/NewPlayerBuffData.h"

#include "engine/text/Unicode.h"

NewPlayerBuffData::MatchBonus NewPlayerBuffData::TryStartMatch(std::string_view matchId) {
    int32_t bonusMatches = int32_t(std::max(multipliers.size(), aimMultipliers.size()));
    if (engine::IsBlank(matchId) || startedMatches < 0 || startedMatches > bonusMatches) return {};

    auto bonusOf = [this](size_t match, bool isNew) -> MatchBonus {
        return {isNew, match < multipliers.size() ? multipliers[match] : 1,
                match < aimMultipliers.size() ? aimMultipliers[match] : 1};
    };
    // Must precede the limit check below, or rejoining the last bonus match would lose its bonus.
    if (lastMatchId == matchId && startedMatches > 0) return bonusOf(startedMatches - 1, false);
    if (startedMatches == bonusMatches) return {};
    lastMatchId = matchId;
    return bonusOf(startedMatches++, true);
}
