// The players' interface to the program that hosts the rooms.
#pragma once

#include "game/base/terms/SkinData.h"

#include <optional>
#include <string>

class PlayerNetwork;

class IPlayerRoomEntry {
public:
    virtual ~IPlayerRoomEntry() = default;

    virtual void OnEnterRoom(PlayerNetwork& player, std::optional<SkinData> skin, bool reservedFlag, int32_t cash) = 0;
    virtual void OnLeaveRoom(PlayerNetwork& player, const std::string& reason) = 0;
    /// The player's client says that the player has a new name. Which one, the backend knows.
    virtual void OnRenamed(PlayerNetwork& player) = 0;
    /// Called on every check until the host acts on it.
    virtual void OnClientSilent(PlayerNetwork& player) = 0;
};
