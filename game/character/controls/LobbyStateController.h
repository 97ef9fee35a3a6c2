// The controls in the lobby, where the mouse is free and only turns the view while the player holds its right button.
#pragma once

#include "game/input/GameStateController.h"

class LobbyStateController : public GameStateController {
public:
    void OnEnable() override;
    void OnDisable() override;

protected:
    void OnUpdateCurrentStateHandler(ControlState state) override;

private:
    engine::Subscription _inputRotation;
};
