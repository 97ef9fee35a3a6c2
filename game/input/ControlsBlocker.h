// Keeps the player from moving and looking while its object is shown. For overlays that outlast a scene.
#pragma once

#include "engine/scene/Component.h"
#include "game/input/ControlStateRequest.h"

class ControlsBlocker : public engine::Component {
public:
    void OnEnable() override { Hold(); }
    void OnUpdate() override {
        if (_controller != GameStateController::Instance()) Hold();  // the scene has changed
    }
    void OnDisable() override { _controls.Release(); }

private:
    void Hold() {
        _controller = GameStateController::Instance();
        _controls.Hold(ControlState::DontMoveAndRotate);
    }

    engine::Ref<GameStateController> _controller;  ///< the one that `_controls` was requested from
    ControlStateRequest _controls;
};
