// The base of everything that opens over the screen. The UiController of the scene tracks what is open, and locks the
// player's controls for it.
#pragma once

#include "game/input/GameStateController.h"

namespace UI {

class Window : public engine::Component {
public:
    /// The controls that are locked while it is open.
    virtual ControlState State() const = 0;
    /// Whether it closes when the screen behind it changes.
    virtual bool CloseOnScreenChange() const { return true; }

    virtual void Open();
    virtual void Close();
    void SetActive(bool open) { open ? Open() : Close(); }
    /// Closes it, or opens it unless another window covers the game.
    void SwitchByKey();
    bool IsActive() const { return _isActive; }

    /// Also when the window is destroyed while it is open.
    engine::Event<Window&> OnCloseWindow;

    void OnDestroy() override;

protected:
    // Whether Open and Close switch the window's object on and off.
    virtual bool AutoEnabled() const { return true; }
    virtual bool AutoDisable() const { return true; }
    /// Whether ad banners are hidden while it is open.
    virtual bool HidesBanners() const { return true; }

private:
    void FocusField() const;

    bool _isActive = false;
};

/// A small window that asks or tells something.
class PopUp : public Window {
public:
    ControlState State() const override { return ControlState::DontRotate; }

protected:
    bool HidesBanners() const override { return false; }
};

}  // namespace UI
