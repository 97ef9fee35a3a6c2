// Renders its object's canvas through the scene's main camera while enabled.
#pragma once

#include "engine/render/cameras/Camera.h"
#include "engine/ui/Canvas.h"

class CanvasCameraAssigner : public engine::Component {
public:
    void OnEnable() override {
        if (const auto main = engine::Camera::Main()) Object().Get<engine::Canvas>()->camera = main;
    }
    void OnDisable() override {
        if (const auto canvas = Object().Get<engine::Canvas>()) canvas->camera = nullptr;
    }
};
