// The target of a room entry, and its retry limits.
#pragma once

#include "game/net/ConnectionPolicy.h"
#include "game/net/gameserver/SeatRequest.h"

#include <limits>

namespace Project::Net::GameServer {

enum class EnterTarget { Lobby, Match, Polygon, Rejoin };
BOOST_DESCRIBE_ENUM(EnterTarget, Lobby, Match, Polygon, Rejoin)

struct RoomEntryGoal {
    EnterTarget target{};
    std::optional<SeatRequest> first;  ///< none when the node has given a seat already
    SeatRequest retry;                 ///< for every further seat
    int maxSeats = 0;                  ///< give up on a match or the range after this many failed seats
    double windowEndsAt = std::numeric_limits<double>::infinity();  ///< on the scheduler's clock
    std::optional<double> seatWait = {};                            ///< seconds, where there is no window

    using Policy = App::ConnectionPolicy;
    static RoomEntryGoal Lobby(Contracts::LobbySeatSource source);
    static RoomEntryGoal LobbyBySeat();
    static RoomEntryGoal Play(Contracts::GameMode mode, Contracts::PlaySource source,
                              const Policy& policy = Policy::Default());
    /// Follows the party. Without a match it is on the range.
    static RoomEntryGoal PartyMatch(const std::string& matchId, const Policy& policy = Policy::Default());
    static RoomEntryGoal Rejoin(const std::string& matchId, double disconnectedAt,
                                const Policy& policy = Policy::Default());

    bool IsPartyMatch() const { return target == EnterTarget::Match && retry.kind == SeatRequestKind::Rejoin; }
    std::string ToString() const;
};

}  // namespace Project::Net::GameServer
