#pragma once

#include <cstdint>

namespace Tessaro {

/// Where the game is published.
enum class Platform : int32_t {
    GAME_DISTRIBUTION = 0,
    YANDEX = 1,
    OK = 2,
    VK = 3,
    CRAZY_GAMES = 4,
    LAGGED = 5,
    KONGREGATE = 6,
    VK_PLAY = 7,
    JIO = 8,
    None = 9,
};

}  // namespace Tessaro
