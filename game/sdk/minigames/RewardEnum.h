// What a mini-game can pay out.
#pragma once

#include <boost/describe/enum.hpp>

#include <cstdint>

namespace MiniGames {

enum class RewardEnum : int32_t {
    None = 0,
    Gold = 1,
    Life = 2,
    Energy = 3,
    Gem1 = 4,
    Gem2 = 5,
    Gem3 = 6,
    Gem4 = 7,
    Money = 8,
};
BOOST_DESCRIBE_ENUM(RewardEnum, None, Gold, Life, Energy, Gem1, Gem2, Gem3, Gem4, Money)

}  // namespace MiniGames
