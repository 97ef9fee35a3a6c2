/*
 * A screen opens through the UiController, which calls Show on it after hiding the one before.
 */
#include "game/ui/ScreenUI.h"

#include "game/ui/UiController.h"

namespace UI {

void ScreenUI::Open() { UiController::Instance()->SwitchBaseTo(*this); }

void ScreenUI::Switch(bool shown) {
    Object().SetActive(shown);
    OnSwitch.Raise(shown);
}

void ScreenSpaceUI::OnStart() {
    auto& screenSwitched = _screen ? _screen->OnSwitch : UiController::OnSwitchActiveMainScreen();
    screenSwitched.Subscribe(*this, [this](bool shown) { Object().SetActive(shown); });
    // The screen may have been switched before this subscription.
    if (_screen) Object().SetActive(_screen->Object().IsActive());
}

}  // namespace UI
