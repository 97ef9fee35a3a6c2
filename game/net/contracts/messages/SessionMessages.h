// The messages that open, keep and end a player's session on the node.
#pragma once

#include "game/net/contracts/LocalizedTexts.h"
#include "game/net/contracts/messages/FriendMessages.h"
#include "game/net/contracts/messages/PartyMessages.h"
#include "game/net/contracts/messages/PresenceMessages.h"
#include "game/net/contracts/messages/RegionMessages.h"

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Project::Contracts {

// None states that the player is nowhere, while Unknown is just the value of a kind that was not
// set.
enum class LocationKind { Unknown, None, Lobby, Match };
BOOST_DESCRIBE_ENUM(LocationKind, Unknown, None, Lobby, Match)

enum class NoticeKind { Unknown, RestartSoon, Maintenance, Info };
BOOST_DESCRIBE_ENUM(NoticeKind, Unknown, RestartSoon, Maintenance, Info)

enum class SessionCloseReason {
    // A new reason also needs a place in the description below and a case in NodeCloseCodes::For,
    // which otherwise answers with TryAgainLater.
    Unknown,
    TokenInvalid,
    TokenExpired,
    SessionReplaced,
    UpdateRequired,
    ProtocolUnsupported,
    HelloTimeout,
    ProtocolError,
    ConnectionReplaced,
    RateLimited,
    TooLarge,
    SlowConsumer,
    ServerRestart,
    Unavailable,
    Maintenance
};
BOOST_DESCRIBE_ENUM(SessionCloseReason, Unknown, TokenInvalid, TokenExpired, SessionReplaced, UpdateRequired,
                    ProtocolUnsupported, HelloTimeout, ProtocolError, ConnectionReplaced, RateLimited, TooLarge,
                    SlowConsumer, ServerRestart, Unavailable, Maintenance)

struct PlayerLocation {
    LocationKind kind{};
    // Nothing in the struct ties these optionals to the kind, so check each before reading it.
    std::optional<std::string> roomId;
    std::optional<std::string> matchId;
    std::optional<GameMode> mode;
};
BOOST_DESCRIBE_STRUCT(PlayerLocation, (), (kind, roomId, matchId, mode))

/// Values of 0 or less mean unset.
struct SessionLimits {
    int32_t partyMaxSize = 0;
    // A 0 is therefore not a limit of zero characters; a reader that compares lengths must test
    // for a positive value first.
    int32_t chatMaxLength = 0;
    int64_t inviteTtlMs = 0;
};
BOOST_DESCRIBE_STRUCT(SessionLimits, (), (partyMaxSize, chatMaxLength, inviteTtlMs))

struct SessionNoticeEvent {
    static constexpr const char* MessageType = "session.notice";

    NoticeKind kind{};
    TextByLanguage text;
    // A countdown, so the receiver has to add it to its own time of arrival. None means that no
    // moment was given, unlike 0.
    std::optional<int64_t> atInMs;  ///< until it happens
};
BOOST_DESCRIBE_STRUCT(SessionNoticeEvent, (), (kind, text, atInMs))

/// Sent just before the node closes the link.
struct SessionClosedEvent {
    static constexpr const char* MessageType = "session.closed";

    // More exact than the close code that follows: TokenInvalid and TokenExpired both end the link
    // with 4001 but differ here.
    SessionCloseReason reason{};
};
BOOST_DESCRIBE_STRUCT(SessionClosedEvent, (), (reason))

struct SessionProfileEvent {
    static constexpr const char* MessageType = "session.profile";

    PlayerProfile you;
};
BOOST_DESCRIBE_STRUCT(SessionProfileEvent, (), (you))

/// The whole state of the player's session.
struct SessionHelloResponse {
    // Built from the same structs that later events carry, such as PartyState and
    // SeatAssignedEvent, so one piece of client code can apply both the first state and its
    // updates.
    static constexpr const char* MessageType = "session.hello";

    int32_t protocol = 0;
    std::string serverVersion;
    std::string connId;
    // The same record that SessionProfileEvent sends on its own.
    std::optional<PlayerProfile> you;
    std::optional<SessionRegion> region;
    // The measurements made by this plan go back in a RegionReportRequest, whose reply may name a
    // region of the same type as the field above.
    std::optional<RegionPingPlan> regionPing;
    std::optional<PlayerLocation> location;
    std::optional<SeatAssignedEvent> seat;
    std::optional<PartyState> party;
    // A plain list, so unlike the optional fields it cannot tell "no invitations" from "not
    // given".
    std::vector<PartyInvitedEvent> invites;
    std::optional<FriendsListEvent> friends;
    std::optional<PresenceOnlineEvent> online;
    // There are two levels of absence: no limits at all, or a limit inside that is unset.
    std::optional<SessionLimits> limits;
    std::optional<SessionNoticeEvent> notice;
};
// A long list that must be kept in step with the fields by hand; the compiler does not report one
// that was left out.
BOOST_DESCRIBE_STRUCT(SessionHelloResponse, (),
                      (protocol, serverVersion, connId, you, region, regionPing, location, seat, party, invites,
                       friends, online, limits, notice))

/// The first message on every link.
struct SessionHelloRequest {
    static constexpr const char* MessageType = "session.hello";
    using Reply = SessionHelloResponse;

    std::string token;  ///< a secret
    // Both directions have a protocol number, so each side can see which one the other speaks.
    int32_t protocol = 0;
    std::string appVersion;
    std::string compatKey;
    std::string netConfigHash;
    // This and the next three may be left out, which stays distinct from sending an empty text.
    std::optional<std::string> subPlatform;
    std::optional<std::string> language;
    std::optional<std::string> installId;
    std::optional<std::string> clientSessionId;
};
BOOST_DESCRIBE_STRUCT(SessionHelloRequest, (),
                      (token, protocol, appVersion, compatKey, netConfigHash, subPlatform, language, installId,
                       clientSessionId))

struct SessionPingResponse {
    static constexpr const char* MessageType = "session.ping";
};
BOOST_DESCRIBE_STRUCT(SessionPingResponse, (), ())

struct SessionPingRequest {
    // Has no fields, but as a request it still gets a reply, so a round trip shows that the other
    // end answers.
    static constexpr const char* MessageType = "session.ping";
    using Reply = SessionPingResponse;
};
BOOST_DESCRIBE_STRUCT(SessionPingRequest, (), ())

struct SessionTokenResponse {
    static constexpr const char* MessageType = "session.token";

    std::string name;
};
BOOST_DESCRIBE_STRUCT(SessionTokenResponse, (), (name))

struct SessionTokenRequest {
    // Since the hello comes first on every link, this token arrives on a link that has already
    // presented one.
    static constexpr const char* MessageType = "session.token";
    using Reply = SessionTokenResponse;

    std::string token;  ///< a secret
};
BOOST_DESCRIBE_STRUCT(SessionTokenRequest, (), (token))

/// The websocket codes with which the node ends a link.
struct NodeCloseCodes {
    // The codes from 4001 up lie in the 4000 to 4999 range that the websocket standard leaves to
    // applications, while 1012 and 1013 are registered general codes.
    static constexpr int TokenRejected = 4001;
    static constexpr int SessionReplaced = 4002;
    static constexpr int UpdateRequired = 4003;
    static constexpr int HelloTimeout = 4004;
    static constexpr int ProtocolError = 4005;
    static constexpr int ConnectionReplaced = 4006;
    // The application's own 4008, not the standard 1008 for a policy violation.
    static constexpr int PolicyViolation = 4008;
    static constexpr int ServerRestart = 1012;
    static constexpr int TryAgainLater = 1013;

    // Gives a code for every reason, with TryAgainLater as the fallback.
    static int For(SessionCloseReason reason);
};

}  // namespace Project::Contracts
