/*
 * Closing leaves the menu's object active, so that the panel can slide out instead of vanishing
 * with its window.
 */
#include "game/ui/MainScreen.h"

namespace UI {

void MainMenuWindow::Open() {
    Window::Open();
    _slide->Show();
    _scrollRect->SetNormalizedPosition({0, 1});
}

void MainMenuWindow::Close() {
    Window::Close();
    _slide->Hide();
}

void MainScreen::OnPressCloseButtonHandler() {
    if (_mainMenuWindow) _mainMenuWindow->SetActive(!_mainMenuWindow->IsActive());
}

}  // namespace UI
