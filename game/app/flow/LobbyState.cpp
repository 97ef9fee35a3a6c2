/*
 * Runs the lobby as a loop that is woken by events. Subscriptions only store what happened and
 * wake the state, and each pass then decides in a fixed order: lost link, pushed seat, taken room,
 * the party's match, the player's command. Requests to the matchmaking run beside the loop, and a
 * granted seat comes back through the SeatAssigned push, not as their result. A player alone
 * leaves through PreMatchState, while a seat pushed for the party leads straight to
 * EnterRoomState.
 */
#include "game/app/flow/LobbyState.h"

#include "game/app/flow/AppStateRules.h"
#include "game/app/flow/EnterRoomState.h"
#include "game/app/flow/PreMatchState.h"
#include "game/app/flow/SessionEndedState.h"
#include "game/net/contracts/ErrorCatalogue.h"

namespace Project::App {

using namespace engine;
using namespace Contracts;
using namespace Net::GameServer;

LobbyState::LobbyState(std::shared_ptr<AppFlowContext> app, LobbyNotice notice)
    : RoomState(std::move(app)), _notice(notice) {}

AppStatePtr LobbyState::Restart() {
    return EnterRoomState::ToLobby(_app, LobbySeatSource::Recovery, {.leaveFirst = true});
}

Task<AppStatePtr> LobbyState::RunAsync(CancellationToken cancellation) {
    _app->loading->Hide();
    _app->status->SetStage(AppStage::Lobby, true);
    if (const auto notice = AppNotices::Of(_notice)) _app->game->ShowNotice(*notice);
    _app->analytics->LobbyEntered();

    // Both sets of subscriptions live as long as this coroutine, so their handlers stop when the
    // state ends.
    const auto watch = WatchRoom();
    const Subscription subscriptions[] = {
        _app->matchmaking->SeatAssigned.Subscribe([this](const SeatOffer& seat) {
            _pushedSeat = seat;
            Wake();
        }),
        _app->commands->Posted.Subscribe([this] { Wake(); }),
        _app->party->Changed.Subscribe([this] { Wake(); }),
    };
    Accept([this](const AppCommand& command) { return Filter(command); });

    while (true) {
        // Events go before commands: a command is not taken from the queue while a lost link or a
        // pushed seat already leads elsewhere.
        if (auto next = NextAfterEvents()) co_return next;
        if (_isRoomTaken) co_return SessionEndedState::PlayHere(_app);
        FollowParty(cancellation);
        const auto command = _app->commands->TryTake();
        if (!command) {
            co_await WaitAsync(cancellation);
        } else if (_app->party->IsInParty()) {
            // The loop goes on while the leader's request is out, so the player can keep walking.
            // Filter turns away party members who do not lead.
            StartAsLeader(*command, cancellation).Forget();
        } else {
            co_return std::make_shared<PreMatchState>(_app, *command);
        }
    }
}

// An empty string accepts the command, and any other text is the reason for the refusal. Only
// refusals that the player can't guess from the screen also show a notice.
std::string LobbyState::Filter(const AppCommand& command) const {
    if (command.kind != AppCommandKind::Play) return "in_lobby";
    if (command.mode == GameMode::Unknown || command.mode == GameMode::Lobby) return "already_in_lobby";
    if (!_app->realtime->IsOnline()) {
        _app->game->ShowNotice(AppNotice::NoConnection);
        return "node_offline";
    }
    if (_app->party->IsInParty() && !_app->party->IsLeader()) {
        _app->game->ShowNotice(AppNotice::LeaderStartsMatch);
        return "in_party";
    }
    return _isStarting ? "already_requested" : "";
}

AppStatePtr LobbyState::NextAfterEvents() {
    // Takes the event out of the field, so that a disconnect which leads nowhere is not handled
    // again on the next pass.
    if (const auto lost = std::exchange(_lostLink, std::nullopt)) {
        if (auto next = AppStateRules::AfterDisconnect(_app, *lost, false)) return next;
    }
    return EnterPushedSeat();
}

AppStatePtr LobbyState::EnterPushedSeat() {
    const auto seat = std::exchange(_pushedSeat, std::nullopt);
    if (!seat) return nullptr;
    const auto& room = _app->gameServer->Current();
    // The push can be about the room the player already stands in, or about a seat that
    // matchmaking no longer holds by the time this pass runs. Both are dropped, and the lobby goes
    // on.
    const bool isThisRoom = room && room->SeatId() == seat->SeatId();
    if (isThisRoom || !_app->matchmaking->Holds(seat->SeatId())) return nullptr;
    return std::make_shared<EnterRoomState>(_app, AppStateRules::GoalFor(*seat, *_app), seat,
                                            RoomEntryOptions{.source = "party"});
}

Task<> LobbyState::StartAsLeader(AppCommand command, CancellationToken cancellation) {
    _isStarting = true;
    _app->analytics->MatchStartRequested(command.mode, "party_leader", command.source);
    _app->analytics->SeatRequested("party_start", ContractEnumConverter::WireName(command.playSource), command.mode, 1);

    const auto request = _app->matchmaking->RequestPlay(command.mode, command.playSource, std::move(cancellation));
    co_await WhenEnded(request);
    // Cleared before the result is taken, because that await can throw and Filter would then
    // answer "already_requested" for good.
    _isStarting = false;
    const auto result = co_await request;
    if (result.IsOk()) co_return;

    _app->analytics->SeatRequestFailed("party_start", result.code, 1);
    const bool isNoLeader = result.code == ErrorCodes::InParty;
    _app->game->ShowNotice(isNoLeader ? AppNotice::LeaderStartsMatch : AppNotice::MatchEnterFailed);
    // FollowParty does nothing while a start is pending, so another pass is needed now that it has
    // failed.
    Wake();
}

/// The party may be in a match without this client.
void LobbyState::FollowParty(const CancellationToken& cancellation) {
    const std::string matchId = _app->party->MatchId();
    // With a request out for match A, a party that moves on to match B, or to none, makes the ids
    // differ. The request for A is cancelled, and the same pass can already ask for B.
    if (_joiningLate && matchId != _lateMatch) {
        Log::Info("[AppFlow] the party left match {}: the late request is dropped", _lateMatch);
        // The field is emptied before the cancel, so JoinLate can tell that its request is no
        // longer the current one.
        const auto request = *std::exchange(_joiningLate, std::nullopt);
        request.Cancel();
    }
    // One request at a time: a late join waits for a pending start, and is pointless once a seat
    // is held.
    if (_joiningLate || _isStarting || !_app->realtime->IsOnline() || _app->matchmaking->Seat()) return;
    if (AppStateRules::CanJoinLate(*_app, matchId)) JoinLate(matchId, cancellation).Forget();
}

Task<> LobbyState::JoinLate(std::string matchId, CancellationToken cancellation) {
    _app->triedMatches.Remember(matchId);
    _lateMatch = matchId;
    const auto request = CancellationSource::Linked({cancellation});
    _joiningLate = request;
    Log::Info("[AppFlow] the party is in match {} without this client: joining it late", matchId);
    _app->analytics->SeatRequested("rejoin", "late_join", GameMode::Unknown, 1);

    const auto answer = _app->matchmaking->RequestSeatAsync(SeatRequest::Rejoin(matchId), request.Token());
    co_await WhenEnded(answer);
    // A newer request may have taken the field while this one was ending, and it must stay there
    // to be cancellable.
    if (_joiningLate == request) _joiningLate.reset();
    const auto result = co_await answer;
    if (result.IsOk()) co_return;

    _app->analytics->SeatRequestFailed("rejoin", result.code, 1);
    Log::Warning("[AppFlow] late for {}: refused with {}, staying in the lobby", matchId, result.code);
    // The policy is asked only for the notice that suits the refusal. Whatever else it decides,
    // the player stays in the lobby.
    const auto decision =
        _app->entryPolicy.AfterSeatRefused(RoomEntryGoal::PartyMatch(matchId, _app->policy), result.code, 1, Now());
    if (const auto notice = AppNotices::Of(decision.notice)) _app->game->ShowNotice(*notice);
    Wake();
}

}  // namespace Project::App
