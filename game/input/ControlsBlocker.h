// Keeps the player from moving and looking while its object is shown. For overlays that outlast a scene.
#pragma once

#include "engine/scene/Component.h"
#include "game/input/ControlStateRequest.h"

class ControlsBlocker : public engine::Component {
public:
    void OnEnable() override { _controls.Hold(ControlState::DontMoveAndRotate); }
    void OnUpdate() override {
        if (!_controls.IsCurrent()) OnEnable();
    }
    void OnDisable() override { _controls.Release(); }

private:
    ControlStateRequest _controls;
};
