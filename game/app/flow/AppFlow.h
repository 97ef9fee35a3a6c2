// Runs the states of the app one after the other. What happens outside may cut the running state short: the session
// ends, the player does not want to wait any longer, the scene of a room cannot be loaded.
#pragma once

#include "game/app/flow/AppState.h"

namespace Project::App {

class AppFlow : public std::enable_shared_from_this<AppFlow> {
public:
    explicit AppFlow(std::shared_ptr<AppFlowContext> context);

    static AppStatePtr First(const std::shared_ptr<AppFlowContext>& context, StartIntent intent);

    /// Goes on until no state follows, or until Dispose.
    engine::Task<> RunAsync(AppStatePtr first);
    /// Once per frame.
    void Tick();
    /// Ends it for good.
    void Dispose();

    /// Replaces the running state at the next tick. The last call before it counts.
    void Preempt(AppStatePtr next);
    void RestartCurrent();

    const AppStatePtr& Current() const { return _current; }  ///< null when none runs
    bool IsRunning() const { return _isRunning; }
    AppFlowContext& Context() const { return *_context; }

    engine::Event<const AppStatePtr&> StateChanged;

private:
    engine::Task<> RunStates(AppStatePtr next);
    engine::Task<AppStatePtr> Run(AppStatePtr state);
    void OnSessionEnded(Net::Api::SessionEndReason reason);
    void OnRoomSceneFailed();

    const std::shared_ptr<AppFlowContext> _context;
    const engine::CancellationSource _lifetime;
    std::vector<engine::Subscription> _subscriptions;

    bool _isRunning = false;
    AppStatePtr _current;
    AppStatePtr _preempting;  ///< runs next, whatever the current state says
    std::optional<engine::CancellationSource> _currentRun;
};

}  // namespace Project::App
