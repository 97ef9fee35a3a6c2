// External lookups beyond the game's own servers: the time, and the player's platform name.
#pragma once

#include "engine/frame/Time.h"

#include <optional>
#include <string>

class NetGate {
public:
    static engine::UtcTime ServerTime() { return engine::Time::Utc(); }

    /// Asks the SDK layer once, which must have started.
    static void InitPlayerName();
    /// None until the answer has come.
    static const std::optional<std::string>& GetPlayerName();
};
