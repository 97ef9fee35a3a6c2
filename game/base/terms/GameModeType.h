// Game modes, as used by rooms and stored by number.
#pragma once

#include <boost/describe/enum.hpp>

enum class GameModeType { None, Lobby, Deathmatch, Game1vs1, Polygon, Game1x1WithBet };
BOOST_DESCRIBE_ENUM(GameModeType, None, Lobby, Deathmatch, Game1vs1, Polygon, Game1x1WithBet)
