// Activates AppMetrica. Part of the first scene.
#pragma once

#include "engine/scene/SceneObject.h"

class AppMetricaInit : public engine::Component {
public:
    // Set by the scene
    std::string _apiKey;  ///< without one nothing is sent

    void OnCreate() override;
    void OnPause(bool paused) override;

private:
    void Activate();
};
