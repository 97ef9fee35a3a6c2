// The shooters of one room on the server, as its join and leave events announce them.
#pragma once

#include "game/match/players/PlayerNetworkShooter.h"

#include <ranges>

class RoomShooters {
public:
    /// Both log any inconsistency and return the reason for the server log; null on success.
    const char* Join(const Room& room, engine::ClientId client);
    const char* Leave(engine::ClientId client);

    /// Null if the client isn't in the room.
    engine::Ref<PlayerNetworkShooter> Find(engine::ClientId client) const;
    /// For iteration. A shooter may be destroyed just before its player leaves the room.
    auto All() const {
        return _shooters | std::views::values |
               std::views::filter([](const auto& shooter) { return shooter && shooter->IsSpawned(); });
    }

private:
    std::map<engine::ClientId, engine::Ref<PlayerNetworkShooter>> _shooters;
};
