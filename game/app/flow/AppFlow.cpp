/*
 * Runs the app as a chain of states, each returning the next. RunStates makes a state current and
 * Run gives it a cancellable run of its own. Session and loading events do not switch states
 * themselves: they store a successor with Preempt, the next Tick cancels the current run, and Run
 * then picks the stored state. Tick therefore has to be called regularly, and Dispose ends the
 * chain by cancelling the lifetime that each run is linked to.
 */
#include "game/app/flow/AppFlow.h"

#include "game/app/flow/ConnectNodeState.h"
#include "game/app/flow/EnterRoomState.h"
#include "game/app/flow/ErrorState.h"
#include "game/app/flow/SessionEndedState.h"
#include "game/net/contracts/ErrorCatalogue.h"

namespace Project::App {

using namespace engine;
using Contracts::LobbySeatSource;
using Net::Api::SessionEndReason;

AppFlow::AppFlow(std::shared_ptr<AppFlowContext> context) : _context(std::move(context)) {
    if (!_context) throw std::invalid_argument("context");
    auto& loading = *_context->loading;
    _subscriptions.push_back(
        _context->session->Ended().Subscribe([this](SessionEndReason reason) { OnSessionEnded(reason); }));
    _subscriptions.push_back(_context->realtime->TakenBackFromAnotherCopy.Subscribe([this] { OnTakenBack(); }));
    _subscriptions.push_back(loading.StallRetry.Subscribe([this] { RestartCurrent(); }));
    _subscriptions.push_back(loading.RoomSceneFailed.Subscribe([this] { OnRoomSceneFailed(); }));
    loading.RetryLeadsToLobby = [this] { return _current && _current->RestartLeadsToLobby(); };
}

AppStatePtr AppFlow::First(const std::shared_ptr<AppFlowContext>& context, StartIntent intent) {
    const auto& session = *context->session;
    // A session that has ended already goes straight to SessionEndedState, without an attempt to
    // connect.
    if (const auto reason = session.EndReason()) {
        return std::make_shared<SessionEndedState>(context, SessionEnd{*reason, session.EndLink(), AppStage::Startup});
    }
    return std::make_shared<ConnectNodeState>(context, intent);
}

Task<> AppFlow::RunAsync(AppStatePtr first) {
    if (_isRunning) throw std::logic_error("AppFlow is already running");
    _isRunning = true;
    const auto states = RunStates(std::move(first));
    // Waits for the end first and takes the result last, so the cleanup in between is done before
    // a failure or cancellation reaches the caller.
    co_await WhenEnded(states);
    if (_current) _context->commands->Close(_current->Name());
    _current = nullptr;
    _currentRun.reset();
    _isRunning = false;
    co_await states;
}

Task<> AppFlow::RunStates(AppStatePtr next) {
    while (next) {
        _current = std::move(next);
        Log::Info("[AppFlow] -> {}", _current->Name());
        StateChanged.RaiseGuarded("[AppFlow] after a change of state", _current);
        next = co_await Run(_current);
    }
}

Task<AppStatePtr> AppFlow::Run(AppStatePtr state) {
    _currentRun = CancellationSource::Linked({_lifetime.Token()});
    AppStatePtr next;
    try {
        next = co_await state->RunAsync(_currentRun->Token());
    } catch (const OperationCanceled&) {  // by the flow's end, a preemption, or a time limit of its own
    } catch (const std::exception& error) {
        Log::Error("[AppFlow] {} failed: {}", state->Name(), error.what());
        next = std::make_shared<ErrorState>(_context, Contracts::ErrorCodes::Internal, state->Restart());
    }
    const CancellationSource run = *_currentRun;
    run.Cancel();  // cancels the state's background tasks
    // After Dispose this throws, which ends RunStates instead of starting another state.
    _lifetime.Token().ThrowIfCancelled();
    // A preemption wins even over a successor that the state returned itself.
    if (_preempting) next = std::exchange(_preempting, nullptr);
    if (next) co_return next;

    Log::Error("[AppFlow] {} ended without a next state; going to lobby", state->Name());
    co_return EnterRoomState::ToLobby(
        _context, LobbySeatSource::Recovery,
        {.stage = state->Stage() == AppStage::Startup ? AppStage::Startup : AppStage::Lobby});
}

void AppFlow::Tick() {
    if (_preempting && _currentRun && !_currentRun->IsCancelled()) {
        Log::Warning("[AppFlow] {} preempted by {}", _current->Name(), _preempting->Name());
        const CancellationSource run = *_currentRun;  // the next state begins within the call
        run.Cancel();
    }
    _context->scheduler->Tick();
}

void AppFlow::Dispose() {
    // The handlers and the callback capture this, so they are detached before the cancellation can
    // resume a state.
    _subscriptions.clear();
    _context->loading->RetryLeadsToLobby = nullptr;
    _lifetime.Cancel();
}

void AppFlow::Preempt(AppStatePtr next) {
    if (!next) throw std::invalid_argument("next");
    // Replaces a successor that is still waiting; RestartCurrent and OnRoomSceneFailed check
    // _preempting first so as not to do that.
    _preempting = std::move(next);
}

void AppFlow::RestartCurrent() {
    if (_current && !_preempting) Preempt(_current->Restart());
}

void AppFlow::OnSessionEnded(SessionEndReason reason) {
    if (!_isRunning) return;
    const auto ended = std::dynamic_pointer_cast<SessionEndedState>(_current);
    // Once the ended session is on show, a further end changes nothing, but one that comes during
    // a new sign-in needs a new state.
    if (ended && !ended->IsSigningIn()) return;
    const AppStage from = _current ? _current->Stage() : AppStage::Startup;
    Preempt(std::make_shared<SessionEndedState>(_context, SessionEnd{reason, _context->session->EndLink(), from}));
}

void AppFlow::OnTakenBack() {
    if (_isRunning && !std::dynamic_pointer_cast<SessionEndedState>(_current)) {
        Preempt(SessionEndedState::PlayHere(_context));
    }
}

void AppFlow::OnRoomSceneFailed() {
    if (!_isRunning || _preempting) return;
    Preempt(std::make_shared<ErrorState>(
        _context, "room_scene_load_failed",
        EnterRoomState::ToLobby(_context, LobbySeatSource::Recovery, {.leaveFirst = true})));
}

}  // namespace Project::App
