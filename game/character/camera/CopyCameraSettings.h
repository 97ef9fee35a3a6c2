// Keeps an overlay camera's view in sync with the camera it draws over.
#pragma once

#include "engine/render/cameras/Camera.h"

class CopyCameraSettings : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Camera> _camera;  ///< the one that copies; otherwise the one on the same object

    engine::Ref<engine::Camera> Source() const { return _camera ? _camera : Object().Get<engine::Camera>(); }
    void SetTargetCamera(engine::Ref<engine::Camera> camera) { _targetCamera = camera; }

    void OnLateUpdate() override;

private:
    engine::Ref<engine::Camera> _targetCamera;
};
