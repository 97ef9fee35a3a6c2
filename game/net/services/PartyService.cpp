/*
 * Keeps a copy of the node's party state and two lists of invitations, and turns differences
 * between the old and the new state into events. Snapshots and party updates both go through
 * Apply, which replaces _party and compares members; invitation events change _incoming and _sent
 * directly. The request methods don't touch _party: its changes arrive as events from the node.
 * Tick must run regularly, because incoming invitations run out on the local clock. Changed is
 * raised last, after the more specific events.
 */
#include "game/net/services/PartyService.h"
#include "engine/text/Names.h"

namespace Project::Net::Services {

using namespace engine;
using namespace Contracts;
using Realtime::RealtimeDropCause;
using Realtime::RealtimeFailure;
using Realtime::RealtimeStatus;

namespace {

constexpr int DefaultMaxSize = 8;

// A missing reason counts as Unknown and, like the other reasons not listed here, gives Left.
PartyNoticeKind WhyGone(const std::optional<PartyUpdateReason>& reason) {
    switch (reason.value_or(PartyUpdateReason::Unknown)) {
        case PartyUpdateReason::Kicked: return PartyNoticeKind::Kicked;
        case PartyUpdateReason::Disbanded: return PartyNoticeKind::Disbanded;
        case PartyUpdateReason::Disconnected: return PartyNoticeKind::PartyLost;
        case PartyUpdateReason::Incompatible: return PartyNoticeKind::Incompatible;
        default: return PartyNoticeKind::Left;
    }
}

// The result points into the party's own member list, so it must not be kept after that party is
// replaced.
const PartyMember* FindMember(const std::optional<PartyState>& party, int64_t playerId) {
    if (!party) return nullptr;
    auto place = std::ranges::find(party->members, playerId, &PartyMember::playerId);
    return place == party->members.end() ? nullptr : &*place;
}

// Holds a reference to the id, not a copy. The string has to outlive the condition and must not be
// part of _incoming, because RemoveInvites moves and erases entries there while it still uses the
// condition.
auto HasId(const std::string& inviteId) {
    return [&inviteId](const IncomingInvite& known) { return known.invite.inviteId == inviteId; };
}

}  // namespace

std::string PartyNotice::ToString() const { return name.empty() ? EnumName(kind) : fmt::format("{} {}", kind, name); }

PartyService::PartyService(std::shared_ptr<NodeRequester> requests) : _requests(std::move(requests)) {
    if (!_requests) throw std::invalid_argument("requests");
    auto& connection = _requests->Connection();
    auto keep = [this](Subscription subscription) { _subscriptions.push_back(std::move(subscription)); };
    keep(connection.SnapshotReceived.Subscribe([this](auto& snapshot) { OnSnapshot(snapshot); }));
    keep(connection.StatusChanged.Subscribe([this](RealtimeStatus status) {
        // The next snapshot then belongs to a new session, so a party missing from it is not
        // reported as lost.
        if (status == RealtimeStatus::Closed) _isNewSession = true;
        Changed.Raise();
    }));
    keep(connection.ActionsAvailabilityChanged.Subscribe([this](bool) { Changed.Raise(); }));
    keep(connection.Dropped.Subscribe([this](auto& drop) {
        if (drop.cause == RealtimeDropCause::NewLogin) _isNewSession = true;
    }));
    keep(connection.On<PartyUpdatedEvent>([this](auto& event) { OnUpdated(event); }));
    keep(connection.On<PartyInvitedEvent>([this](auto& invite) { OnInvited(invite); }));
    keep(connection.On<PartyInviteClosedEvent>([this](auto& event) { OnInviteClosed(event); }));
}

// The party

const PartyMember* PartyService::Member(int64_t playerId) const { return FindMember(_party, playerId); }

// Sizes of zero or less count as unset. A party with 0 and limits with 5 give 5; with neither set,
// the result is DefaultMaxSize.
int PartyService::MaxSize() const {
    if (_party && _party->maxSize > 0) return _party->maxSize;
    return _limits && _limits->partyMaxSize > 0 ? _limits->partyMaxSize : DefaultMaxSize;
}

PartyActivityKind PartyService::Activity() const {
    return _party && _party->activity ? _party->activity->kind : PartyActivityKind::Idle;
}

std::string PartyService::MatchId() const {
    const bool hasMatch = Activity() == PartyActivityKind::Starting || Activity() == PartyActivityKind::InMatch;
    // Both kinds can only have come from an existing activity, so it is read without another
    // check.
    return hasMatch ? _party->activity->matchId : "";
}

// The order matters. _selfId is set before Apply, which uses it to skip the player's own entry.
// isLost is worked out before Apply replaces _party and before the flags it reads are cleared. The
// PartyLost notice comes after Apply, so listeners already see that the party is gone.
void PartyService::OnSnapshot(const SessionHelloResponse& snapshot) {
    std::erase_if(_sent, [](auto& invite) { return invite.isExpired; });
    if (snapshot.you) _selfId = snapshot.you->playerId;
    if (snapshot.limits) _limits = snapshot.limits;

    const bool isLost = _party && !snapshot.party && !_isLeaving && !_isNewSession;
    _isNewSession = false;
    ForgetLeaving();
    Apply(snapshot.party);
    // Without a party there is no list to compare with, so the sent invitations stay.
    if (_party) std::erase_if(_sent, [this](auto& invite) { return !InviteOfParty(invite.inviteId); });
    if (isLost) Notify({PartyNoticeKind::PartyLost});
    ReconcileInvites(snapshot.invites);
    Changed.Raise();
}

void PartyService::OnUpdated(const PartyUpdatedEvent& event) {
    const bool wasInParty = IsInParty();
    // Revisions are compared only within one party. With rev 7 held, an update with rev 7 or 6 is
    // dropped together with its reason, while a different partyId is accepted at any rev. An
    // update without a party has no rev and is always applied.
    if (wasInParty && event.party && event.party->partyId == _party->partyId && event.party->rev <= _party->rev) {
        return Log::Info("[PartyService] party.updated rev {} after {} skipped", event.party->rev, _party->rev);
    }
    Apply(event.party);
    if (!wasInParty && event.party) {
        ForgetLeaving();
        Joined.Raise(*event.party);
    }
    if (event.reason == PartyUpdateReason::ContinueFailed) Notify({PartyNoticeKind::ContinueFailed});
    if (event.reason == PartyUpdateReason::MatchLost) Notify({PartyNoticeKind::MatchLost});
    if (wasInParty && !event.party) Notify({WhyGone(event.reason)});
    Changed.Raise();
}

void PartyService::Apply(const std::optional<PartyState>& next) {
    auto previous = std::exchange(_party, next);
    // Members of another party say nothing about this one. With previous empty, everyone but the
    // player counts as new below.
    if (previous && next && previous->partyId != next->partyId) previous.reset();

    _decisionEndsAt.reset();
    // Activity already reads the new party here, so next and its activity exist. A decisionInMs of
    // 15000 at clock time 100 gives 115; a negative value gives the current time.
    if (Activity() == PartyActivityKind::AfterMatch && next->activity->decisionInMs) {
        _decisionEndsAt = Now() + std::max(0.0, double(*next->activity->decisionInMs) / 1000);
    }
    if (!next) return;
    for (auto& member : next->members) {
        if (member.playerId == _selfId) continue;
        const PartyMember* before = FindMember(previous, member.playerId);
        // Only the change to Failed is reported, so further updates with the member still in that
        // state stay silent.
        if (member.state == PartyMemberState::Failed && (!before || before->state != PartyMemberState::Failed)) {
            Notify({PartyNoticeKind::MemberFailed, member.playerId, member.name});
        }
        // A member seen for the first time may be someone the player invited.
        if (!before) SettleInvite(member);
    }
}

void PartyService::Notify(PartyNotice notice) {
    Log::Info("[PartyService] {}", notice.ToString());
    NoticeRaised.Raise(notice);
}

// While a leave request is still running the flag has to stay, or a snapshot without the party
// would be reported as a loss.
void PartyService::ForgetLeaving() {
    if (_leaveRequests == 0) _isLeaving = false;
}

PartyService::Answer<PartyLeaveResponse> PartyService::LeaveAsync(CancellationToken cancellation) {
    // Lowers the count however the coroutine ends, including by a cancellation that throws.
    struct Leaving {
        int& requests;
        ~Leaving() { --requests; }
    } leaving{++_leaveRequests};
    // Stays set after the call ends. If the reply is lost but the node did remove the player, the
    // next snapshot then shows no party and raises no PartyLost notice.
    _isLeaving = true;
    co_return co_await _requests->SendAsync(PartyLeaveRequest{}, NodeCallOptions::PlayerAction(), cancellation);
}

PartyService::Answer<PartyKickResponse> PartyService::KickAsync(int64_t playerId, CancellationToken cancellation) {
    auto result =
        co_await _requests->SendAsync(PartyKickRequest{playerId}, NodeCallOptions::PlayerAction(), cancellation);
    if (result.IsRefused(ErrorCodes::NotInParty)) result = {{result.type}, {}};  // already gone: success
    co_return result;
}

PartyService::Answer<PartyDecideResponse> PartyService::DecideAsync(AfterMatchChoice choice,
                                                                    CancellationToken cancellation) {
    return _requests->SendAsync(PartyDecideRequest{choice}, NodeCallOptions::PlayerAction(), std::move(cancellation));
}

// Invitations from others

void PartyService::OnInvited(const PartyInvitedEvent& invite) {
    if (invite.inviteId.empty()) return;
    // A repeated invitation is removed and added anew, so listeners get InviteRemoved before
    // InviteReceived, and its lifetime counts from now.
    RemoveInvites(HasId(invite.inviteId));
    _incoming.push_back({invite, Now()});
    // Listeners get a copy, because one that changes _incoming could move or destroy the stored
    // entry.
    InviteReceived.Raise(IncomingInvite(_incoming.back()));
    Changed.Raise();
}

// Makes _incoming match the node's list: entries missing from it are removed, known ones are
// refreshed in place without an event, and new ones are announced. Changed is left to the caller.
void PartyService::ReconcileInvites(const std::vector<PartyInvitedEvent>& live) {
    RemoveInvites([&](const IncomingInvite& known) {
        return std::ranges::find(live, known.invite.inviteId, &PartyInvitedEvent::inviteId) == live.end();
    });
    for (auto& invite : live) {
        if (invite.inviteId.empty()) continue;
        // Looked up afresh for each invitation, since listeners and push_back can invalidate an
        // earlier iterator.
        auto known = std::ranges::find_if(_incoming, HasId(invite.inviteId));
        if (known != _incoming.end()) {
            *known = {invite, Now()};
        } else {
            _incoming.push_back({invite, Now()});
            InviteReceived.Raise(IncomingInvite(_incoming.back()));
        }
    }
}

// The condition runs twice over the list, so it must give the same answer both times. Events are
// raised only after the erase, so listeners find the invitations already gone.
template <class Condition>
bool PartyService::RemoveInvites(Condition isOver) {
    std::vector<IncomingInvite> removed;
    std::ranges::copy_if(_incoming, std::back_inserter(removed), isOver);
    std::erase_if(_incoming, isOver);
    for (auto& invite : removed) InviteRemoved.Raise(invite);
    return !removed.empty();
}

PartyService::Answer<PartyRespondResponse> PartyService::RespondAsync(std::string inviteId, bool accept,
                                                                      CancellationToken cancellation) {
    auto result = co_await _requests->SendAsync(PartyRespondRequest{inviteId, accept}, NodeCallOptions::PlayerAction(),
                                                cancellation);
    const bool isGone = result.IsRefused(ErrorCodes::InviteExpired) || result.IsRefused(ErrorCodes::InviteNotFound);
    // A declined invitation disappears even if the request failed; if the node still lists it, the
    // next snapshot brings it back. One whose acceptance failed stays, so the player can try
    // again, unless the node says that it no longer exists.
    if (result.IsOk() || !accept || isGone) {
        if (RemoveInvites(HasId(inviteId))) Changed.Raise();
    } else {
        Log::Warning("[PartyService] respond {} accept={}: {}", inviteId, engine::FlagText(accept), result.ToString());
    }
    if (accept && !result.IsOk()) {
        // The code is empty when the failure was not a refusal by the node, such as a lost link.
        AcceptRefused.Raise(inviteId, result.failure == RealtimeFailure::Refused ? result.Code() : "");
    }
    co_return result;
}

// Invitations to others

PartyService::Answer<PartyInviteResponse> PartyService::InviteAsync(int64_t playerId, std::string source,
                                                                    std::string name, CancellationToken cancellation) {
    auto result =
        co_await _requests->SendAsync(PartyInviteRequest{playerId}, NodeCallOptions::PlayerAction(), cancellation);
    if (result.IsOk()) {
        const std::string& inviteId = result.value.inviteId;
        if (!inviteId.empty()) {
            const PartyOutgoingInvite* known = InviteOfParty(inviteId);
            // The name given by the caller wins; the party's own list only fills in an empty one.
            if (name.empty() && known) name = known->name;
            // Inviting the same player again may return the same id, so the old entry is replaced
            // and its expiry starts over.
            std::erase_if(_sent, [&](auto& invite) { return invite.inviteId == inviteId; });
            const double lifetime = std::max(0.0, double(result.value.expiresInMs) / 1000);
            _sent.push_back({inviteId, playerId, name, Now() + lifetime});
        }
        // A player without a party counts as a party of one.
        InviteSent.Raise({playerId, inviteId, source, std::max(1, Size())});
    } else {
        Log::Warning("[PartyService] invite {}: {}", playerId, result.ToString());
        InviteRefused.Raise(playerId, result.Code());
    }
    Changed.Raise();
    co_return result;
}

void PartyService::OnInviteClosed(const PartyInviteClosedEvent& event) {
    if (event.inviteId.empty()) return;
    // An id found among the incoming invitations is finished here; the rest deals with those sent
    // by the player or listed by the party.
    if (RemoveInvites(HasId(event.inviteId))) return Changed.Raise();

    const auto sent = std::ranges::find(_sent, event.inviteId, &SentInvite::inviteId);
    const bool isSent = sent != _sent.end();
    const PartyOutgoingInvite* known = InviteOfParty(event.inviteId);
    if (!isSent && !known) return;
    // Filled in before the entry is erased, as sent can't be read afterwards.
    PartyNotice notice{.playerId = isSent ? sent->playerId : known->playerId, .name = isSent ? sent->name : ""};
    if (notice.name.empty() && known) notice.name = known->name;

    // One that was accepted stays until the player shows up.
    if (isSent && (sent->isExpired || event.reason != InviteCloseReason::Accepted)) _sent.erase(sent);

    // Other reasons raise no notice, only Changed.
    if (event.reason == InviteCloseReason::Declined || event.reason == InviteCloseReason::Expired) {
        const bool isDeclined = event.reason == InviteCloseReason::Declined;
        notice.kind = isDeclined ? PartyNoticeKind::InviteDeclined : PartyNoticeKind::InviteExpired;
        Notify(notice);
    }
    Changed.Raise();
}

// Matches by player, not by invitation id, because the member entry is all there is to go on.
// Expired entries don't count, so a late join isn't credited to them.
void PartyService::SettleInvite(const PartyMember& member) {
    auto isTheirs = [&](auto& invite) { return invite.playerId == member.playerId && !invite.isExpired; };
    auto sent = std::ranges::find_if(_sent, isTheirs);
    if (sent == _sent.end()) return;
    // Copied because the erase destroys the entry that holds it.
    const std::string inviteId = sent->inviteId;
    _sent.erase(sent);
    InvitedMemberJoined.Raise(member, inviteId);
}

const PartyOutgoingInvite* PartyService::InviteOfParty(const std::string& inviteId) const {
    if (!_party) return nullptr;
    auto place = std::ranges::find(_party->invites, inviteId, &PartyOutgoingInvite::inviteId);
    return place == _party->invites.end() ? nullptr : &*place;
}

// Sent invitations count until their local expiry; those listed by the party count until the node
// drops them, whatever the clock says.
bool PartyService::HasPendingInvite(int64_t playerId) const {
    auto isPending = [&](auto& invite) { return invite.playerId == playerId && invite.expiresAt > Now(); };
    return std::ranges::any_of(_sent, isPending) ||
           (_party && std::ranges::count(_party->invites, playerId, &PartyOutgoingInvite::playerId));
}

// Incoming invitations are removed when their time is up, but sent ones are only marked, so that
// OnInviteClosed can still find the name.
void PartyService::Tick() {
    const double now = Now();
    bool hasChanged = RemoveInvites([now](const IncomingInvite& invite) { return invite.ExpiresAt() <= now; });
    for (auto& invite : _sent) {
        // The exchange is true only for an entry already marked, so each expiry raises Changed
        // once and not on every frame.
        if (invite.expiresAt <= now && !std::exchange(invite.isExpired, true)) hasChanged = true;
    }
    if (hasChanged) Changed.Raise();
}

}  // namespace Project::Net::Services
