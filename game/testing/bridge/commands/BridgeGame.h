// Tells the agent in one answer where the player is and what goes on, and does for it what the game's buttons do.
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
