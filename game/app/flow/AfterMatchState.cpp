/*
 * Runs the time between a finished match and the next room. RunAsync leaves the game server, then
 * loops: event handlers record what happened and wake the loop, NextAfterEvents turns those
 * records into a next state, and only then is a queued command handled. A leader's command becomes
 * a decision sent to the node, after which the state keeps waiting for a seat; other players'
 * commands lead straight out. A party seat that is lost, or does not come, ends in a late join of
 * the party's match or in a lobby.
 */
#include "game/app/flow/AfterMatchState.h"

#include "game/app/flow/AppStateRules.h"
#include "game/app/flow/EnterRoomState.h"
#include "game/net/contracts/ErrorCatalogue.h"

namespace Project::App {

using namespace engine;
using namespace Contracts;
using namespace Net::GameServer;
using Net::Realtime::RealtimeFailure;

AfterMatchState::AfterMatchState(std::shared_ptr<AppFlowContext> app, GameMode mode, PartySeat next)
    : AppState(std::move(app)), _mode(mode) {
    if (!next.offer) return;
    // The offer may have been cancelled before this state was built; then it counts as a lost
    // seat, with the reason that came with it.
    if (_app->matchmaking->Holds(next.offer->SeatId())) {
        _arrivedSeat = next.offer;
    } else {
        LoseSeat(next.lostBy, next.offer);
    }
}

AppStatePtr AfterMatchState::Restart() {
    return EnterRoomState::ToLobby(_app, LobbySeatSource::AfterMatch,
                                   {.stage = AppStage::AfterMatch, .leaveFirst = true});
}

AppStatePtr AfterMatchState::ToLobby(LobbySeatSource source, LobbyNotice notice) {
    return EnterRoomState::ToLobby(_app, source, {.stage = AppStage::AfterMatch, .notice = notice});
}

Task<AppStatePtr> AfterMatchState::RunAsync(CancellationToken cancellation) {
    _wasInParty = _app->party->IsInParty();
    _app->status->SetStage(AppStage::AfterMatch, _wasInParty);
    // Must be read before ForgetMatch, since IsNodeStillInPlayedMatch later compares the party's
    // match with it.
    _playedMatch = _app->matchmaking->CurrentMatchId();
    _app->matchmaking->ForgetMatch();
    // Whoever comes back late may find the party in its next match, on the range or in the lobby.
    if (_app->party->Activity() != PartyActivityKind::AfterMatch && !IsNodeStillInPlayedMatch()) {
        // A party already in another match is followed at once; one without a match leaves the
        // player 10 seconds for the results, so at time 100 the deadline is 110.
        _followsPartyAt = Now() + (_app->party->MatchId().empty() ? ReadingSeconds : 0);
    }

    // Subscribed before the wait for LeaveAsync, so a seat that arrives or is cancelled during it
    // is not missed.
    const Subscription subscriptions[] = {
        _app->matchmaking->SeatAssigned.Subscribe([this](const Seat& seat) {
            _arrivedSeat = seat;
            Wake();
        }),
        _app->matchmaking->SeatCancelled.Subscribe([this](auto& event, const std::optional<Seat>& cancelled) {
            if (event.reason == SeatCancelReason::NoServers) {
                _hasNoServers = true;
            } else if (cancelled && event.reason != SeatCancelReason::PartyChanged &&
                       event.reason != SeatCancelReason::SessionReplaced) {
                LoseSeat(event.reason, cancelled);
            }
            Wake();
        }),
        _app->realtime->SnapshotReceived.Subscribe([this](auto&) {
            _isDecisionClosed = true;
            Wake();
        }),
        _app->party->Changed.Subscribe([this] { Wake(); }),
        _app->commands->Posted.Subscribe([this] { Wake(); }),
    };
    Accept([this](const AppCommand& command) { return Filter(command); });
    co_await _app->gameServer->LeaveAsync(LeaveReasons::MatchFinished, true, cancellation);

    while (true) {
        _app->status->SetStage(AppStage::AfterMatch, _app->party->IsInParty());
        if (auto next = NextAfterEvents()) co_return next;
        if (const auto command = _app->commands->TryTake()) {
            if (auto next = co_await Handle(*command, cancellation)) co_return next;
        } else {
            // Sleeps until a Wake or the nearer of the two deadlines, which the next pass then
            // checks; without them nothing would end the wait if no event came.
            co_await WaitAsync(cancellation, std::min(_followsPartyAt, _playedMatchWaitEndsAt.value_or(Never)));
        }
    }
}

std::string AfterMatchState::Filter(const AppCommand& command) const {
    const bool isInParty = _app->party->IsInParty();
    const bool isLeader = _app->party->IsLeader();
    switch (command.kind) {
        case AppCommandKind::GoToLobby:
        case AppCommandKind::LeaveMatch: break;
        case AppCommandKind::PartyDecide:
            if (!isLeader) return "not_leader";
            break;
        case AppCommandKind::Play:
            // Members cannot start a match on their own, but GoToLobby stays open to them and
            // makes them leave the party.
            if (isInParty && !isLeader) return "in_party";
            if (command.mode == GameMode::Unknown || command.mode == GameMode::Lobby) return "use_go_to_lobby";
            break;
        case AppCommandKind::PlayHere:
        case AppCommandKind::MatchRewarded: return "after_match";
    }
    // Concerns each command that passed the switch: after the choice a leader can change nothing
    // until SendDecision clears _isDecided.
    return _isDecided && isLeader ? "already_decided" : "";
}

Task<AppStatePtr> AfterMatchState::Handle(AppCommand command, CancellationToken cancellation) {
    // The party may have got another leader since the command was posted.
    if (const std::string reason = Filter(command); !reason.empty()) {
        Log::Warning("[AppFlow] {} is too late: {}", command.ToString(), reason);
        co_return nullptr;
    }
    const bool isPlaying = command.kind == AppCommandKind::Play;
    // A leader's command does not change the state directly: Play counts as Continue, and its mode
    // is not used, while GoToLobby and LeaveMatch count as Lobby. The way out is the seat that
    // follows.
    if (_app->party->IsLeader()) {
        const auto answer = isPlaying ? AfterMatchChoice::Continue : AfterMatchChoice::Lobby;
        Decide(command.kind == AppCommandKind::PartyDecide ? command.choice : answer, command.source);
        co_return nullptr;
    }
    // Filter has refused Play to party members who do not lead, so this player is in no party.
    if (isPlaying) {
        co_return std::make_shared<EnterRoomState>(
            _app, RoomEntryGoal::Play(command.mode, command.playSource, _app->policy), std::nullopt,
            RoomEntryOptions{.stage = AppStage::AfterMatch, .source = command.source});
    }
    if (_app->party->IsInParty()) co_return co_await LeaveParty(std::move(cancellation));
    _app->analytics->NextAction(GameMode::Lobby, command.source);
    co_return ToLobby(LobbySeatSource::AfterMatch);
}

Task<AppStatePtr> AfterMatchState::LeaveParty(CancellationToken cancellation) {
    const auto result = co_await _app->party->LeaveAsync(std::move(cancellation));
    if (!result.IsOk()) Log::Warning("[AppFlow] party.leave after the match: {}", result.ToString());
    co_return ToLobby(LobbySeatSource::PartyLeft);
}

// The leader's choice

void AfterMatchState::Decide(AfterMatchChoice choice, const std::string& source) {
    if (choice == AfterMatchChoice::Unknown || _isDecided) return;
    // Set before the send, so a second press is refused while the answer is pending.
    _isDecided = true;
    if (choice == AfterMatchChoice::Continue) {
        _app->analytics->PartyRematchRequested(_mode, PartySize(), source);
    } else {
        _app->analytics->NextAction(GameMode::Lobby, source);
    }
    SendDecision(choice).Forget();
}

Task<> AfterMatchState::SendDecision(AfterMatchChoice choice) {
    const auto result = co_await _app->party->DecideAsync(choice);
    if (result.IsOk()) co_return;
    Log::Warning("[AppFlow] party.decide {}: {}", choice, result.ToString());
    if (result.IsRefused(ErrorCodes::Conflict)) {
        // The node still has the old match; RepeatDecision sends the choice again when the party's
        // activity becomes AfterMatch.
        if (IsNodeStillInPlayedMatch()) _choiceToRepeat = choice;
        _isDecisionClosed = true;
        Wake();
    } else if (result.failure == RealtimeFailure::NotConnected || result.IsUnknownOutcome()) {
        // The choice may not have arrived, so _isDecided stays set and RepeatDecision deals with
        // it when the link is online.
        _heldChoice = choice;
        Wake();
    } else {
        _isDecided = false;  // the leader may choose again
    }
}

void AfterMatchState::RepeatDecision() {
    const PartyActivityKind activity = _app->party->Activity();
    const bool isAfterMatch = activity == PartyActivityKind::AfterMatch;
    if (_choiceToRepeat && isAfterMatch) {
        // Emptied before sending, because SendDecision may store the choice again.
        const auto choice = *std::exchange(_choiceToRepeat, std::nullopt);
        Log::Info("[AppFlow] the party is after the match now: party.decide {} again", choice);
        SendDecision(choice).Forget();
    }
    if (_heldChoice && _app->realtime->IsOnline()) {
        const auto choice = *std::exchange(_heldChoice, std::nullopt);
        // While the link was away the party may have moved on; then the choice is dropped.
        if (isAfterMatch) {
            Log::Info("[AppFlow] the link is back: the held party.decide {} goes now", choice);
            SendDecision(choice).Forget();
        } else {
            Log::Warning("[AppFlow] the held party.decide {} is late: the party is {} now", choice, activity);
        }
    }
}

bool AfterMatchState::IsNodeStillInPlayedMatch() const {
    // Without the check for empty, two empty ids would look like the same match.
    return !_playedMatch.empty() && _playedMatch == _app->party->MatchId();
}

// The party's next seat

void AfterMatchState::LoseSeat(SeatCancelReason reason, std::optional<Seat> seat) {
    _partySeat = std::move(seat);
    _seatLostBy = reason;
}

AppStatePtr AfterMatchState::NextAfterEvents() {
    if (auto next = EnterArrivedSeat()) return next;
    if (_hasNoServers) {
        Log::Warning(
            "[AppFlow] the party could not continue nor get a lobby: asking for a lobby, staying in the party");
        return ToLobby(LobbySeatSource::Recovery);
    }
    RepeatDecision();
    if (Now() >= _followsPartyAt) {
        _followsPartyAt = Never;
        _isDecisionClosed = true;
    }
    // An open decision also holds back a seat already lost, since the party's activity and match
    // are not settled yet.
    if (_isDecisionClosed && !CloseDecision()) return nullptr;
    return _seatLostBy ? AfterLostSeat() : nullptr;
}

AppStatePtr AfterMatchState::EnterArrivedSeat() {
    const auto seat = std::exchange(_arrivedSeat, std::nullopt);
    if (!seat) return nullptr;
    if (!_app->matchmaking->Holds(seat->SeatId())) {
        // Cancelled before this pass looked at it: kept so that AfterLostSeat knows its match,
        // unless a lost seat is recorded already.
        if (AppStateRules::IsPartySeat(*seat) && !_partySeat) _partySeat = seat;
        return nullptr;
    }
    if (seat->seat.reason == SeatReason::PartyContinue && !_app->party->IsLeader()) {
        _app->analytics->PartyRematchByLeader(seat->seat.mode, PartySize());
    }
    return std::make_shared<EnterRoomState>(_app, AppStateRules::GoalFor(*seat, *_app), seat,
                                            RoomEntryOptions{.stage = AppStage::AfterMatch, .source = "party"});
}

bool AfterMatchState::CloseDecision() {
    if (IsNodeStillInPlayedMatch()) {
        // The wait starts once and is not extended by further wakes: begun at time 100, it ends at
        // 120 even if the node does not update.
        if (!_playedMatchWaitEndsAt) _playedMatchWaitEndsAt = Now() + PlayedMatchWaitSeconds;
        if (Now() < *_playedMatchWaitEndsAt) return false;
        Log::Warning("[AppFlow] the node still has the party in the played match {}: the decision is closed",
                     _playedMatch);
    }
    _isDecisionClosed = false;
    _playedMatchWaitEndsAt.reset();
    const bool awaitsSeat = _app->party->Activity() == PartyActivityKind::AfterMatch || _app->matchmaking->Seat();
    const bool goesWithParty = _wasInParty || _isDecided;  // it may have been founded during the results
    // No seat is coming although the player goes with the party, so it counts as lost for an
    // Unknown reason and AfterLostSeat finds the way on; a known reason is kept.
    if (goesWithParty && !awaitsSeat && !_seatLostBy) _seatLostBy = SeatCancelReason::Unknown;
    return true;
}

AppStatePtr AfterMatchState::AfterLostSeat() {
    const SeatCancelReason reason = *_seatLostBy;
    const PartyActivityKind activity = _app->party->Activity();
    const bool isPartyPlaying = activity == PartyActivityKind::Starting || activity == PartyActivityKind::InMatch;
    const bool wentWithServer = reason == SeatCancelReason::ServerLost || reason == SeatCancelReason::RoomGone;
    const std::string lostMatch = _partySeat ? _partySeat->seat.matchId : "";

    std::string matchId;
    // After a lost server or room no match is looked up for a late join. Otherwise the party's
    // current match is preferred to that of the lost seat: a party in match B with a lost seat for
    // match A gives B.
    if (isPartyPlaying && !wentWithServer) {
        matchId = _app->party->MatchId();
        if (matchId.empty()) matchId = lostMatch;
    }
    const bool canJoin = AppStateRules::CanJoinLate(*_app, matchId);
    Log::Warning("[AppFlow] party seat {} lost before the entry ({}, party {}): {}",
                 _partySeat ? _partySeat->SeatId() : "(not received)", reason, activity,
                 canJoin ? "joining " + matchId + " late" : "asking for a lobby, staying in the party");
    if (canJoin) {
        return std::make_shared<EnterRoomState>(_app, RoomEntryGoal::PartyMatch(matchId, _app->policy), std::nullopt,
                                                RoomEntryOptions{.stage = AppStage::AfterMatch, .source = "party"});
    }

    const bool isMatchSeat = _partySeat && !AppStateRules::IsLobbySeat(*_partySeat);
    LobbyNotice notice = isMatchSeat ? LobbyNotice::MatchEnterFailed : LobbyNotice::None;
    // A lost server or room keeps MatchEnterFailed for a match seat; otherwise a finished match
    // that the node still shows gives None, and a party at play gives PartyInMatch.
    if (wentWithServer) {
        _app->triedMatches.Remember(lostMatch);
    } else if (IsNodeStillInPlayedMatch()) {
        notice = LobbyNotice::None;
    } else if (isPartyPlaying) {
        notice = LobbyNotice::PartyInMatch;
    }
    return ToLobby(LobbySeatSource::Recovery, notice);
}

}  // namespace Project::App
