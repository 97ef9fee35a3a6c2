// The player's session is over: another device has it, it is no longer valid, or the app must be updated first.
#pragma once

#include "game/app/flow/AppState.h"

namespace Project::App {

struct SessionEnd {
    Net::Api::SessionEndReason reason{};
    std::string link;  ///< that noticed it: "api", "node" or "gs"
    AppStage from{};   ///< where the player was
    bool isToBeReported = true;
};

class SessionEndedState final : public AppState {
public:
    /// Signs in at once, or when the player wants to play here.
    SessionEndedState(std::shared_ptr<AppFlowContext> app, SessionEnd end, bool signIn = false);

    /// The player comes back from another copy of the game, with what was earned there.
    static AppStatePtr PlayHere(std::shared_ptr<AppFlowContext> app);

    std::string Name() const override;
    AppStage Stage() const override { return AppStage::SessionEnded; }
    engine::Task<AppStatePtr> RunAsync(engine::CancellationToken cancellation) override;
    AppStatePtr Restart() override;

    bool IsSigningIn() const { return _isSigningIn; }

private:
    void Report();
    engine::Task<> WaitForPlayHere(engine::CancellationToken cancellation);
    engine::Task<AppStatePtr> SignIn(engine::CancellationToken cancellation);

    SessionEnd _end;
    const bool _signIn;
    bool _isSigningIn = false;
};

}  // namespace Project::App
