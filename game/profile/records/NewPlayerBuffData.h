// The bonus of a player's first matches: a damage and an aim multiplier for each.
#pragma once

#include <boost/describe/class.hpp>

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct NewPlayerBuffData {
    struct MatchBonus {
        bool isNew = false;  ///< a bonus match was used up, so the profile needs saving
        float multiplier = 1;
        float aimMultiplier = 1;
    };

    std::vector<float> multipliers;     ///< of the first, second, ... bonus match
    std::vector<float> aimMultipliers;  ///< of the same matches
    int32_t startedMatches = 0;
    std::optional<std::string> lastMatchId;

    /// Rejoining the same match keeps its bonus.
    MatchBonus TryStartMatch(std::string_view matchId);
};
BOOST_DESCRIBE_STRUCT(NewPlayerBuffData, (), (multipliers, aimMultipliers, startedMatches, lastMatchId))
