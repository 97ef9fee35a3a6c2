/*
 * Obtains seats on game servers and keeps track of what became of them. Ask sends a request and
 * then waits, since the seat itself comes as a separate event that may arrive before or after the
 * reply. The event handlers therefore write into the shared list of pending requests, and SeatFor
 * decides which seat belongs to which request. A seat that was entered, failed or abandoned is
 * remembered as spent, so that a later snapshot or event cannot offer it again. NextAfterSnapshot
 * chooses the next step from the state that the snapshot left.
 */
#include "game/net/services/MatchmakingService.h"

namespace Project::Net::Services {

using namespace engine;
using namespace Contracts;
using GameServer::EnterFailure;
using GameServer::SeatOffer;
using GameServer::SeatRequest;
using GameServer::SeatRequestKind;
using GameServer::SeatRequestResult;
using Realtime::RealtimeEndReason;
using Realtime::RealtimeFailure;

namespace {

constexpr size_t RememberedSeats = 16;

bool Contains(const std::deque<std::string>& seats, const std::string& seatId) {
    return std::ranges::find(seats, seatId) != seats.end();
}

void Remember(std::deque<std::string>& seats, std::string seatId) {
    // A repeated id keeps its old place in the queue. With 16 ids held, a new one pushes out the
    // oldest.
    if (Contains(seats, seatId)) return;
    seats.push_back(std::move(seatId));
    if (seats.size() > RememberedSeats) seats.pop_front();
}

}  // namespace

std::string NodeStartStep::ToString() const {
    return kind == NodeStartStepKind::Rejoin ? fmt::format("{} {}", kind, matchId) : EnumName(kind);
}

MatchmakingService::MatchmakingService(std::shared_ptr<NodeRequester> requests, std::shared_ptr<PartyService> party,
                                       std::shared_ptr<RegionPingService> regions)
    : _requests(std::move(requests)), _party(std::move(party)), _regions(std::move(regions)) {
    if (!_requests) throw std::invalid_argument("requests");
    auto& connection = _requests->Connection();
    _subscriptions.push_back(connection.SnapshotReceived.Subscribe([this](auto& snapshot) { OnSnapshot(snapshot); }));
    _subscriptions.push_back(connection.On<SeatAssignedEvent>([this](auto& seat) { OnAssigned(seat, false); }));
    _subscriptions.push_back(connection.On<SeatCancelledEvent>([this](auto& event) { OnCancelled(event); }));
}

// Cancels the token that running seat.failed reports were given.
MatchmakingService::~MatchmakingService() { _lifetime.Cancel(); }

// Asking for a seat

MatchmakingService::SeatTask MatchmakingService::RequestSeatAsync(SeatRequest request, CancellationToken cancellation) {
    switch (request.kind) {
        // Asks for a single player's seat without the party checks that RequestPlay makes.
        case SeatRequestKind::Play: return Ask(SeatPlayRequest{request.mode, request.playSource}, cancellation);
        case SeatRequestKind::Rejoin: return Ask(SeatRejoinRequest{request.matchId}, cancellation);
        case SeatRequestKind::Lobby: break;
    }
    return Ask(SeatLobbyRequest{request.lobbySource}, cancellation);
}

MatchmakingService::SeatTask MatchmakingService::RequestPlay(GameMode mode, PlaySource source,
                                                             CancellationToken cancellation) {
    // Read the party anew at each call, because it can change while a request is under way.
    auto isInParty = [this] { return _party && _party->IsInParty(); };
    auto isLeader = [this] { return _party && _party->IsLeader(); };
    auto ask = [&](bool asParty) {
        return asParty ? Ask(PartyStartRequest{mode, source}, cancellation)
                       : Ask(SeatPlayRequest{mode, source}, cancellation);
    };
    const bool asParty = isInParty();
    if (asParty && !isLeader()) co_return SeatRequestResult::Refused(ErrorCodes::InParty);

    auto result = co_await ask(asParty);
    // The node may know of a party change before this client does. If a solo request is refused
    // with InParty and the player now leads a party, it is repeated for the party; the reverse
    // holds for NotInParty once the party is gone. There is one repeat at most, and its result is
    // final.
    const bool hasPartyCome = !asParty && result.code == ErrorCodes::InParty && isLeader();
    const bool hasPartyGone = asParty && result.code == ErrorCodes::NotInParty && !isInParty();
    if (hasPartyCome || hasPartyGone) result = co_await ask(!asParty);
    co_return result;
}

template <class Request>
MatchmakingService::SeatTask MatchmakingService::Ask(Request request, CancellationToken cancellation) {
    // Registers the request for the event handlers and takes it off again however the coroutine
    // ends, be it by return or exception. A list keeps the reference to this entry valid while
    // other requests come and go.
    struct Entry {
        std::list<PendingSeat>& all;
        std::list<PendingSeat>::iterator place = all.emplace(all.end());
        ~Entry() { all.erase(place); }
    } entry{_pending};
    PendingSeat& pending = *entry.place;

    auto options = NodeCallOptions::Unlimited();
    // Holds the request back while regions are being measured.
    options.beforeSend = [this](CancellationToken token) { return WaitForRegions(std::move(token)); };
    while (true) {
        auto reply = co_await _requests->SendAsync<Request, SeatLobbyResponse>(request, options, cancellation);
        pending.seatId = reply.value.seatId.value_or("");
        // Comes before the check of the reply: a seat that has arrived counts even if the reply
        // was lost.
        if (auto seat = SeatFor(pending)) co_return SeatRequestResult::Assigned(*seat);  // it was faster than the reply
        if (!reply.IsOk()) {
            const std::string code = RefusalOf(reply);
            Log::Warning("[MatchmakingService] {}: {}, refused with {}", reply.type, reply.ToString(), code);
            co_return SeatRequestResult::Refused(code);
        }

        // Drops a loss noted while the request was still on its way. Only a loss after the reply
        // should cause another request.
        pending.isLost = false;
        auto isDecided = [&] { return pending.isLost || !pending.refusal.empty() || SeatFor(pending); };
        TickScheduler& scheduler = _requests->Scheduler();
        // Ends early on a seat, a refusal or a loss, otherwise at the timeout. A seat is looked
        // for first, so it wins over a refusal noted at the same time.
        co_await scheduler.WaitUntil(isDecided, scheduler.Now() + _requests->Policy().seatWaitTimeout, cancellation);
        if (auto seat = SeatFor(pending)) co_return SeatRequestResult::Assigned(*seat);
        if (!pending.refusal.empty()) co_return SeatRequestResult::Refused(pending.refusal);
        // A loss or timeout leads back to the top. The entry stays registered, so a late seat from
        // the first round can still be matched.
        Log::Warning("[MatchmakingService] {}: no seat.assigned ({}), asking again", reply.type,
                     pending.isLost ? "snapshot without seat" : "timeout");
    }
}

/// The node chooses the server by the latest measurements.
Task<> MatchmakingService::WaitForRegions(CancellationToken cancellation) {
    if (!_regions || !_regions->IsBusy()) co_return;
    // BusyUntil limits the wait; after it the request goes out even if measuring has not finished.
    co_await _requests->Scheduler().WaitUntil([this] { return !_regions->IsBusy(); }, _regions->BusyUntil(),
                                              std::move(cancellation));
}

std::optional<SeatOffer> MatchmakingService::SeatFor(const PendingSeat& pending) const {
    // Searches from the newest. With A and then B received, a request without a named seat gets B,
    // and one that was promised A gets A.
    for (auto& seat : pending.received | std::views::reverse) {
        if (pending.seatId.empty() || seat.SeatId() == pending.seatId) return seat;
    }
    // Covers a seat that was already held when the request began and so never entered its received
    // list.
    return Holds(pending.seatId) ? _seat : std::nullopt;
}

std::string MatchmakingService::RefusalOf(const Realtime::RealtimeOutcome& outcome) const {
    // Only a refusal carries the node's own code. For a lost link or reply, the reason the
    // connection ended says more than a timeout, so a replaced session is reported as such.
    if (outcome.failure == RealtimeFailure::Refused) return outcome.Code();
    if (outcome.failure == RealtimeFailure::Malformed) return ErrorCodes::Internal;
    switch (_requests->Connection().EndReason()) {
        case RealtimeEndReason::SessionReplaced: return ErrorCodes::SessionReplaced;
        case RealtimeEndReason::UpdateRequired: return ErrorCodes::UpdateRequired;
        case RealtimeEndReason::SessionInvalid: return ErrorCodes::TokenInvalid;
        case RealtimeEndReason::None:
        case RealtimeEndReason::Stopped: break;
    }
    return ErrorCodes::Unavailable;
}

// What the node says

void MatchmakingService::OnSnapshot(const SessionHelloResponse& snapshot) {
    _location = snapshot.location;
    // A spent seat counts as no seat, otherwise the player would be sent back to one already used.
    if (snapshot.seat && !snapshot.seat->seatId.empty() && !IsSpent(snapshot.seat->seatId)) {
        return OnAssigned(*snapshot.seat, true);
    }
    _seat.reset();
    // Wakes the waiting requests, which ask again unless they have received a seat.
    for (auto& pending : _pending) pending.isLost = true;
}

void MatchmakingService::OnAssigned(const SeatAssignedEvent& seat, bool isFromSnapshot) {
    if (seat.seatId.empty()) return;
    if (IsSpent(seat.seatId)) {
        return Log::Info("[MatchmakingService] seat {} already used, skipped", seat.seatId);
    }
    // Has to be read before _seat is replaced, or every seat would look repeated.
    const bool isRepeated = Holds(seat.seatId);
    const SeatOffer offer{seat, _requests->Scheduler().Now()};
    _seat = offer;
    Remember(_known, seat.seatId);
    Log::Info("[MatchmakingService] seat {} ({}){}{}", offer.ToString(), seat.reason,
              isFromSnapshot ? " from snapshot" : "", isRepeated ? ", repeated" : "");
    // A repeated seat is handed to waiting requests too, though SeatAssigned is not raised for it
    // again.
    for (auto& pending : _pending) pending.received.push_back(offer);
    if (!isRepeated) SeatAssigned.Raise(offer);
}

void MatchmakingService::OnCancelled(const SeatCancelledEvent& event) {
    std::optional<SeatOffer> cancelled;
    // Clears the held seat before the loop, because SeatFor falls back on it and would otherwise
    // still find the cancelled seat.
    if (Holds(event.seatId)) cancelled = std::exchange(_seat, std::nullopt);

    for (auto& pending : _pending) {
        if (SeatFor(pending)) continue;
        // A seat that was there before cannot be the one that a request without a named seat waits for.
        const bool isMeant = pending.seatId.empty() ? !Contains(_known, event.seatId) : pending.seatId == event.seatId;
        if (!isMeant) continue;
        // A replaced session or a lack of servers ends the request with a refusal. Other reasons
        // mark it as lost, which makes Ask send it again.
        switch (event.reason) {
            case SeatCancelReason::SessionReplaced: pending.refusal = ErrorCodes::SessionReplaced; break;
            case SeatCancelReason::NoServers: pending.refusal = ErrorCodes::NoServers; break;
            default: pending.isLost = true;
        }
    }
    Log::Warning("[MatchmakingService] seat {} cancelled: {}", event.seatId, event.reason);
    // Raised for a seat that was not held as well; the second argument is then empty.
    SeatCancelled.Raise(event, cancelled);
}

// What became of a seat

bool MatchmakingService::IsSpent(const std::string& seatId) const { return Contains(_spent, seatId); }

void MatchmakingService::Spend(std::string seatId) {
    if (seatId.empty()) return;
    // Must come before the move below, which gives the id away.
    if (Holds(seatId)) _seat.reset();
    Remember(_spent, std::move(seatId));
}

void MatchmakingService::MarkEntered(const SeatOffer& offer) {
    // Either mark is enough for a lobby. Entering one clears the current match, so it is not
    // rejoined later.
    const bool isLobby = offer.seat.kind == SeatKind::Lobby || offer.seat.mode == GameMode::Lobby;
    _currentMatchId = isLobby ? "" : offer.seat.matchId;
    Spend(offer.SeatId());
}

void MatchmakingService::ForgetMatch(const std::string& matchId) {
    // An empty id forgets whatever match is current. The id of another match changes nothing, so a
    // late call for an old match does no harm to the new one.
    if (matchId.empty() || matchId == _currentMatchId) _currentMatchId.clear();
}

void MatchmakingService::ReportFailed(const SeatOffer& seat, const EnterFailure& failure) {
    Report(failure.ToSeatFailed(seat.SeatId()));
}

void MatchmakingService::Abandon(const SeatOffer& seat) { Report({seat.SeatId(), SeatFailReason::Cancelled, {}, 0}); }

void MatchmakingService::Report(SeatFailedRequest failure) {
    // Spent before the report goes out, so the seat cannot be offered again while the node has yet
    // to hear of it.
    Spend(failure.seatId);
    Tell(_requests, std::move(failure), _lifetime.Token()).Forget();
}

// Takes all it needs as arguments and touches no member, since nobody awaits it and it may still
// be running when the service is gone.
Task<> MatchmakingService::Tell(std::shared_ptr<NodeRequester> requests, SeatFailedRequest failure,
                                CancellationToken lifetime) {
    auto result = co_await requests->SendAsync(failure, NodeCallOptions::Background(), lifetime);
    if (!result.IsOk()) Log::Warning("[MatchmakingService] seat.failed {}: {}", failure.seatId, result.ToString());
}

NodeStartStep MatchmakingService::NextAfterSnapshot(bool isInReadyRoom) const {
    // The order sets the priority: a held seat comes before staying in the room, and both come
    // before a rejoin.
    if (_seat) return {.kind = NodeStartStepKind::EnterSeat, .seat = _seat};
    if (isInReadyRoom) return {.kind = NodeStartStepKind::StayInRoom};
    std::string matchId = _currentMatchId;
    // The node's location is consulted only if no match is remembered here. A location of another
    // kind, or a match without an id, leads to the lobby.
    if (matchId.empty() && _location && _location->kind == LocationKind::Match) {
        matchId = _location->matchId.value_or("");
    }
    if (!matchId.empty()) return {.kind = NodeStartStepKind::Rejoin, .matchId = matchId};
    return {.kind = NodeStartStepKind::Lobby};
}

}  // namespace Project::Net::Services
