// Where the player wants to go after the tutorial.
#pragma once

#include <boost/describe/enum.hpp>

enum class TutorialExit {
    None = 0,  ///< no tutorial was played
    Lobby = 1,
    Battle = 2,
};
BOOST_DESCRIBE_ENUM(TutorialExit, None, Lobby, Battle)
