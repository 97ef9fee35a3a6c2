// The modes a player can be in, as the rooms and the stored numbers know them.
#pragma once

#include <boost/describe/enum.hpp>

enum class GameModeType { None, Lobby, Deathmatch, Game1vs1, Polygon, Game1x1WithBet };
BOOST_DESCRIBE_ENUM(GameModeType, None, Lobby, Deathmatch, Game1vs1, Polygon, Game1x1WithBet)
