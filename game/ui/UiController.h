// Tracks the UI over the game: one screen and its open windows. Locks the player's controls while they block the game,
// and the back key closes them one by one. Each scene with windows has one.
#pragma once

#include "game/input/ControlStateRequest.h"

namespace UI {
class MainScreen;
class ScreenUI;
class Window;
}  // namespace UI

class UiController : public engine::Component {
public:
    // Set by the scene
    engine::Ref<UI::MainScreen> _mainScreen;

    /// The newest one; none in a scene without windows.
    static engine::Ref<UiController> Instance();

    const engine::Ref<UI::MainScreen>& MainScreen() const { return _mainScreen; }
    bool IsOnMainScreen() const;
    /// Pop-ups count too.
    bool HasOpenWindows() const { return !_windows.empty(); }
    /// Whether one of them covers the game, unlike a table that is read while playing.
    bool IsGameCovered() const;

    /// The main screen was shown or hidden.
    static engine::Event<bool>& OnSwitchActiveMainScreen();
    /// After every window that opened or closed: whether one is still open, the main menu included.
    engine::Event<bool> OnUpdateFocus;

    // Called by the screens and windows themselves when they are opened.
    void SwitchBaseTo(UI::ScreenUI& screen);
    void OpenWindow(UI::Window& window);

    /// Closes what is open on top, or switches the menu.
    void OnPressCloseButton();

    UiController();
    ~UiController() override;
    void OnCreate() override;
    void OnUpdate() override;

private:
    struct OpenedWindow {
        engine::Ref<UI::Window> window;
        engine::Subscription closed;
        ControlStateRequest controls;
    };

    void TearDown();
    void CloseWindows(bool all);
    void Forget(const engine::Ref<UI::Window>& window);
    void ReturnToMainScreen();
    void UpdateControlls();

    std::vector<OpenedWindow> _windows;  ///< in the order in which they were opened
    engine::Ref<UI::ScreenUI> _currentScreen;
    engine::Subscription _screenClosed;
    ControlStateRequest _screenControls;
};
