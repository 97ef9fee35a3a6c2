// A player body's screen UI. A canvas must not move with the body, so it is detached when the body wakes, and is then
// shown, hidden and destroyed along with it.
#pragma once

#include "engine/scene/SceneObject.h"

class PlayerScreen : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _screen;  ///< an inactive child

    void OnCreate() override {
        _screen->SetParent(nullptr, false);
        _screen->KeepAcrossScenes();
    }
    void OnEnable() override { _screen->SetActive(true); }
    void OnDisable() override {
        if (_screen) _screen->SetActive(false);
    }
    void OnDestroy() override {
        if (_screen) _screen->Destroy();
    }
};
