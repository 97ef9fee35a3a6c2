// Opens its mini-game.
#pragma once

#include "engine/scene/Template.h"
#include "game/sdk/minigames/MiniGame.h"

class MinigameButton : public engine::Component {
public:
    // Set by the scene
    const engine::Template* _miniGame = nullptr;

    /// Makes the window at once, hidden.
    void OnCreate() override;
    /// The window is a root object of its own, and would outlive the button's scene.
    void OnDestroy() override;

private:
    engine::Ref<MiniGames::MiniGame> _instance;
};
