// The controls in a match, where the mouse is captured for as long as the player may look around.
#pragma once

#include "game/input/GameStateController.h"

class ShooterStateController : public GameStateController {
public:
    void OnDisable() override;

protected:
    void OnUpdateCurrentStateHandler(ControlState state) override;
};
