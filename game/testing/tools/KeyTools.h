// Tools of developer scenes that act on a key or a click. They share keys and cheat, so no shipped scene has one.
#pragma once

#include "engine/scene/SceneObject.h"

/// L hides every canvas, for a clean screenshot of the world, until the scene is loaded again.
class DisableAllUi : public engine::Component {
public:
    void OnUpdate() override;
};

/// L and K give a million of each currency.
class TEST : public engine::Component {
public:
    void OnUpdate() override;
};

/// T shows and hides an object.
class FromTabToTKey : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _activateObject;
    bool _isActive = false;

    void OnUpdate() override;
};

class HitBlinkTest : public engine::Component {
public:
    engine::Event<> _onClickEvent;  ///< the left mouse button went down

    void OnUpdate() override;
};
