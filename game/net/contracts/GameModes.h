// The game modes on the wire.
#pragma once

#include "game/base/terms/GameModeType.h"

#include <boost/describe/enum.hpp>

namespace Project::Contracts {

enum class GameMode { Unknown, Lobby, Deathmatch, Duel, Polygon };
BOOST_DESCRIBE_ENUM(GameMode, Unknown, Lobby, Deathmatch, Duel, Polygon)

struct GameModes {
    /// Both kinds of duel are one on the wire.
    static GameMode ToWire(GameModeType mode);
    static GameModeType ToGameModeType(GameMode mode);
};

}  // namespace Project::Contracts
