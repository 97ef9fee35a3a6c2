/*
 * Screens and windows report here when they open, and their close events bring control back: a
 * closed window is forgotten, a closed screen is replaced by the main one. Each entry in the list
 * holds a window's subscription and control request, so erasing it drops both. OnUpdate passes the
 * escape key to the topmost window that handles it, then to the screen, then to the menu.
 */
#include "game/ui/UiController.h"

#include "game/app/AppLayer.h"
#include "game/app/ClientApp.h"
#include "game/base/inhouse/InstanceSlot.h"
#include "game/input/InputListeneer.h"
#include "game/ui/ICloseButtonHandler.h"
#include "game/ui/MainScreen.h"

#include <ranges>

using namespace engine;
using namespace UI;

static constexpr auto& Registered = InstanceSlot<UiController>;

/// The connection problem window covers all others, and no key closes it.
static bool IsCoveredByProblem() {
    const auto app = Project::App::ClientApp::App();
    return app && app->status->Window();
}

Ref<UiController> UiController::Instance() { return Registered(); }

Event<bool>& UiController::OnSwitchActiveMainScreen() {
    // Created on first use and never deleted, so it outlasts each scene's controller and keeps its
    // subscribers.
    static auto& event = *new Event<bool>;
    return event;
}

UiController::UiController() = default;
UiController::~UiController() = default;

void UiController::OnCreate() {
    // The old controller must still be registered here: closing its screen opens its main screen,
    // which looks the controller up through Instance().
    if (Registered()) Registered()->TearDown();
    Registered() = this;
    if (_mainScreen) SwitchBaseTo(*_mainScreen);
}

void UiController::TearDown() {
    CloseWindows(true);
    if (_currentScreen) _currentScreen->Close();
    OnSwitchActiveMainScreen().Raise(false);
    Object().Destroy();
}

bool UiController::IsGameCovered() const {
    return std::ranges::any_of(_windows, [](auto& one) { return one.window && !CanRotate(one.window->State()); });
}

bool UiController::IsOnMainScreen() const { return _currentScreen && _currentScreen == _mainScreen; }

void UiController::SwitchBaseTo(ScreenUI& screen) {
    // Opening the current screen again changes nothing, and its windows stay open.
    if (_currentScreen == &screen) return;
    if (_currentScreen) {
        _currentScreen->Hide();
        // _currentScreen is still the old screen here, so this reports only the main screen being
        // left.
        if (IsOnMainScreen()) OnSwitchActiveMainScreen().Raise(false);
    }
    CloseWindows(false);
    _screenClosed = screen.OnCloseScreen.Subscribe([this](ScreenUI&) { ReturnToMainScreen(); });
    _screenControls.Hold(screen.State());
    _currentScreen = screen;
    screen.Show();
    if (IsOnMainScreen()) OnSwitchActiveMainScreen().Raise(true);
}

void UiController::ReturnToMainScreen() {
    if (_mainScreen) _mainScreen->Open();
}

void UiController::OpenWindow(Window& window) {
    const Ref<Window> opened = window;
    // A window that is opened twice is listed once and keeps its place in the order.
    if (std::ranges::find(_windows, opened, &OpenedWindow::window) != _windows.end()) return;
    _windows.push_back({.window = opened,
                        .closed = window.OnCloseWindow.Subscribe([this, opened](Window&) { Forget(opened); }),
                        .controls = ControlStateRequest(window.State())});
    UpdateControlls();
}

void UiController::Forget(const Ref<Window>& window) {
    if (!std::erase_if(_windows, [&](const OpenedWindow& one) { return one.window == window; })) return;
    UpdateControlls();
}

void UiController::CloseWindows(bool all) {
    // Works on a copy, because Close raises the event that makes Forget erase from _windows.
    std::vector<Ref<Window>> windows;
    for (const OpenedWindow& one : _windows) windows.push_back(one.window);
    for (const Ref<Window>& window : windows) {
        if (!window || !(all || window->CloseOnScreenChange())) continue;
        try {
            window->Close();
        } catch (const std::exception& error) {
            Log::Exception(error, "[UiController]");
        }
        // Normally the close event has done this already and nothing is found. It matters when
        // Close threw before raising the event.
        Forget(window);
    }
}

void UiController::UpdateControlls() {
    const bool isMenuOpen = IsOnMainScreen() && _mainScreen->InFocus();
    OnUpdateFocus.Raise(HasOpenWindows() || isMenuOpen);
}

void UiController::OnUpdate() {
    if (InputListeneer::InputMainControol().escape && !IsCoveredByProblem()) OnPressCloseButton();
}

void UiController::OnPressCloseButton() {
    for (const OpenedWindow& one : _windows | std::views::reverse) {
        const Ref<Window> window = one.window;
        const auto handler = window.As<ICloseButtonHandler>();
        // A window without a handler is passed over: if it lies above one that has a handler, the
        // key closes the lower one.
        if (!handler) continue;
        if (handler->CanCloseHotButton()) window->Close();
        return;
    }
    if (!IsOnMainScreen() && _currentScreen.As<ICloseButtonHandler>()) {
        _currentScreen->Close();
    } else if (_mainScreen) {
        _mainScreen->OnPressCloseButtonHandler();
    }
}
