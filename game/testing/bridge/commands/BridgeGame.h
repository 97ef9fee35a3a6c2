// Reports the player's location and game state to the agent in one response, and performs the game's button actions for
// it.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/testing/bridge/BridgeArgs.h"

class BridgeGame {
public:
    static void Register();

    /// "startup", "match", "lobby", "tutorial", "connecting" or "transition".
    static std::string Place();
    static std::vector<std::string> LoadedScenes();
    static engine::Json Windows();
    /// Why the controls may be hidden.
    static std::string BlockingWindows();
    /// The local player's body; none without one.
    static engine::Ref<engine::SceneObject> Body();
    static engine::Json Account();
    static engine::Json Launch();
    static engine::Json Position(const engine::Vector3& position);
};
