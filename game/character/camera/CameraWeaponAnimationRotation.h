// Lets the camera that shows the weapon turn with a part of that weapon's animation.
#pragma once

#include "engine/scene/SceneObject.h"

class CameraWeaponAnimationRotation : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _animationCamera;

    void SetTarget(engine::Ref<engine::SceneObject> target) { _targetCamera = target; }
    void OnLateUpdate() override {
        _animationCamera->SetLocalRotation(_targetCamera ? _targetCamera->LocalRotation() : engine::Identity);
    }

private:
    engine::Ref<engine::SceneObject> _targetCamera;
};
