// The one-against-one modes open with a player's first deathmatch.
#pragma once

#include "game/base/terms/GameModeType.h"

#include <boost/describe/class.hpp>

#include <utility>

struct GameModeLockData {
    bool game1vs1Locked = false;

    bool IsLocked(GameModeType mode) const {
        return game1vs1Locked && (mode == GameModeType::Game1vs1 || mode == GameModeType::Game1x1WithBet);
    }
    /// True when this opened them; the caller saves then.
    bool TryUnlockAfterDeathmatch() { return std::exchange(game1vs1Locked, false); }
};
BOOST_DESCRIBE_STRUCT(GameModeLockData, (), (game1vs1Locked))
