// What the player sees while no other screen is open, usually the game itself, and the menu that slides in over it.
#pragma once

#include "engine/ui/controls/ScrollView.h"
#include "game/ui/ICloseButtonHandler.h"
#include "game/ui/ScreenUI.h"
#include "game/ui/Window.h"
#include "game/ui/widgets/SwitchingPanel.h"

namespace UI {

class MainMenuWindow : public Window, public ICloseButtonHandler {
public:
    // Set by the scene
    engine::Ref<SwitchingPanel> _slide;
    engine::Ref<engine::ScrollView> _scrollRect;  ///< starts at its top each time

    ControlState State() const override { return ControlState::DontMoveAndRotate; }
    void Open() override;
    void Close() override;

protected:
    bool AutoDisable() const override { return false; }
    bool HidesBanners() const override { return false; }
};

class MainScreen : public ScreenUI {
public:
    // Set by the scene
    engine::Ref<MainMenuWindow> _mainMenuWindow;

    ControlState State() const override { return ControlState::Free; }
    /// The menu is open.
    bool InFocus() const { return _mainMenuWindow && _mainMenuWindow->IsActive(); }
    /// Opens the menu, or closes it.
    virtual void OnPressCloseButtonHandler();
};

}  // namespace UI
