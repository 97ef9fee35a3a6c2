/*
 * Works out the local player's standing in one pass over the rating, which needn't be sorted: the
 * place starts at 1 and grows for each row that ranks ahead.
 */
#include "game/analytics/collector/MatchStanding.h"

#include <algorithm>

namespace {

int RankKey(const NetworkRaitingValues& values, GameModeType mode) {
    // Duels rank by wins and other modes by score, while scoreTop compares Score in both.
    bool isDuel = mode == GameModeType::Game1vs1 || mode == GameModeType::Game1x1WithBet;
    return isDuel ? values.Win : values.Score;
}

}  // namespace

MatchStanding MatchStanding::Build(std::span<const NetworkRaitingValues> rating, uint64_t localNetworkId,
                                   GameModeType mode) {
    auto me = std::ranges::find(rating, localNetworkId, &NetworkRaitingValues::NetworkID);
    if (me == rating.end()) return {};
    MatchStanding standing{.isSet = true,
                           .place = 1,
                           .playersScored = int32_t(rating.size()),
                           .score = me->Score,
                           .kills = me->Win,
                           .deaths = me->Lose,
                           .assists = me->Assist,
                           .scoreTop = me->Score};
    const int myKey = RankKey(*me, mode);
    for (auto other = rating.begin(); other != rating.end(); ++other) {
        standing.scoreTop = std::max<int32_t>(standing.scoreTop, other->Score);
        // Otherwise the player would count as tied with themselves.
        if (other == me) continue;
        const int key = RankKey(*other, mode);
        if (key == myKey) ++standing.tiedWithMe;
        // With scores 30, 50, 30 outside a duel and the player in the last row, the place is 3 and
        // tiedWithMe is 1.
        if (key > myKey || (key == myKey && other < me)) ++standing.place;
    }
    return standing;
}
