/*
 * Ends the player's session on this device and, when possible, starts a new one. The normal path
 * reports the end, leaves the room, shows the reason, waits for the player's command and signs in.
 * A state made with signIn skips all of that and signs in at once. A required update has no way on
 * from here. Success leads to ConnectNodeState with a new session.
 */
#include "game/app/flow/SessionEndedState.h"

#include "game/app/flow/ConnectNodeState.h"

namespace Project::App {

using namespace engine;
using Net::Api::SessionEndReason;
using Net::GameServer::LeaveReasons;
using Net::Realtime::ConnectivityLink;

SessionEndedState::SessionEndedState(std::shared_ptr<AppFlowContext> app, SessionEnd end, bool signIn)
    : AppState(std::move(app)), _end(std::move(end)), _signIn(signIn) {}

AppStatePtr SessionEndedState::PlayHere(std::shared_ptr<AppFlowContext> app) {
    // Made with isToBeReported off. The stage is read from the context before the pointer to it is
    // moved on the next line.
    const SessionEnd end{SessionEndReason::Replaced, "node", app->status->Stage(), false};
    return std::make_shared<SessionEndedState>(std::move(app), end, true);
}

std::string SessionEndedState::Name() const {
    return fmt::format("SessionEnded({}, {}{})", _end.reason, _end.link, _signIn ? ", sign in" : "");
}

AppStatePtr SessionEndedState::Restart() {
    // While waiting for the player, the same object runs again, and its end is not reported twice
    // because Report has cleared the flag. Once signing in has begun, a new state continues with
    // that, so the player need not ask again.
    if (!_isSigningIn) return shared_from_this();
    return std::make_shared<SessionEndedState>(_app, _end, true);
}

Task<AppStatePtr> SessionEndedState::RunAsync(CancellationToken cancellation) {
    if (_signIn) co_return co_await SignIn(cancellation);
    const bool isUpdateRequired = _end.reason == SessionEndReason::UpdateRequired;

    _app->status->SetStage(AppStage::SessionEnded, false);
    // Only PlayHere gets through, and not even that when an update is required.
    Accept([isUpdateRequired](const AppCommand& command) {
        return command.kind == AppCommandKind::PlayHere && !isUpdateRequired ? "" : "session_ended";
    });
    Report();
    try {
        // A failed leave is only logged, as the player must still learn that the session is over.
        // Cancellation has to pass through, or the state would go on after being stopped.
        co_await _app->gameServer->LeaveAsync(LeaveReasons::SessionEnded, false, cancellation);
    } catch (const OperationCanceled&) {
        throw;
    } catch (const std::exception& error) {
        Log::Warning("[AppFlow] leave on session end failed: {}", error.what());
    }
    _app->loading->Hide();

    if (isUpdateRequired) {
        _app->game->ShowUpdateRequired(_end.link == "gs" ? "game_server" : _end.link);
        // The condition is never true, so only cancellation ends this wait.
        co_await _app->scheduler->WaitUntil([] { return false; }, Never, cancellation);
    }
    _app->status->ShowSession(_end.reason);
    co_await WaitForPlayHere(cancellation);
    _app->status->ClearSession();
    co_return co_await SignIn(cancellation);
}

void SessionEndedState::Report() {
    if (!std::exchange(_end.isToBeReported, false)) return;
    _app->analytics->SessionEnded(_end.reason, _end.link, _end.from);
    // The session may have noticed its end itself. It is told only when it has no reason yet, so
    // the first reason stays.
    if (!_app->session->EndReason()) _app->session->ReportEnded(_end.reason);
}

Task<> SessionEndedState::WaitForPlayHere(CancellationToken cancellation) {
    // Subscribed before the queue is checked, so a command posted in between still wakes the wait.
    // The command's kind needs no check, because the filter in RunAsync accepts only PlayHere.
    const auto posted = _app->commands->Posted.Subscribe([this] { Wake(); });
    while (!_app->commands->TryTake()) co_await WaitAsync(cancellation);
}

Task<AppStatePtr> SessionEndedState::SignIn(CancellationToken cancellation) {
    // Set before the first await, since Restart and IsSigningIn depend on it.
    _isSigningIn = true;
    Refuse("signing_in");
    _app->status->ClearError();  // of what the session's end has interrupted
    _app->status->SetStage(AppStage::Startup, true);
    while (true) {
        _app->loading->Show(SplashStage::Connection, LoadStage::Auth);
        const ReloginResult result = co_await _app->session->PlayHereAsync(cancellation);
        Log::Info("[AppFlow] play here: {}", result.ToString());
        switch (result.outcome) {
            case ReloginOutcome::Ok: co_return std::make_shared<ConnectNodeState>(_app, StartIntent::NewSession);
            case ReloginOutcome::UpdateRequired:
                co_return std::make_shared<SessionEndedState>(
                    _app, SessionEnd{SessionEndReason::UpdateRequired, "api", AppStage::Startup, false});
            case ReloginOutcome::Failed: break;
        }
        _app->analytics->LoadingFailed(result.code);
        // After a failure the error is shown, and when that wait ends the loop signs in again.
        // There is no limit on attempts.
        co_await _app->status->ShowErrorAsync({.code = result.code, .link = ConnectivityLink::Api}, cancellation);
    }
}

}  // namespace Project::App
