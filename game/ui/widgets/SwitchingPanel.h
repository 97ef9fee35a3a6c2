// Slides a panel in and out over a backdrop that dims with it. Its object is switched off once it is out.
#pragma once

#include "engine/ui/Picture.h"
#include "game/base/inhouse/Switching.h"

class SwitchingPanel : public engine::Component {
public:
    // Set by the scene. A SwitchingComponent is on the same object.
    engine::Ref<engine::SceneObject> _panel;
    engine::Ref<engine::SceneObject> _hidePoint;
    engine::Ref<engine::SceneObject> _showPoint;
    engine::Ref<engine::Picture> _background;  ///< may be missing

    void Show();
    void Hide();
    void ForceShow();
    /// The object stays on, unless it was sliding out.
    void ForceHide();
    float SwitchingProgress() const { return _switching->Value(); }

    void OnCreate() override;

private:
    void UpdateSwitching(float value);
    void EndClosing();

    engine::Ref<SwitchingComponent> _switching;
    bool _isClosing = false;
    float _backgroundAlpha = 1;
};

/// A sliding panel that begins hidden.
class SlidePanel : public engine::Component {
public:
    // Set by the scene
    engine::Ref<SwitchingPanel> _switchingPanel;

    void Show() { _switchingPanel->Show(); }
    void Hide() { _switchingPanel->Hide(); }

    void OnStart() override { _switchingPanel->ForceHide(); }
};
