// The shooting range. There is no match, and nobody can be hurt.
#pragma once

#include "game/match/modes/RoomShooters.h"
#include "game/match/rooms/NetworkRoom.h"

class NetworkRoomPolygon : public NetworkRoom {
protected:
    void StartServerSide() override;
    void OnRoomFullyOccupied() override {}

private:
    RoomShooters _shooters;
};
