// The player's party as the node knows it, and the invitations to and from it. The node decides; what is kept here is
// replaced by each newer state that it sends.
#pragma once

#include "game/net/contracts/messages/PartyMessages.h"
#include "game/net/services/NodeRequester.h"

namespace Project::Net::Services {

enum class PartyNoticeKind {
    MemberFailed,
    ContinueFailed,
    MatchLost,
    InviteExpired,
    InviteDeclined,
    PartyLost,
    Kicked,
    Incompatible,
    Disbanded,
    Left
};
BOOST_DESCRIBE_ENUM(PartyNoticeKind, MemberFailed, ContinueFailed, MatchLost, InviteExpired, InviteDeclined, PartyLost,
                    Kicked, Incompatible, Disbanded, Left)

/// A notice for the player.
struct PartyNotice {
    PartyNoticeKind kind{};
    int64_t playerId = 0;  ///< whom it is about, if anybody
    std::string name = {};

    std::string ToString() const;
};

struct IncomingInvite {
    Contracts::PartyInvitedEvent invite;
    double receivedAt = 0;  ///< or confirmed by the node since

    /// Its lifetime in seconds.
    double Lifetime() const { return std::max(0.0, double(invite.expiresInMs) / 1000); }
    double ExpiresAt() const { return receivedAt + Lifetime(); }
};

struct PartyInviteSent {
    int64_t playerId = 0;
    std::string inviteId;
    std::string source;  ///< where the player did it
    int partySize = 1;
};

class PartyService : public std::enable_shared_from_this<PartyService> {
public:
    explicit PartyService(std::shared_ptr<NodeRequester> requests);

    /// Once per frame: lets invitations expire.
    void Tick();

    const std::optional<Contracts::PartyState>& Party() const { return _party; }
    bool IsInParty() const { return _party.has_value(); }
    bool IsLeader() const { return _party && _selfId && _party->leaderId == _selfId; }
    /// Null for non-members.
    const Contracts::PartyMember* Member(int64_t playerId) const;
    bool IsMember(int64_t playerId) const { return Member(playerId) != nullptr; }
    int Size() const { return _party ? int(_party->members.size()) : 0; }
    int MaxSize() const;
    bool IsFull() const { return _party && Size() >= MaxSize(); }
    Contracts::PartyActivityKind Activity() const;
    /// That the party is in, or on its way to; empty otherwise.
    std::string MatchId() const;
    /// When the choice after a match ends, on the clock of the connections.
    const std::optional<double>& DecisionEndsAt() const { return _decisionEndsAt; }

    int64_t SelfId() const { return _selfId; }
    const std::optional<Contracts::SessionLimits>& Limits() const { return _limits; }
    /// Nothing can be done at the moment.
    bool IsStale() const { return !_requests->Connection().AvailableForActions(); }

    template <class Reply>
    using Answer = engine::Task<Realtime::RealtimeResult<Reply>>;
    Answer<Contracts::PartyLeaveResponse> LeaveAsync(engine::CancellationToken cancellation = {});
    Answer<Contracts::PartyKickResponse> KickAsync(int64_t playerId, engine::CancellationToken cancellation = {});
    Answer<Contracts::PartyDecideResponse> DecideAsync(Contracts::AfterMatchChoice choice,
                                                       engine::CancellationToken cancellation = {});

    // Invitations
    Answer<Contracts::PartyInviteResponse> InviteAsync(int64_t playerId, std::string source, std::string name = {},
                                                       engine::CancellationToken cancellation = {});
    Answer<Contracts::PartyRespondResponse> RespondAsync(std::string inviteId, bool accept,
                                                         engine::CancellationToken cancellation = {});
    /// To this player, in the order in which they came.
    const std::vector<IncomingInvite>& Invites() const { return _incoming; }
    double SecondsLeft(const IncomingInvite& invite) const { return std::max(0.0, invite.ExpiresAt() - Now()); }
    bool HasPendingInvite(int64_t playerId) const;

    engine::Event<> Changed;  ///< the party, an invitation, or whether it is stale; comes last
    engine::Event<const PartyNotice&> NoticeRaised;
    engine::Event<const Contracts::PartyState&> Joined;
    engine::Event<const IncomingInvite&> InviteReceived;
    engine::Event<const IncomingInvite&> InviteRemoved;
    engine::Event<const PartyInviteSent&> InviteSent;
    engine::Event<int64_t, const std::string&> InviteRefused;             ///< player, code
    engine::Event<const std::string&, const std::string&> AcceptRefused;  ///< invitation, code if the node refused
    engine::Event<const Contracts::PartyMember&, const std::string&> InvitedMemberJoined;  ///< and the invitation

private:
    /// An invitation that the player sent.
    struct SentInvite {
        std::string inviteId;
        int64_t playerId = 0;
        std::string name;
        double expiresAt = 0;
        bool isExpired = false;  ///< kept to know the name when the node says so too
    };

    double Now() const { return _requests->Scheduler().Now(); }
    void OnSnapshot(const Contracts::SessionHelloResponse& snapshot);
    void OnUpdated(const Contracts::PartyUpdatedEvent& event);
    void Apply(const std::optional<Contracts::PartyState>& next);
    void Notify(PartyNotice notice);
    void ForgetLeaving();

    void OnInvited(const Contracts::PartyInvitedEvent& invite);
    void OnInviteClosed(const Contracts::PartyInviteClosedEvent& event);
    void ReconcileInvites(const std::vector<Contracts::PartyInvitedEvent>& live);
    template <class Condition>
    bool RemoveInvites(Condition isOver);
    void SettleInvite(const Contracts::PartyMember& member);
    const Contracts::PartyOutgoingInvite* InviteOfParty(const std::string& inviteId) const;

    std::shared_ptr<NodeRequester> _requests;
    std::optional<Contracts::PartyState> _party;
    std::optional<double> _decisionEndsAt;
    int64_t _selfId = 0;  ///< 0 until the node sends it
    std::optional<Contracts::SessionLimits> _limits;
    std::vector<IncomingInvite> _incoming;
    std::vector<SentInvite> _sent;

    // A party that is gone after a reconnect needs no notice if the player left it, or logged in anew.
    bool _isLeaving = false;
    int _leaveRequests = 0;
    bool _isNewSession = false;

    std::vector<engine::Subscription> _subscriptions;
};

}  // namespace Project::Net::Services
