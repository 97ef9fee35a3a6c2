// The base of full screens, of which one is shown at a time. A screen that is closed gives way to the main screen.
#pragma once

#include "game/input/GameStateController.h"

namespace UI {

class ScreenUI : public engine::Component {
public:
    virtual ControlState State() const { return ControlState::DontMoveAndRotate; }

    virtual void Open();
    virtual void Close() { OnCloseScreen.Raise(*this); }

    // Called by the UiController when the screen is shown and hidden.
    virtual void Show() { Switch(true); }
    virtual void Hide() { Switch(false); }

    engine::Event<ScreenUI&> OnCloseScreen;
    engine::Event<bool> OnSwitch;  ///< shown or hidden

private:
    void Switch(bool shown);
};

/// UI that belongs to a screen without being its child, and is shown along with it.
class ScreenSpaceUI : public engine::Component {
public:
    // Set by the scene
    engine::Ref<ScreenUI> _screen;  ///< the main screen when none is set

    void OnStart() override;
};

}  // namespace UI
