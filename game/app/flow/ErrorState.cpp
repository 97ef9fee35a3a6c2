/*
 * Shows one error and then hands control to the state it was given, reporting the code as a
 * loading failure only when that state belongs to startup.
 */
#include "game/app/flow/ErrorState.h"

namespace Project::App {

using namespace engine;

ErrorState::ErrorState(std::shared_ptr<AppFlowContext> app, std::string code, AppStatePtr retry)
    : AppState(std::move(app)), _code(std::move(code)), _retry(std::move(retry)) {}

Task<AppStatePtr> ErrorState::RunAsync(CancellationToken cancellation) {
    Refuse("error_window");
    if (Stage() == AppStage::Startup) _app->analytics->LoadingFailed(_code);
    co_await _app->status->ShowErrorAsync({.code = _code}, cancellation);
    co_return _retry;
}

}  // namespace Project::App
