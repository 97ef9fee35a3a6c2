// Keeps its object turned to the camera.
#pragma once

#include "engine/render/cameras/Camera.h"

class LookAtCamera : public engine::Component {
public:
    // Set by the scene
    bool _inverse = false;  ///< turns its back to the camera, as texts have to
    bool _fixUp = true;     ///< stays upright

    void OnLateUpdate() override;
};
