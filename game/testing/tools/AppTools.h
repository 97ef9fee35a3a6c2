// Buttons of developer scenes that act on the app as a whole.
#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class PushButton;
}

class TestReload : public engine::Component {
public:
    // Set by the scene
    int _buildIndex = 0;

    /// Loads that scene, replacing all open ones.
    void Reload();
};

/// Restarts the app, softly or hard. It outlives its scene.
class TestUIButtonsInvoker : public engine::Component {
public:
    // Set by the scene; each may be missing.
    engine::Ref<engine::PushButton> _firstTestButton;
    engine::Ref<engine::PushButton> _secondTestButton;

    void OnCreate() override { Object().KeepAcrossScenes(); }
    void OnEnable() override;
    void OnDisable() override { _clicks.clear(); }

private:
    std::vector<engine::Subscription> _clicks;
};

class TempTestLogin : public engine::Component {
public:
    static std::string& LOGIN();

    void SetLogin(const std::string& login) { _loginTemp = login; }
    void SaveLogin() const { LOGIN() = _loginTemp; }

private:
    std::string _loginTemp;
};
