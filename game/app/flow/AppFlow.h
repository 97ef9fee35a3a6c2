// Runs the app's states in sequence. Outside events can preempt the current state: the session ends, the player stops
// waiting, or a room's scene fails to load.
#pragma once

#include "game/app/flow/AppState.h"

namespace Project::App {

class AppFlow : public std::enable_shared_from_this<AppFlow> {
public:
    explicit AppFlow(std::shared_ptr<AppFlowContext> context);

    static AppStatePtr First(const std::shared_ptr<AppFlowContext>& context, StartIntent intent);

    /// Runs until no state follows, or until Dispose.
    engine::Task<> RunAsync(AppStatePtr first);
    /// Once per frame.
    void Tick();
    /// Ends it for good.
    void Dispose();

    /// Replaces the running state at the next tick. The last call wins.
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
    void OnTakenBack();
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
