// The place of the local player in the rating of a room.
#pragma once

#include "game/base/terms/GameModeType.h"
#include "game/base/terms/MatchRows.h"

#include <span>

struct MatchStanding {
    bool isSet = false;
    int32_t place = 0;          ///< 1 is the first
    int32_t playersScored = 0;  ///< how many the rating holds
    int32_t score = 0;
    int32_t kills = 0;
    int32_t deaths = 0;
    int32_t assists = 0;
    int32_t scoreTop = 0;
    int32_t tiedWithMe = 0;

    /// Not set when the player isn't in the rating. Ties go to the earlier row.
    static MatchStanding Build(std::span<const NetworkRaitingValues> rating, uint64_t localNetworkId,
                               GameModeType mode);

    bool operator==(const MatchStanding&) const = default;
};
