/*
 * Keeps the player in a match until something leads on, and remembers the mode and the party's
 * next seat for the state that follows. The loop looks at a lost link first, then a taken room,
 * then the player's command, and last at the deadline of the party's seat. The reward or that
 * deadline leads to AfterMatchState, a request for another match or the lobby leaves the room and
 * leads to EnterRoomState. Restart chooses between the same match, the polygon and the lobby.
 */
#include "game/app/flow/MatchState.h"

#include "game/app/flow/AfterMatchState.h"
#include "game/app/flow/AppStateRules.h"
#include "game/app/flow/EnterRoomState.h"
#include "game/app/flow/SessionEndedState.h"

namespace Project::App {

using namespace engine;
using namespace Contracts;
using namespace Net::GameServer;

namespace {

GameMode ModeOf(const std::optional<SeatOffer>& offer) { return offer ? offer->seat.mode : GameMode::Unknown; }

}  // namespace

// A duel is not rejoined even if matchmaking still knows its id.
bool MatchState::CanRejoin() const {
    return !_app->matchmaking->CurrentMatchId().empty() && ModeOf(_app->gameServer->Current()) != GameMode::Duel;
}

bool MatchState::IsAloneOnRange() const {
    return ModeOf(_app->gameServer->Current()) == GameMode::Polygon && !_app->party->IsInParty();
}

// Must agree with Restart, which uses it to pick the lobby. A player in a party on the polygon
// without a match id gets the lobby, one who is alone there gets the polygon again.
bool MatchState::RestartLeadsToLobby() const { return !CanRejoin() && !IsAloneOnRange(); }

AppStatePtr MatchState::Restart() {
    if (RestartLeadsToLobby()) {
        return EnterRoomState::ToLobby(_app, LobbySeatSource::Recovery, {.leaveFirst = true});
    }
    // The match id wins over the polygon: a player who is alone there but has an id rejoins that
    // match.
    auto goal = CanRejoin() ? RoomEntryGoal::Rejoin(_app->matchmaking->CurrentMatchId(), Now(), _app->policy)
                            : RoomEntryGoal::Play(GameMode::Polygon, PlaySource::PolygonRestore, _app->policy);
    return std::make_shared<EnterRoomState>(
        _app, std::move(goal), std::nullopt,
        RoomEntryOptions{.stage = AppStage::Match, .isRecovery = true, .leaveFirst = true});
}

Task<AppStatePtr> MatchState::RunAsync(CancellationToken cancellation) {
    // Read at the start, because AfterMatchState needs the mode and the room may be gone by then.
    _mode = ModeOf(_app->gameServer->Current());
    _app->loading->Hide();
    _app->status->SetStage(AppStage::Match, false);

    const auto watch = WatchRoom();
    const Subscription subscriptions[] = {
        _app->matchmaking->SeatAssigned.Subscribe([this](const SeatOffer& seat) {
            if (!AppStateRules::IsPartySeat(seat)) return;
            // Replaces the whole record, so the reason why an earlier seat was lost does not stick
            // to the new one.
            _next = {.offer = seat};
            Wake();
        }),
        _app->matchmaking->SeatCancelled.Subscribe([this](auto& event, const std::optional<SeatOffer>& cancelled) {
            // The offer stays in place when it is cancelled, so AfterMatchState receives both the
            // seat and the reason. Cancellations of other seats are ignored.
            if (_next.offer && cancelled && cancelled->SeatId() == _next.offer->SeatId()) _next.lostBy = event.reason;
        }),
        _app->commands->Posted.Subscribe([this] { Wake(); }),
    };
    Accept([this](const AppCommand& command) { return Filter(command); });

    while (true) {
        // A lost link is handled before any command, which would otherwise act on a room that is
        // gone.
        if (const auto lost = std::exchange(_lostLink, std::nullopt)) {
            if (auto next = AppStateRules::AfterDisconnect(_app, *lost, true)) co_return next;
            // Another copy of the game has the place: only the window about that leads on.
            _app->status->SetStage(AppStage::Match, true);
        }
        if (_isRoomTaken) co_return SessionEndedState::PlayHere(_app);
        if (const auto command = _app->commands->TryTake()) co_return co_await Handle(*command, cancellation);
        if (Now() >= SeatDeadline()) {
            Log::Warning("[AppFlow] party seat {} is expiring without the reward: entering it", _next.offer->SeatId());
            co_return std::make_shared<AfterMatchState>(_app, _mode, _next);
        }
        // The deadline is read again on each pass, so a seat that arrives during the wait wakes
        // the loop and shortens the next wait.
        co_await WaitAsync(cancellation, SeatDeadline());
    }
}

// A seat that expires at 100 ends the wait at 85. Without an offer the wait has no end of its own.
double MatchState::SeatDeadline() const { return _next.offer ? _next.offer->ExpiresAt() - SeatReserveSeconds : Never; }

std::string MatchState::Filter(const AppCommand& command) const {
    switch (command.kind) {
        case AppCommandKind::Play:
            // In a party the leader starts matches, so Play is refused here before its mode is
            // looked at.
            if (_app->party->IsInParty()) return "in_party";
            return command.mode == GameMode::Unknown || command.mode == GameMode::Lobby ? "use_go_to_lobby" : "";
        case AppCommandKind::GoToLobby:
        case AppCommandKind::LeaveMatch:
        case AppCommandKind::MatchRewarded: return "";
        case AppCommandKind::PlayHere:
        case AppCommandKind::PartyDecide: break;
    }
    return "in_match";
}

Task<AppStatePtr> MatchState::Handle(AppCommand command, CancellationToken cancellation) {
    if (command.kind == AppCommandKind::MatchRewarded) co_return std::make_shared<AfterMatchState>(_app, _mode, _next);
    if (command.kind != AppCommandKind::Play) co_return co_await Leave(std::move(command), cancellation);

    // Matchmaking forgets the match before the room is left, so CanRejoin no longer holds if the
    // state is restarted during the leave.
    _app->matchmaking->ForgetMatch();
    co_await _app->gameServer->LeaveAsync(LeaveReasons::ToMatch, false, cancellation);
    co_return std::make_shared<EnterRoomState>(
        _app, RoomEntryGoal::Play(command.mode, command.playSource, _app->policy), std::nullopt,
        RoomEntryOptions{.stage = AppStage::Match, .source = command.source});
}

Task<AppStatePtr> MatchState::Leave(AppCommand command, CancellationToken cancellation) {
    // Read before LeaveParty starts, since the answer may change while the room is being left, and
    // the seat source below depends on it.
    const bool wasInParty = _app->party->IsInParty();
    _app->analytics->MatchLeaveRequested("exit_button", command.source);
    // Has to come before ForgetMatch, after which the id can't be relied on. LobbyState uses the
    // same record when it looks for a party match to join late.
    _app->triedMatches.Remember(_app->matchmaking->CurrentMatchId());
    _app->loading->Show(SplashStage::Connection, LoadStage::SearchServer);
    if (wasInParty) LeaveParty(_app).Forget();
    _app->matchmaking->ForgetMatch();
    co_await _app->gameServer->LeaveAsync(LeaveReasons::ExitButton, false, cancellation);
    co_return EnterRoomState::ToLobby(_app, wasInParty ? LobbySeatSource::PartyLeft : LobbySeatSource::ExitButton);
}

// Static and with its own pointer to the context, because it can outlive the state that started
// it. A failure does not stop the exit, it only shows a notice.
Task<> MatchState::LeaveParty(std::shared_ptr<AppFlowContext> app) {
    const auto result = co_await app->party->LeaveAsync();
    if (result.IsOk()) co_return;
    Log::Warning("[AppFlow] party.leave on exit: {}", result.ToString());
    app->game->ShowNotice(AppNotice::PartyLeaveFailed);
}

}  // namespace Project::App
