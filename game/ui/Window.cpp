/*
 * A window keeps its own open flag and tells the UiController when it opens; closing is announced
 * through OnCloseWindow, to which the controller subscribes. Subclasses that override Open or
 * Close call these versions, or the window would not be tracked.
 */
#include "game/ui/Window.h"

#include "engine/device/DeviceProfile.h"
#include "engine/ui/controls/InputField.h"
#include "game/sdk/TessaroInit.h"
#include "game/ui/UiController.h"

using Tessaro::TessaroInit;

namespace UI {

void Window::Open() {
    // Set before registering, because the controller reads the menu's flag when it reports the
    // focus.
    _isActive = true;
    if (AutoEnabled()) {
        Object().SetActive(true);
        FocusField();
    }
    UiController::Instance()->OpenWindow(*this);
    if (HidesBanners() && TessaroInit::Instance()) TessaroInit::Instance()->AdManager().HideAdvancedBanners();
}

/// Whoever has a keyboard can type at once. A phone's would cover half of the window.
void Window::FocusField() const {
    if (engine::DeviceProfile::Current().IsPhone()) return;
    if (const auto field = Object().GetInChildren<engine::InputField>()) field->Activate();
}

void Window::Close() {
    _isActive = false;
    if (AutoDisable()) Object().SetActive(false);
    OnCloseWindow.Raise(*this);
    if (HidesBanners() && TessaroInit::Instance()) TessaroInit::Instance()->AdManager().ShowAdvancedBanners(false);
}

void Window::SwitchByKey() {
    if (_isActive || !UiController::Instance()->IsGameCovered()) SetActive(!_isActive);
}

void Window::OnDestroy() {
    // The flag is cleared as it is read, so a window closed earlier is not announced again.
    if (std::exchange(_isActive, false)) OnCloseWindow.Raise(*this);
}

}  // namespace UI
