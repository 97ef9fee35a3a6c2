// Shows a blurred still of the game on the picture of its object, as long as that is enabled.
#pragma once

#include "game/shop/CameraToUI.h"

class MainCameraToUI : public CameraToUI {
public:
    void OnEnable() override {
        _sourceCamera = engine::Camera::Main();
        _rawImage = Object().Get<engine::Picture>();
        CaptureFrame();
    }
    void OnDisable() override { ReleaseFrame(); }
};
