/*
 * The base class opens or closes the window first, so listeners of OnOpen and OnClose find it in
 * its new state.
 */
#include "game/ui/StandardWindows.h"

namespace UI {

void StandardWindow::Open() {
    Window::Open();
    OnOpen.Raise();
}

void StandardWindow::Close() {
    Window::Close();
    OnClose.Raise();
}

void PopUpConfirmation::OnCreate() {
    _buttonYes->clicked.Subscribe(*this, [this] { Response(true); });
    _buttonNo->clicked.Subscribe(*this, [this] { Response(false); });
}

void PopUpConfirmation::Response(bool isYes) {
    // The answer goes out before the window reports that it has closed.
    OnResponse.Raise(isYes);
    (isYes ? OnYes : OnNo).Raise();
    Close();
}

void PopUpInfo::OnCreate() {
    _buttonOk->clicked.Subscribe(*this, [this] { Close(); });
}

}  // namespace UI
