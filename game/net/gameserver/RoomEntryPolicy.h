// What to do when something goes wrong on the way into a room, or in it.
#pragma once

#include "game/net/gameserver/GameServerDisconnect.h"
#include "game/net/gameserver/RoomEntryGoal.h"

#include <functional>

namespace Project::Net::GameServer {

enum class RoomEntryAction { RequestSeat, GoToLobby, ShowError, UpdateRequired, SessionEnded, Recover, Ignore };
BOOST_DESCRIBE_ENUM(RoomEntryAction, RequestSeat, GoToLobby, ShowError, UpdateRequired, SessionEnded, Recover, Ignore)

/// What the lobby tells the player about it.
enum class LobbyNotice { None, MatchEnterFailed, RejoinFailed, MatchOver, PartyInMatch };
BOOST_DESCRIBE_ENUM(LobbyNotice, None, MatchEnterFailed, RejoinFailed, MatchOver, PartyInMatch)

struct RoomEntryDecision {
    RoomEntryAction action{};
    std::optional<SeatRequest> request = {};  ///< the next one
    double delay = 0;                         ///< seconds before it
    bool showProblem = false;                 ///< meanwhile
    LobbyNotice notice{};
    std::string code = {};  ///< that led here; may be empty

    static RoomEntryDecision NewSeat(SeatRequest request, double delay = 0, bool showProblem = false);
    static RoomEntryDecision Lobby(LobbyNotice notice, std::string code = "");
    static RoomEntryDecision Of(RoomEntryAction action, std::string code = "");

    std::string ToString() const;
};

class RoomEntryPolicy {
public:
    /// The random numbers are from 0 to 1.
    explicit RoomEntryPolicy(App::ConnectionPolicy policy = App::ConnectionPolicy::Default(),
                             std::function<double()> random = nullptr);

    const App::ConnectionPolicy& Policy() const { return _policy; }

    // `failedSeats` counts all of this entry, `failedSinceRetry` those since the player last pressed "retry".
    RoomEntryDecision AfterSeatRefused(const RoomEntryGoal& goal, const std::string& code, int failedSeats, double now,
                                       std::optional<int> failedSinceRetry = {}) const;
    RoomEntryDecision AfterEnterFailure(const RoomEntryGoal& goal, const EnterFailure& failure, int failedSeats,
                                        double now, std::optional<int> failedSinceRetry = {}) const;
    static RoomEntryDecision AfterDisconnect(const GameServerDisconnect* disconnect);

    /// Nobody can follow the party into this match any more.
    static bool IsPartyMatchClosed(const std::string& code);

private:
    RoomEntryDecision TryAgain(const RoomEntryGoal& goal, int failedSeats, int failedSinceRetry, double now) const;

    const App::ConnectionPolicy _policy;
    const std::function<double()> _random;
};

}  // namespace Project::Net::GameServer
