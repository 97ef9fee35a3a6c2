// Waits for the node, and goes where it last saw the player.
#pragma once

#include "game/app/flow/AppState.h"

namespace Project::App {

class ConnectNodeState final : public AppState {
public:
    ConnectNodeState(std::shared_ptr<AppFlowContext> app, StartIntent intent);

    std::string Name() const override { return fmt::format("ConnectNode({})", _intent); }
    AppStage Stage() const override { return AppStage::Startup; }
    engine::Task<AppStatePtr> RunAsync(engine::CancellationToken cancellation) override;

private:
    AppStatePtr Next(const Net::Services::NodeStartStep& step);

    const StartIntent _intent;  ///< decides when the node knows of no room for the player
};

}  // namespace Project::App
