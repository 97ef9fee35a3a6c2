// Keeps its object turned to the camera, and from filling the view.
#pragma once

#include "engine/render/cameras/Camera.h"

class LookAtCamera : public engine::Component {
public:
    // Set by the scene
    bool _inverse = false;  ///< turns its back to the camera, as texts have to
    bool _fixUp = true;     ///< stays upright
    /// Metres. Nearer to the camera it shrinks, so that it covers no more of the view than from there.
    float _fullSizeFrom = 3;

    void OnCreate() override { _fullScale = Object().LocalScale(); }
    void OnLateUpdate() override;

private:
    engine::Vector3 _fullScale;
};
