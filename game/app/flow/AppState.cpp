#include "game/app/flow/AppState.h"

namespace Project::App {

using namespace engine;

AppState::AppState(std::shared_ptr<AppFlowContext> app) : _app(std::move(app)) {
    if (!_app) throw std::invalid_argument("context");
}

Task<> AppState::WaitAsync(CancellationToken cancellation, double deadline) {
    co_await _app->scheduler->WaitUntil([this] { return _isWoken; }, deadline, std::move(cancellation));
    _isWoken = false;
}

void AppState::Accept(AppCommandQueue::Filter filter) {
    // The filter stays until the next state brings its own, and keeps using this state until then.
    _app->commands->Accept(Name(), [state = shared_from_this(), filter = std::move(filter)](const AppCommand& command) {
        return filter(command);
    });
}

void AppState::Refuse(const char* reason) {
    _app->commands->Accept(Name(), [reason](const AppCommand&) { return reason; });
}

}  // namespace Project::App
