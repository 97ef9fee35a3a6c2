// The controls in a match, where the mouse is captured unless there is something to click on.
#pragma once

#include "game/input/GameStateController.h"

class ShooterStateController : public GameStateController {
public:
    void OnDisable() override;

protected:
    void OnUpdateCurrentStateHandler(ControlState state) override;
};
