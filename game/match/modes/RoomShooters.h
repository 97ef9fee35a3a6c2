// The shooters of one room on the server, as its join and leave events announce them.
#pragma once

#include "game/match/players/PlayerNetworkShooter.h"

class RoomShooters {
public:
    /// Both log what doesn't fit and return the reason for the server's log; null when all is well.
    const char* Join(const Room& room, engine::ClientId client);
    const char* Leave(engine::ClientId client);

    /// None for who isn't in the room.
    engine::Ref<PlayerNetworkShooter> Find(engine::ClientId client) const;
    auto begin() const { return _shooters.begin(); }
    auto end() const { return _shooters.end(); }

private:
    std::vector<engine::Ref<PlayerNetworkShooter>> _shooters;
};
