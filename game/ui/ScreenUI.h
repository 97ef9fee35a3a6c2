// The base of full screens, of which one is shown at a time. A screen that is closed gives way to the main screen.
#pragma once

#include "game/input/GameStateController.h"

namespace UI {

class ScreenUI : public engine::Component {
public:
    virtual ControlState State() const { return ControlState::DontMoveAndRotate; }

    virtual void Open();
    virtual void Close() { OnCloseScreen.Raise(*this); }

    // Called by the UiController when the screen comes and goes.
    virtual void Show() { Switch(true); }
    virtual void Hide() { Switch(false); }

    engine::Event<ScreenUI&> OnCloseScreen;
    engine::Event<bool> OnSwitch;  ///< shown or hidden

private:
    void Switch(bool shown);
};

/// Belongs to a screen without standing in it, and is seen together with it.
class ScreenSpaceUI : public engine::Component {
public:
    // Set by the scene
    engine::Ref<ScreenUI> _screen;  ///< the main screen when none is set

    void OnStart() override;
};

}  // namespace UI
