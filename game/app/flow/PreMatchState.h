// Between the lobby and a match that the player enters alone.
#pragma once

#include "game/app/flow/AppState.h"

namespace Project::App {

class PreMatchState final : public AppState {
public:
    PreMatchState(std::shared_ptr<AppFlowContext> app, AppCommand command);

    std::string Name() const override { return fmt::format("PreMatch({})", _command.mode); }
    AppStage Stage() const override { return AppStage::Lobby; }
    engine::Task<AppStatePtr> RunAsync(engine::CancellationToken cancellation) override;

private:
    const AppCommand _command;  ///< to play
};

}  // namespace Project::App
