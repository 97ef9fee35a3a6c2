// Messages between a game server and the node. Times are Unix milliseconds.
#pragma once

#include "game/net/contracts/http/MatchResults.h"
#include "game/net/contracts/messages/SeatMessages.h"

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Project::Contracts {

// Defines what a game server and the node say to each other. In the hello exchange the server
// presents its key, identity, routes and capacity and receives the node's settings. Further
// requests create rooms, kick players, drain the server, ask for a snapshot or report the end of a
// match, while events tell of changes to players and rooms. Each request names its response
// through Reply and shares its MessageType with it, so the envelope's id and replyTo tell the two
// apart.
enum class RoomPhase { Unknown, Open, Waiting, Starting, Playing, Finished };
BOOST_DESCRIBE_ENUM(RoomPhase, Unknown, Open, Waiting, Starting, Playing, Finished)

enum class PlayerLeftReason { Unknown, Left, Disconnected, Timeout, Kicked, Replaced, RoomClosed };
BOOST_DESCRIBE_ENUM(PlayerLeftReason, Unknown, Left, Disconnected, Timeout, Kicked, Replaced, RoomClosed)

enum class RoomCloseReason { Unknown, Empty, Drained, Error };
BOOST_DESCRIBE_ENUM(RoomCloseReason, Unknown, Empty, Drained, Error)

enum class KickReason { Unknown, SessionReplaced, Kicked };
BOOST_DESCRIBE_ENUM(KickReason, Unknown, SessionReplaced, Kicked)

enum class GsClosingReason { Unknown, ServerRestart };
BOOST_DESCRIBE_ENUM(GsClosingReason, Unknown, ServerRestart)

enum class GsTransport { Unknown, Ws, Udp };
BOOST_DESCRIBE_ENUM(GsTransport, Unknown, Ws, Udp)

struct GsBuild {
    std::string version;
    std::string sha;
};
BOOST_DESCRIBE_STRUCT(GsBuild, (), (version, sha))

struct GsCapacity {
    int32_t players = 0;
};
BOOST_DESCRIBE_STRUCT(GsCapacity, (), (players))

struct GsSettings {
    // An empty setting was not given, which is different from an interval of 0.
    std::optional<int64_t> snapshotIntervalMs;
    std::optional<int64_t> rejoinWindowMs;  ///< a place is held this long
    std::optional<int64_t> enterTimeoutMs;  ///< a seat may take this long to enter
    std::optional<int64_t> emptyRoomTtlMs;
    // Uses the same unit as TicketPayload::exp, so the two combine without conversion; 5000 is
    // five seconds.
    std::optional<int64_t> ticketClockSkewMs;
};
BOOST_DESCRIBE_STRUCT(GsSettings, (),
                      (snapshotIntervalMs, rejoinWindowMs, enterTimeoutMs, emptyRoomTtlMs, ticketClockSkewMs))

struct GsHelloResponse {
    static constexpr const char* MessageType = "gs.hello";

    // Both sides state a protocol number in the hello exchange, so each can compare the other's
    // with its own.
    int32_t protocol = 0;
    int64_t nodeTime = 0;
    GsSettings settings;
};
BOOST_DESCRIBE_STRUCT(GsHelloResponse, (), (protocol, nodeTime, settings))

struct GsHelloRequest {
    static constexpr const char* MessageType = "gs.hello";
    using Reply = GsHelloResponse;

    std::string key;  ///< a secret
    int32_t protocol = 0;
    std::string instanceId;
    // Tickets name the run beside the instance, so one issued for an earlier run of the same
    // instance can be recognized.
    std::string runId;
    std::string region;
    std::string compatKey;
    std::string netConfigHash;
    GsTransport transport{};
    GsBuild build;
    // A server can be reached in several ways; the kind of each entry decides which of its members
    // apply.
    std::vector<ServerRoute> routes;
    GsCapacity capacity;
    std::vector<GameMode> modes;
    bool draining = false;  ///< takes no new rooms
    // Together with nodeTime in the reply this shows how far the clocks differ: 10000 here and
    // 10500 there is 500 ms, transit included.
    int64_t clock = 0;
};
BOOST_DESCRIBE_STRUCT(GsHelloRequest, (),
                      (key, protocol, instanceId, runId, region, compatKey, netConfigHash, transport, build, routes,
                       capacity, modes, draining, clock))

struct GsMatchPlayer {
    int64_t playerId = 0;
    int32_t place = 0;
    double ratingDelta = 0;
    // Sent along with the change, so the receiver need not work it out: 1512.5 after a change of
    // 12.5 means 1500 before. MatchResultPlayer has only the change.
    double ratingAfter = 0;
    bool left = false;  ///< before the end
};
BOOST_DESCRIBE_STRUCT(GsMatchPlayer, (), (playerId, place, ratingDelta, ratingAfter, left))

struct GsMatchEndedResponse {
    static constexpr const char* MessageType = "gs.matchEnded";
};
// Empty lists still describe the struct, so generic code that walks members accepts it and finds
// none.
BOOST_DESCRIBE_STRUCT(GsMatchEndedResponse, (), ())

struct GsMatchEndedRequest {
    static constexpr const char* MessageType = "gs.matchEnded";
    using Reply = GsMatchEndedResponse;

    std::string roomId;
    std::string matchId;
    GameMode mode{};
    MatchEndReason endReason{};
    int64_t endedAt = 0;
    std::vector<GsMatchPlayer> players;
};
BOOST_DESCRIBE_STRUCT(GsMatchEndedRequest, (), (roomId, matchId, mode, endReason, endedAt, players))

struct GsCreateRoomResponse {
    // Without fields, the reply says only that the request was answered; a failure travels as the
    // envelope's error.
    static constexpr const char* MessageType = "gs.createRoom";
};
BOOST_DESCRIBE_STRUCT(GsCreateRoomResponse, (), ())

struct GsCreateRoomRequest {
    static constexpr const char* MessageType = "gs.createRoom";
    using Reply = GsCreateRoomResponse;

    // The sender chooses the ids of room and match, which is why the reply has none to return.
    std::string roomId;
    GameMode mode{};
    std::string matchId;
    int32_t capacity = 0;
};
BOOST_DESCRIBE_STRUCT(GsCreateRoomRequest, (), (roomId, mode, matchId, capacity))

struct GsKickPlayerResponse {
    static constexpr const char* MessageType = "gs.kickPlayer";

    // Separates the outcome from the receipt: a reply with false is still a regular answer, not an
    // error.
    bool kicked = false;
};
BOOST_DESCRIBE_STRUCT(GsKickPlayerResponse, (), (kicked))

struct GsKickPlayerRequest {
    static constexpr const char* MessageType = "gs.kickPlayer";
    using Reply = GsKickPlayerResponse;

    int64_t playerId = 0;
    // Names the seat as well as the player, so a kick meant for an older seat can be told from one
    // for a newer seat.
    std::string sid;
    std::string roomId;
    KickReason reason{};
};
BOOST_DESCRIBE_STRUCT(GsKickPlayerRequest, (), (playerId, sid, roomId, reason))

struct GsDrainResponse {
    static constexpr const char* MessageType = "gs.drain";
};
BOOST_DESCRIBE_STRUCT(GsDrainResponse, (), ())

struct GsDrainRequest {
    static constexpr const char* MessageType = "gs.drain";
    using Reply = GsDrainResponse;

    // Has three states: true, false and not given. Code that reads it has to handle the last one
    // too.
    std::optional<bool> drain;
};
BOOST_DESCRIBE_STRUCT(GsDrainRequest, (), (drain))

struct GsRequestSnapshotResponse {
    static constexpr const char* MessageType = "gs.requestSnapshot";
};
BOOST_DESCRIBE_STRUCT(GsRequestSnapshotResponse, (), ())

struct GsRequestSnapshotRequest {
    // The reply is empty; the state itself is carried by GsSnapshotEvent.
    static constexpr const char* MessageType = "gs.requestSnapshot";
    using Reply = GsRequestSnapshotResponse;
};
BOOST_DESCRIBE_STRUCT(GsRequestSnapshotRequest, (), ())

struct GsRoomPlayer {
    int64_t playerId = 0;
    std::string sid;  ///< of the seat
    std::string tid;  ///< of the ticket
    int64_t joinedAt = 0;
};
BOOST_DESCRIBE_STRUCT(GsRoomPlayer, (), (playerId, sid, tid, joinedAt))

struct GsRoom {
    std::string roomId;
    GameMode mode{};
    std::string matchId;
    int32_t capacity = 0;
    RoomPhase phase{};
    // A point in time, not the time left; empty if no end is given for the phase.
    std::optional<int64_t> phaseEndsAt;
    bool accepting = false;  ///< takes new players
    std::vector<GsRoomPlayer> players;
};
BOOST_DESCRIBE_STRUCT(GsRoom, (), (roomId, mode, matchId, capacity, phase, phaseEndsAt, accepting, players))

struct GsStats {
    int32_t players = 0;
    int32_t rooms = 0;
};
BOOST_DESCRIBE_STRUCT(GsStats, (), (players, rooms))

struct GsSnapshotEvent {
    static constexpr const char* MessageType = "gs.snapshot";

    // Numbers the server's reports, so a join with 8 can be placed after a snapshot with 7.
    // GsClosingEvent is the one event here without it.
    int64_t seq = 0;
    bool draining = false;
    GsStats stats;
    // Rooms come with their players, so a snapshot describes the state by itself, whereas joins
    // and departures tell only of one change.
    std::vector<GsRoom> rooms;
};
BOOST_DESCRIBE_STRUCT(GsSnapshotEvent, (), (seq, draining, stats, rooms))

struct GsPlayerJoinedEvent {
    static constexpr const char* MessageType = "gs.playerJoined";

    int64_t seq = 0;
    std::string roomId;
    int64_t playerId = 0;
    std::string sid;
    std::string tid;
    SeatKind kind{};
    int64_t at = 0;
};
BOOST_DESCRIBE_STRUCT(GsPlayerJoinedEvent, (), (seq, roomId, playerId, sid, tid, kind, at))

struct GsPlayerLeftEvent {
    static constexpr const char* MessageType = "gs.playerLeft";

    int64_t seq = 0;
    std::string roomId;
    int64_t playerId = 0;
    std::string sid;
    // Starts as Unknown, so the sender has to set it for the receiver to tell a departure from a
    // lost connection.
    PlayerLeftReason reason{};
    int64_t at = 0;
};
BOOST_DESCRIBE_STRUCT(GsPlayerLeftEvent, (), (seq, roomId, playerId, sid, reason, at))

struct GsRoomStateEvent {
    static constexpr const char* MessageType = "gs.roomState";

    int64_t seq = 0;
    // The room as a whole, including its player list, rather than only what changed.
    GsRoom room;
};
BOOST_DESCRIBE_STRUCT(GsRoomStateEvent, (), (seq, room))

struct GsRoomClosedEvent {
    static constexpr const char* MessageType = "gs.roomClosed";

    int64_t seq = 0;
    std::string roomId;
    RoomCloseReason reason{};
};
BOOST_DESCRIBE_STRUCT(GsRoomClosedEvent, (), (seq, roomId, reason))

struct GsStatusEvent {
    static constexpr const char* MessageType = "gs.status";

    int64_t seq = 0;
    // The same flag as in the hello and the snapshot, so a change can be reported without sending
    // all rooms.
    bool draining = false;
};
BOOST_DESCRIBE_STRUCT(GsStatusEvent, (), (seq, draining))

struct GsClosingEvent {
    static constexpr const char* MessageType = "gs.closing";

    GsClosingReason reason{};
};
BOOST_DESCRIBE_STRUCT(GsClosingEvent, (), (reason))

/// The websocket codes with which the node ends a game server's link.
struct GsCloseCodes {
    // WebSocket leaves codes 4000 to 4999 to applications, so values in this range do not clash
    // with the protocol's own, such as 1000.
    static constexpr int AuthFailed = 4001;
    static constexpr int ProtocolUnsupported = 4003;
    static constexpr int HelloTimeout = 4004;
    static constexpr int ProtocolError = 4005;
    static constexpr int ConnectionReplaced = 4006;
    static constexpr int TooLarge = 4008;
};

}  // namespace Project::Contracts
