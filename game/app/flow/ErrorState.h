// Shows an error until the player tries again.
#pragma once

#include "game/app/flow/AppState.h"

namespace Project::App {

class ErrorState final : public AppState {
public:
    /// Without a state to try again, the player goes to the lobby.
    ErrorState(std::shared_ptr<AppFlowContext> app, std::string code, AppStatePtr retry);

    std::string Name() const override { return "Error(" + _code + ")"; }
    AppStage Stage() const override { return _retry ? _retry->Stage() : AppStage::Lobby; }
    engine::Task<AppStatePtr> RunAsync(engine::CancellationToken cancellation) override;

private:
    const std::string _code;
    const AppStatePtr _retry;
};

}  // namespace Project::App
