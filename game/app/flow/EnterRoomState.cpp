/*
 * Takes the player into a room and picks the state that follows. RunAsync leaves the old room if
 * asked, then EnterAsync runs a RoomEntryFlow while event handlers record in a shared Run what the
 * node and the game server report. A seat that overrides the entry ends it early, and Replace
 * builds a new state for it; otherwise After maps the outcome to the lobby, the match, an ended
 * session or another try. Replace and Restart pass on the options and the start time, so the
 * elapsed time spans all those attempts.
 */
#include "game/app/flow/EnterRoomState.h"

#include "engine/math/Rounding.h"
#include "game/app/flow/AppStateRules.h"
#include "game/app/flow/LobbyState.h"
#include "game/app/flow/MatchState.h"
#include "game/app/flow/SessionEndedState.h"
#include "game/net/contracts/ErrorCatalogue.h"

namespace Project::App {

using namespace engine;
using namespace Contracts;
using namespace Net::GameServer;
using Net::Api::SessionEndReason;

// Made anew by each RunAsync, so a repeated run starts with no replacement and no failures. The
// handlers and the replacement wait share ownership of it.
struct EnterRoomState::Run {
    std::optional<Seat> replacement;  ///< the node wants the player there instead
    bool isStaleLobby = false;        ///< the replacement only answers an earlier request for the lobby
    // Set when connecting starts and cleared when that seat fails, so after a cancel it holds the
    // seat still to be abandoned.
    std::optional<Seat> entering;
    int failedSeats = 0;
};

namespace {

std::string SourceOf(const SeatRequest& request) {
    switch (request.kind) {
        case SeatRequestKind::Play: return ContractEnumConverter::WireName(request.playSource);
        case SeatRequestKind::Lobby: return ContractEnumConverter::WireName(request.lobbySource);
        case SeatRequestKind::Rejoin: break;
    }
    return "rejoin";
}

// Compares seat ids only; a missing seat matches nothing.
bool IsSame(const std::optional<SeatOffer>& a, const SeatOffer& b) { return a && a->SeatId() == b.SeatId(); }

}  // namespace

// The start time reads _options, so _options must stay declared before _startedAt. An entry that
// continues another one brings its start time along.
EnterRoomState::EnterRoomState(std::shared_ptr<AppFlowContext> app, RoomEntryGoal goal, std::optional<Seat> seat,
                               RoomEntryOptions options)
    : AppState(std::move(app)),
      _goal(std::move(goal)),
      _seat(std::move(seat)),
      _options(std::move(options)),
      _startedAt(_options.startedAt.value_or(Now())) {}

AppStatePtr EnterRoomState::ToLobby(std::shared_ptr<AppFlowContext> app, LobbySeatSource source,
                                    RoomEntryOptions options) {
    return std::make_shared<EnterRoomState>(std::move(app), RoomEntryGoal::Lobby(source), std::nullopt,
                                            std::move(options));
}

std::string EnterRoomState::Name() const {
    return fmt::format("EnterRoom({}{}{})", _goal.target, _seat ? ", seat " + _seat->SeatId() : "",
                       _options.isRecovery ? ", recovery" : "");
}

// The seat is dropped, since a restart asks for a new one. A goal without a first request has
// nothing to ask for, so the lobby takes its place.
AppStatePtr EnterRoomState::Restart() {
    return std::make_shared<EnterRoomState>(
        _app, _goal.first ? _goal : RoomEntryGoal::Lobby(LobbySeatSource::SeatFailed), std::nullopt, NextOptions(true));
}

// Must agree with the choice of goal in Restart.
bool EnterRoomState::RestartLeadsToLobby() const { return !_goal.first && _goal.target != EnterTarget::Lobby; }

RoomEntryOptions EnterRoomState::NextOptions(bool leaveFirst) const {
    RoomEntryOptions options = _options;
    options.leaveFirst = leaveFirst;
    options.startedAt = _startedAt;
    return options;
}

// Rounds to whole milliseconds and never goes below zero: 2.5 seconds give 2500.
int64_t EnterRoomState::ElapsedMs() const { return ToWhole<int64_t>(std::max(0.0, Now() - _startedAt) * 1000); }

Task<AppStatePtr> EnterRoomState::RunAsync(CancellationToken cancellation) {
    _app->status->SetStage(_options.stage, true);
    if (_options.isRecovery) {
        _app->loading->Show(SplashStage::Reconnection, LoadStage::Reconnect);
    } else {
        _app->loading->Show(SplashStage::Connection, _seat ? LoadStage::GameServer : LoadStage::SearchServer);
    }
    Refuse("entering_room");
    // The old room has to be left before the flow begins to enter the next.
    if (_options.leaveFirst) co_await _app->gameServer->LeaveAsync(LeaveReasons::SeatChange, false, cancellation);

    // Noted before the attempt, so that a failed or cancelled entry counts as tried too.
    if (_goal.first) _app->triedMatches.Remember(_goal.first->matchId);
    if (_seat) _app->triedMatches.Remember(_seat->seat.matchId);
    // With a seat in hand the entry starts without a request, so none is reported.
    if (!_seat && _goal.first) AnnounceRequest();

    const auto run = std::make_shared<Run>();
    const Outcome outcome = co_await EnterAsync(run, cancellation);
    // The entry was cancelled while connecting, and no other seat caused it, so matchmaking is
    // told that this seat is given up. This has to come before the throw below, which would skip
    // it.
    if (outcome.kind == RoomEntryOutcomeKind::Cancelled && !run->replacement && run->entering) {
        _app->matchmaking->Abandon(*run->entering);
    }
    cancellation.ThrowIfCancelled();
    // A replacement wins over any outcome, even if the entry succeeded in the meantime.
    if (run->replacement) co_return Replace(*run);
    Log::Info("[AppFlow] {}: {}", Name(), outcome.ToString());
    co_return co_await After(outcome, cancellation);
}

void EnterRoomState::AnnounceRequest() {
    const SeatRequest& request = *_goal.first;
    // A recovery returns to something already started, so it is not reported as a new match start.
    if (request.kind == SeatRequestKind::Play && !_options.isRecovery) {
        _app->analytics->MatchStartRequested(request.mode, "solo", _options.source);
    }
    _app->analytics->SeatRequested(AppStages::Wire(request.kind),
                                   _goal.IsPartyMatch() ? "late_join" : SourceOf(request), request.mode, 1);
}

Task<RoomEntryOutcome> EnterRoomState::EnterAsync(std::shared_ptr<Run> run, CancellationToken cancellation) {
    const auto flow = _app->CreateEntryFlow();
    _app->currentEntry = flow;
    // Subscribed before the flow runs, so that its first steps and failures are not missed.
    const Subscription subscriptions[] = {
        flow->ProblemChanged.Subscribe([this](const std::optional<RoomEntryProblem>& problem) {
            _app->status->SetEntryProblem(problem, _options.isRecovery ? std::optional(_startedAt) : std::nullopt);
        }),
        flow->SeatFailed.Subscribe([this, run](auto& seat, auto& failure) { OnSeatFailed(*run, seat, failure); }),
        _app->gameServer->StepChanged().Subscribe([this, run](EnterStep step) { OnStep(*run, step); }),
        _app->matchmaking->SeatAssigned.Subscribe([this, run](const Seat& seat) { OnSeatAssigned(*run, seat); }),
    };
    if (_goal.target == EnterTarget::Rejoin) _app->status->SetRejoinWindow(_goal.windowEndsAt);

    // Lets this method stop the entry and the wait together, while a cancel from outside still
    // reaches both.
    const auto both = CancellationSource::Linked({cancellation});
    const auto entry = flow->RunAsync(_goal, _seat, both.Token());
    const auto replacement =
        _app->scheduler->WaitUntil([run] { return run->replacement.has_value(); }, Never, both.Token());
    co_await WhenAny(entry, replacement);
    // Stops whichever of the two is still running: the wait if the entry finished, or the entry if
    // a replacement came.
    both.Cancel();
    co_await WhenEnded(entry);  // it ends only after the half-entered room has been left

    // Another entry may have put its own flow here by now, and that one must stay.
    if (_app->currentEntry == flow) _app->currentEntry = nullptr;
    _app->status->SetEntryProblem({});
    _app->status->SetEntryRetrying(0, 0);
    _app->status->SetRejoinWindow({});
    co_return co_await entry;
}

// The first replacement is kept and later ones are ignored, as are seats this entry already has.
// Once a seat is being entered, any seat with another id replaces it; before that, only a party
// seat or a stale lobby seat does.
void EnterRoomState::OnSeatAssigned(Run& run, const Seat& seat) const {
    const auto& entering = _app->gameServer->Entering();
    if (run.replacement || IsSame(entering, seat) || IsSame(_seat, seat)) return;
    const bool isForParty = AppStateRules::IsPartySeat(seat);
    // An entry that asked for something other than the lobby did not ask for this seat. A lobby
    // seat given because of the party is meant, so it does not count as stale.
    run.isStaleLobby =
        _goal.target != EnterTarget::Lobby && _goal.first && AppStateRules::IsLobbySeat(seat) && !isForParty;
    // Any other seat is the answer to the entry's own request.
    if (run.isStaleLobby || isForParty || entering) run.replacement = seat;
}

void EnterRoomState::OnSeatFailed(Run& run, const Seat& seat, const EnterFailure& failure) {
    if (IsSame(run.entering, seat)) run.entering.reset();
    ++run.failedSeats;
    _app->analytics->SeatFailed(seat, failure, _goal.target);
    if (_goal.target != EnterTarget::Lobby) _app->status->SetEntryRetrying(run.failedSeats + 1, _goal.maxSeats);
    _app->loading->SetStep(_options.isRecovery ? LoadStage::Reconnect : LoadStage::SearchServer);
    // A maxSeats of 0 means no limit. With 3, the first two failures report requests 2 and 3, and
    // the third reports none.
    if (_goal.maxSeats == 0 || run.failedSeats < _goal.maxSeats) {
        _app->analytics->SeatRequested(AppStages::Wire(_goal.retry.kind), "seat_failed", _goal.retry.mode,
                                       run.failedSeats + 1);
    }
}

void EnterRoomState::OnStep(Run& run, EnterStep step) {
    const auto& entering = _app->gameServer->Entering();
    switch (step) {
        case EnterStep::Connecting:
            run.entering = entering;
            // The flow may get seats in matches the goal did not name, so each one is noted as it
            // is tried.
            if (entering) _app->triedMatches.Remember(entering->seat.matchId);
            _app->loading->SetStep(LoadStage::GameServer);
            break;
        case EnterStep::Admitted: _app->loading->SetStep(LoadStage::EnterRoom); break;
        case EnterStep::RoomSpawned: _app->loading->SetStep(LoadStage::RoomScene); break;
        case EnterStep::RoomReady: _app->loading->Progress(); break;
    }
    _app->analytics->EnterStep(entering, step, _goal.target, _options.isRecovery);
}

AppStatePtr EnterRoomState::Replace(const Run& run) const {
    // The goal's first request is known to exist here, because OnSeatAssigned checks it before
    // marking a seat as stale. The same goal is asked for again, without the seat. No leave is
    // needed first, as EnterAsync waited for the entry to end.
    if (run.isStaleLobby) {
        Log::Warning("[AppFlow] lobby seat {} answers a cancelled request: asking {} again instead",
                     run.replacement->ToString(), _goal.first->ToString());
        return std::make_shared<EnterRoomState>(_app, _goal, std::nullopt, NextOptions(false));
    }
    Log::Info("[AppFlow] seat {} replaces the entry {}", run.replacement->ToString(), _goal.ToString());
    return std::make_shared<EnterRoomState>(_app, AppStateRules::GoalFor(*run.replacement, *_app), run.replacement,
                                            NextOptions(false));
}

Task<AppStatePtr> EnterRoomState::After(Outcome outcome, CancellationToken cancellation) {
    switch (outcome.kind) {
        case RoomEntryOutcomeKind::Entered: co_return Entered(*outcome.entered);
        case RoomEntryOutcomeKind::GoToLobby: {
            ReportFailure(outcome);
            // A party member keeps the match, since it may still be the party's.
            if (_goal.target == EnterTarget::Rejoin && !_app->party->IsInParty()) _app->matchmaking->ForgetMatch();
            // A goal that retries by rejoining counts as a recovery even if the options do not say
            // so.
            const bool isRecovery = _options.isRecovery || _goal.retry.kind == SeatRequestKind::Rejoin;
            const bool wasOnRange = _goal.retry.playSource == PlaySource::PolygonRestore;  // and in no match
            co_return BackToLobby(isRecovery ? LobbySeatSource::Recovery : LobbySeatSource::SeatFailed,
                                  wasOnRange ? LobbyNotice::None : outcome.notice);
        }
        case RoomEntryOutcomeKind::ShowError:
            ReportFailure(outcome);
            if (_options.stage == AppStage::Startup) _app->analytics->LoadingFailed(outcome.code);
            // Holds the flow until the error display is done; only then does the entry start over.
            co_await _app->status->ShowErrorAsync(
                {.code = outcome.code, .link = Net::Realtime::ConnectivityLink::GameServer}, cancellation);
            co_return Restart();
        case RoomEntryOutcomeKind::UpdateRequired:
            co_return std::make_shared<SessionEndedState>(
                _app, SessionEnd{SessionEndReason::UpdateRequired, outcome.lastFailure ? "gs" : "node", _options.stage,
                                 false});
        case RoomEntryOutcomeKind::SessionEnded:
            co_return std::make_shared<SessionEndedState>(_app,
                                                          SessionEnd{SessionEndReason::Replaced, "gs", _options.stage});
        case RoomEntryOutcomeKind::Cancelled: break;
    }
    // Cancelled gets here only if neither the token nor a replacement was the cause, since
    // RunAsync handles those first.
    co_return BackToLobby(LobbySeatSource::Recovery);
}

AppStatePtr EnterRoomState::Entered(const EnterResult& entered) {
    const SeatOffer& seat = entered.seat;
    _app->matchmaking->MarkEntered(seat);
    const bool isLobby = AppStateRules::IsLobbySeat(seat);
    _app->game->RememberOnlineMode(isLobby ? GameMode::Lobby : seat.seat.mode);
    // Entries that aimed for the lobby are left out. One that aimed for a match but ended in the
    // lobby is reported as "lobby".
    if (_options.isRecovery && _goal.target != EnterTarget::Lobby) {
        _app->analytics->ReconnectCompleted(isLobby ? "lobby" : "rejoined", ElapsedMs(), entered.attempts, "");
    }
    if (isLobby) return std::make_shared<LobbyState>(_app, _options.notice);
    if (_options.stage == AppStage::Startup) {
        _app->analytics->StartupCompleted(seat.seat.mode == GameMode::Polygon ? "polygon" : "match");
    }
    return std::make_shared<MatchState>(_app);
}

AppStatePtr EnterRoomState::BackToLobby(LobbySeatSource source, LobbyNotice notice) const {
    // A failed startup entry stays part of startup; from any other stage, a match included, the
    // new entry belongs to the lobby.
    const AppStage stage = _options.stage == AppStage::Startup ? AppStage::Startup : AppStage::Lobby;
    return ToLobby(_app, source, {.stage = stage, .notice = notice});
}

void EnterRoomState::ReportFailure(const Outcome& outcome) {
    auto& analytics = *_app->analytics;
    std::string code = outcome.code;
    if (outcome.lastFailure) {
        // The game server's own code is preferred, and the outcome's code stands in if it gave
        // none. Without such a failure, a code is reported as a failed seat request.
        code = outcome.lastFailure->code.value_or(code);
    } else if (!code.empty()) {
        analytics.SeatRequestFailed(AppStages::Wire(_goal.retry.kind), code, outcome.failedSeats);
    }
    switch (_goal.target) {
        case EnterTarget::Match:
        case EnterTarget::Polygon:
            // Being refused for being in a party is not counted as a failed match entry.
            if (outcome.code != ErrorCodes::InParty) {
                analytics.MatchEntryFailed(_goal.retry.mode, code, outcome.failedSeats);
            }
            if (_options.isRecovery) analytics.ReconnectCompleted("lobby", ElapsedMs(), outcome.failedSeats, code);
            break;
        case EnterTarget::Rejoin:
            // A rejoin is a reconnect by itself, so it is reported whether or not the options say
            // recovery.
            analytics.ReconnectCompleted(outcome.notice == LobbyNotice::MatchOver ? "match_over" : "lobby", ElapsedMs(),
                                         outcome.failedSeats, code);
            break;
        case EnterTarget::Lobby: break;
    }
}

}  // namespace Project::App
