// How a player gets a seat on a game server.
#pragma once

#include "game/net/contracts/GameModes.h"
#include "game/net/contracts/ServerRoute.h"

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Project::Contracts {

// Shared by SeatPlayRequest and PartyStartRequest, so a new source becomes available to both.
enum class PlaySource { Unknown, ModeButton, NextTimer, AfterTutorial, PolygonRestore, Bridge };
BOOST_DESCRIBE_ENUM(PlaySource, Unknown, ModeButton, NextTimer, AfterTutorial, PolygonRestore, Bridge)

enum class LobbySeatSource { Unknown, Startup, AfterMatch, ExitButton, SeatFailed, Recovery, PartyLeft };
BOOST_DESCRIBE_ENUM(LobbySeatSource, Unknown, Startup, AfterMatch, ExitButton, SeatFailed, Recovery, PartyLeft)

enum class SeatKind { Unknown, Lobby, Match, Rejoin };
// The coarse sort of seat. SeatReason goes finer, for instance by telling a party's start from its
// continuation.
BOOST_DESCRIBE_ENUM(SeatKind, Unknown, Lobby, Match, Rejoin)

enum class SeatReason { Unknown, Lobby, Play, PartyStart, PartyContinue, PartyLobby, PartyJoin, Rejoin };
BOOST_DESCRIBE_ENUM(SeatReason, Unknown, Lobby, Play, PartyStart, PartyContinue, PartyLobby, PartyJoin, Rejoin)

enum class SeatFailReason { Unknown, Expired, ConnectTimeout, TransportError, Rejected, Cancelled };
// Reported by the client in SeatFailedRequest, while SeatCancelReason comes from the node. Expired
// exists in both, but they are distinct types and their numeric values need not agree.
BOOST_DESCRIBE_ENUM(SeatFailReason, Unknown, Expired, ConnectTimeout, TransportError, Rejected, Cancelled)

enum class SeatCancelReason { Unknown, Expired, ServerLost, RoomGone, PartyChanged, SessionReplaced, NoServers };
BOOST_DESCRIBE_ENUM(SeatCancelReason, Unknown, Expired, ServerLost, RoomGone, PartyChanged, SessionReplaced, NoServers)

struct SeatServer {
    std::string instanceId;
    // The order carries meaning, so sorting or merging the routes changes which one is tried
    // first.
    std::vector<ServerRoute> routes;  ///< tried in this order
};
BOOST_DESCRIBE_STRUCT(SeatServer, (), (instanceId, routes))

struct SeatAssignedEvent {
    static constexpr const char* MessageType = "seat.assigned";

    // The id that ties the messages together: SeatCancelledEvent, SeatLobbyResponse and
    // SeatFailedRequest name a seat by it.
    std::string seatId;
    SeatKind kind{};
    SeatReason reason{};
    GameMode mode{};
    std::string roomId;
    std::string matchId;
    std::string region;
    SeatServer server;
    // Keep it out of logs and messages when printing a seat.
    std::string ticket;       ///< handed to the game server unchanged; a secret
    // With 5000 the seat ends 5 seconds after arrival, so the receiver must note that moment. The
    // default of 0 means no expiry, so it must not be read as already expired.
    int64_t expiresInMs = 0;  ///< from its arrival; below 1 it never expires
};
BOOST_DESCRIBE_STRUCT(SeatAssignedEvent, (),
                      (seatId, kind, reason, mode, roomId, matchId, region, server, ticket, expiresInMs))

struct SeatCancelledEvent {
    static constexpr const char* MessageType = "seat.cancelled";

    std::string seatId;
    SeatCancelReason reason{};
};
BOOST_DESCRIBE_STRUCT(SeatCancelledEvent, (), (seatId, reason))

struct SeatLobbyResponse {
    static constexpr const char* MessageType = "seat.lobby";

    // Only the id: the routes and the ticket come in SeatAssignedEvent, so this reply is not
    // enough to connect.
    std::optional<std::string> seatId;  ///< the seat being prepared
};
BOOST_DESCRIBE_STRUCT(SeatLobbyResponse, (), (seatId))

struct SeatLobbyRequest {
    static constexpr const char* MessageType = "seat.lobby";
    using Reply = SeatLobbyResponse;

    LobbySeatSource source{};
};
BOOST_DESCRIBE_STRUCT(SeatLobbyRequest, (), (source))

struct SeatPlayResponse {
    // Carries no seat id, unlike the lobby reply, so success here says nothing about which seat
    // will follow.
    static constexpr const char* MessageType = "seat.play";
};
BOOST_DESCRIBE_STRUCT(SeatPlayResponse, (), ())

struct SeatPlayRequest {
    static constexpr const char* MessageType = "seat.play";
    using Reply = SeatPlayResponse;

    GameMode mode{};
    PlaySource source{};
};
BOOST_DESCRIBE_STRUCT(SeatPlayRequest, (), (mode, source))

struct SeatRejoinResponse {
    static constexpr const char* MessageType = "seat.rejoin";
};
BOOST_DESCRIBE_STRUCT(SeatRejoinResponse, (), ())

struct SeatRejoinRequest {
    static constexpr const char* MessageType = "seat.rejoin";
    using Reply = SeatRejoinResponse;

    std::string matchId;
};
BOOST_DESCRIBE_STRUCT(SeatRejoinRequest, (), (matchId))

struct SeatFailedResponse {
    static constexpr const char* MessageType = "seat.failed";
};
BOOST_DESCRIBE_STRUCT(SeatFailedResponse, (), ())

struct SeatFailedRequest {
    // A request and not an event, so the client gets an answer to its report.
    static constexpr const char* MessageType = "seat.failed";
    using Reply = SeatFailedResponse;

    // EnterFailure::ToSeatFailed fills this struct with designated initialisers, which C++
    // requires in declaration order; swapping these fields breaks that code.
    std::string seatId;
    SeatFailReason reason{};
    // Adds detail to the reason, for example one of the EnterFailureCodes.
    std::optional<std::string> code;
    std::optional<int32_t> attempts;
};
BOOST_DESCRIBE_STRUCT(SeatFailedRequest, (), (seatId, reason, code, attempts))

}  // namespace Project::Contracts
