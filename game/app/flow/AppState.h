// One state of the app's flow. It runs until it knows which state follows.
#pragma once

#include "game/app/flow/AppFlowContext.h"

namespace Project::App {

class AppState;
using AppStatePtr = std::shared_ptr<AppState>;

class AppState : public std::enable_shared_from_this<AppState> {
public:
    explicit AppState(std::shared_ptr<AppFlowContext> app);
    virtual ~AppState() = default;

    virtual std::string Name() const = 0;  ///< for the log
    virtual AppStage Stage() const = 0;

    /// Returns the next state. Can be run again afterwards.
    virtual engine::Task<AppStatePtr> RunAsync(engine::CancellationToken cancellation) = 0;
    /// The state to run to restart this one.
    virtual AppStatePtr Restart() { return shared_from_this(); }
    virtual bool RestartLeadsToLobby() const { return false; }

protected:
    static constexpr double Never = std::numeric_limits<double>::infinity();

    /// Ends the wait below, or the next one.
    void Wake() { _isWoken = true; }
    engine::Task<> WaitAsync(engine::CancellationToken cancellation, double deadline = Never);

    /// Sets the filter for player commands.
    void Accept(AppCommandQueue::Filter filter);
    void Refuse(const char* reason);

    double Now() const { return _app->scheduler->Now(); }

    const std::shared_ptr<AppFlowContext> _app;

private:
    bool _isWoken = false;
};

}  // namespace Project::App
