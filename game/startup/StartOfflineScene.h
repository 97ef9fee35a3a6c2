// Begins the game itself, in the scene that the start of the app leads to: applies the rules of the matches, installs
// what connects to game servers, and starts the app's flow.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/base/terms/GameModeType.h"

class RatingSpriteCollection;

namespace Project::App {
class GameServerServices;
}

class StartOfflineScene : public engine::Component {
public:
    // Set by the scene
    std::shared_ptr<RatingSpriteCollection> _ratingSpriteCollection;

    static constexpr int BuildIndex = 1;

    /// Where the player goes first, in place of the lobby. Applies to one start.
    static void RequestFirstConnection(GameModeType mode);
    /// For tools: goes to that mode, as its button would.
    static void StartForClient(GameModeType mode);
    /// Refused: game servers are a program of their own.
    static void StartForServer();

    void OnStart() override { Start().Forget(); }
    void OnUpdate() override;
    void OnDestroy() override;

private:
    engine::Task<> Start();
    void InstallGameServerServices();
    void StartForClient();

    std::shared_ptr<Project::App::GameServerServices> _gameServerServices;  ///< null when there is no network
};
