// RoomSettings.json of the remote configuration.
#pragma once

#include "game/net/contracts/GameModes.h"

#include <map>
#include <string>

namespace Project::Contracts {

struct RoomSettings {
    std::map<GameMode, int> players;  ///< that a room of each mode takes

    /// Throws, naming the member, unless every mode has a size that it can be played with.
    static RoomSettings Read(const std::string& json);
};

}  // namespace Project::Contracts
