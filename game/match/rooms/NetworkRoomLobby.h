// The lobby, where players walk and meet.
#pragma once

#include "game/match/rooms/NetworkRoom.h"

class NetworkRoomLobby : public NetworkRoom {
protected:
    void OnRoomFullyOccupied() override {}
};
