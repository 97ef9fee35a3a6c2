// The player is in a room, which can be lost at any time.
#pragma once

#include "game/app/flow/AppState.h"

#include <array>

namespace Project::App {

class RoomState : public AppState {
protected:
    using AppState::AppState;

    /// Wakes the state when the room is lost, for as long as the result lasts.
    std::array<engine::Subscription, 2> WatchRoom();

    std::optional<Net::GameServer::GameServerDisconnect> _lostLink;
    bool _isRoomTaken = false;  ///< by another copy of the game
};

}  // namespace Project::App
