#pragma once

#include <cstdint>

namespace Tessaro {

/// What the app is built for.
enum class BuildType : int32_t {
    GameDistribution = 0,
    Lagged = 1,
    Jio = 2,
    GamePush = 3,
    Bridge = 4,
    Android = 5,
    None = 6
};

}  // namespace Tessaro
