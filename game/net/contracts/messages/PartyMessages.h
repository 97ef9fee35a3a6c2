// Parties: their state, the invitations and what their members may do.
#pragma once

#include "game/net/contracts/GameModes.h"
#include "game/net/contracts/PlayerProfile.h"
#include "game/net/contracts/messages/SeatMessages.h"

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Project::Contracts {

// Unknown comes first in this and the other enums here, so a field initialised with {} reads as
// Unknown until it is set.
enum class PartyMemberState { Unknown, Lobby, Entering, InMatch, AfterMatch, Failed, Online };
// Boost.Describe knows only the enumerators listed here, so a new one must be added in both
// places.
BOOST_DESCRIBE_ENUM(PartyMemberState, Unknown, Lobby, Entering, InMatch, AfterMatch, Failed, Online)

enum class MemberConnection { Unknown, Ok, Lost };
BOOST_DESCRIBE_ENUM(MemberConnection, Unknown, Ok, Lost)

enum class PartyActivityKind { Unknown, Idle, Starting, InMatch, AfterMatch };
BOOST_DESCRIBE_ENUM(PartyActivityKind, Unknown, Idle, Starting, InMatch, AfterMatch)

enum class PartyUpdateReason {
    // Covers both departures of members and failures of the whole party's match, so a reason alone
    // does not mean that the party is gone; PartyUpdatedEvent::party tells that.
    Unknown,
    Left,
    Kicked,
    Disbanded,
    Disconnected,
    Incompatible,
    MatchLost,
    ContinueFailed
};
BOOST_DESCRIBE_ENUM(PartyUpdateReason, Unknown, Left, Kicked, Disbanded, Disconnected, Incompatible, MatchLost,
                    ContinueFailed)

enum class AfterMatchChoice { Unknown, Continue, Lobby };
BOOST_DESCRIBE_ENUM(AfterMatchChoice, Unknown, Continue, Lobby)

enum class InviteCloseReason { Unknown, Accepted, Declined, Expired, PartyFull, PartyGone };
BOOST_DESCRIBE_ENUM(InviteCloseReason, Unknown, Accepted, Declined, Expired, PartyFull, PartyGone)

struct PartyMember {
    int64_t playerId = 0;
    std::string name;
    // None means that no rating was given, which differs from a rating of 0.
    std::optional<double> rating;
    PartyMemberState state{};
    std::optional<GameMode> mode;
    MemberConnection connection{};
};
// The first list is for base classes, the second for members. A field missing from it still
// compiles but is invisible to code that walks the description.
BOOST_DESCRIBE_STRUCT(PartyMember, (), (playerId, name, rating, state, mode, connection))

/// An invitation of the party that is not answered yet.
struct PartyOutgoingInvite {
    std::string inviteId;
    int64_t playerId = 0;
    std::string name;
    // A remaining time, not a clock time: 30000 means 30 seconds from when the value was made, so
    // a reader has to note when it got it.
    int64_t expiresInMs = 0;
};
BOOST_DESCRIBE_STRUCT(PartyOutgoingInvite, (), (inviteId, playerId, name, expiresInMs))

struct PartyActivity {
    // One struct serves all kinds, so the optional fields must be checked before use, whatever the
    // kind says.
    PartyActivityKind kind{};
    std::optional<GameMode> mode;
    std::optional<int64_t> decisionInMs;  ///< left for the choice after a match
    std::string matchId;
};
BOOST_DESCRIBE_STRUCT(PartyActivity, (), (kind, mode, decisionInMs, matchId))

struct PartyState {
    std::string partyId;
    // Lets a reader order two states of one party: revision 8 replaces 7, and a late 7 can be told
    // apart as outdated.
    int64_t rev = 0;  ///< grows with every change
    int64_t leaderId = 0;
    std::string region;
    int32_t maxSize = 0;  ///< 0: not given
    // Members and open invitations are separate lists, so the size of this one does not count
    // players who have yet to answer.
    std::vector<PartyMember> members;
    std::vector<PartyOutgoingInvite> invites;
    // None means that no activity was given, which is not the same as an activity of kind Idle.
    std::optional<PartyActivity> activity;
};
BOOST_DESCRIBE_STRUCT(PartyState, (), (partyId, rev, leaderId, region, maxSize, members, invites, activity))

struct PartyUpdatedEvent {
    static constexpr const char* MessageType = "party.updated";

    // The state is sent whole, not as a difference, in the same struct that SessionHelloResponse
    // uses.
    std::optional<PartyState> party;  ///< none when the player is in no party any more
    // Independent of the party field: a reason can come with a state that goes on or with none at
    // all.
    std::optional<PartyUpdateReason> reason;
};
BOOST_DESCRIBE_STRUCT(PartyUpdatedEvent, (), (party, reason))

struct PartyInvitedEvent {
    // SessionHelloResponse also carries a list of these, so a change of fields here changes the
    // hello reply too.
    static constexpr const char* MessageType = "party.invited";

    std::string inviteId;
    PlayerProfile from;
    int32_t partySize = 0;
    int64_t expiresInMs = 0;
};
BOOST_DESCRIBE_STRUCT(PartyInvitedEvent, (), (inviteId, from, partySize, expiresInMs))

struct PartyInviteClosedEvent {
    static constexpr const char* MessageType = "party.inviteClosed";

    std::string inviteId;
    InviteCloseReason reason{};
};
BOOST_DESCRIBE_STRUCT(PartyInviteClosedEvent, (), (inviteId, reason))

struct PartyInviteResponse {
    // Replies repeat the name of their request, because Messages::Answer builds the envelope with
    // request.type. The envelope kind, not the name, tells the two apart.
    static constexpr const char* MessageType = "party.invite";

    std::string inviteId;
    int64_t expiresInMs = 0;
};
BOOST_DESCRIBE_STRUCT(PartyInviteResponse, (), (inviteId, expiresInMs))

struct PartyInviteRequest {
    // The key under which Messages::On stores the handler; Reply fixes what that handler must
    // return.
    static constexpr const char* MessageType = "party.invite";
    using Reply = PartyInviteResponse;

    int64_t playerId = 0;
};
BOOST_DESCRIBE_STRUCT(PartyInviteRequest, (), (playerId))

struct PartyRespondResponse {
    // Even an empty reply is sent: the requester learns of success by getting a response instead
    // of a failure.
    static constexpr const char* MessageType = "party.respond";
};
BOOST_DESCRIBE_STRUCT(PartyRespondResponse, (), ())

struct PartyRespondRequest {
    static constexpr const char* MessageType = "party.respond";
    using Reply = PartyRespondResponse;

    std::string inviteId;
    // Three states: true, false and not given. Test the value, not just the optional, since an
    // optional holding false still converts to true.
    std::optional<bool> accept;
};
BOOST_DESCRIBE_STRUCT(PartyRespondRequest, (), (inviteId, accept))

struct PartyLeaveResponse {
    static constexpr const char* MessageType = "party.leave";
};
BOOST_DESCRIBE_STRUCT(PartyLeaveResponse, (), ())

struct PartyLeaveRequest {
    static constexpr const char* MessageType = "party.leave";
    using Reply = PartyLeaveResponse;
};
// Needed even with nothing to list, as Boost.Describe treats a type without it as not described.
BOOST_DESCRIBE_STRUCT(PartyLeaveRequest, (), ())

struct PartyKickResponse {
    static constexpr const char* MessageType = "party.kick";
};
BOOST_DESCRIBE_STRUCT(PartyKickResponse, (), ())

struct PartyKickRequest {
    static constexpr const char* MessageType = "party.kick";
    using Reply = PartyKickResponse;

    int64_t playerId = 0;
};
BOOST_DESCRIBE_STRUCT(PartyKickRequest, (), (playerId))

struct PartyStartResponse {
    static constexpr const char* MessageType = "party.start";
};
BOOST_DESCRIBE_STRUCT(PartyStartResponse, (), ())

struct PartyStartRequest {
    static constexpr const char* MessageType = "party.start";
    using Reply = PartyStartResponse;

    GameMode mode{};
    // The same pair of fields as in SeatPlayRequest, which is why this header needs
    // SeatMessages.h.
    PlaySource source{};
};
BOOST_DESCRIBE_STRUCT(PartyStartRequest, (), (mode, source))

struct PartyDecideResponse {
    static constexpr const char* MessageType = "party.decide";
};
BOOST_DESCRIBE_STRUCT(PartyDecideResponse, (), ())

struct PartyDecideRequest {
    static constexpr const char* MessageType = "party.decide";
    using Reply = PartyDecideResponse;

    // Stays Unknown unless set, so a missing choice is not mistaken for Continue or Lobby.
    // PartyActivity::decisionInMs gives the time left for it.
    AfterMatchChoice choice{};
};
BOOST_DESCRIBE_STRUCT(PartyDecideRequest, (), (choice))

}  // namespace Project::Contracts
