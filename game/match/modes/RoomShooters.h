// The shooters of one room on the server, as its join and leave events announce them.
#pragma once

#include "game/match/players/PlayerNetworkShooter.h"

#include <ranges>

class RoomShooters {
public:
    /// Both log what doesn't fit and return the reason for the server's log; null when all is well.
    const char* Join(const Room& room, engine::ClientId client);
    const char* Leave(engine::ClientId client);

    /// None for who isn't in the room.
    engine::Ref<PlayerNetworkShooter> Find(engine::ClientId client) const;
    /// To walk over. A shooter may end a moment before its player leaves the room.
    auto All() const {
        return _shooters | std::views::values |
               std::views::filter([](const auto& shooter) { return shooter && shooter->IsSpawned(); });
    }

private:
    std::map<engine::ClientId, engine::Ref<PlayerNetworkShooter>> _shooters;
};
