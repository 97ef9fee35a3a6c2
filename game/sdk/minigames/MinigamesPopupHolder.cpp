/*
 * Keeps the holder that started last in a shared slot, through which the static OnShowPopup finds
 * it. Confirming raises the event first and then hides the popup.
 */
#include "game/sdk/minigames/MinigamesPopupHolder.h"

#include "game/base/inhouse/InstanceSlot.h"

namespace {

constexpr auto& Latest = InstanceSlot<MinigamesPopupHolder>;

}  // namespace

void MinigamesPopupHolder::OnShowPopup() {
    if (Latest()) Latest()->SwitchPopup(true);
}

void MinigamesPopupHolder::ConfirmPopup() {
    OnConfirmMinigames.Raise();
    SwitchPopup(false);
}

void MinigamesPopupHolder::OnEnable() {
    _button->clicked.Subscribe(*this, [this] { ConfirmPopup(); });
}

void MinigamesPopupHolder::OnStart() {
    SwitchPopup(false);
    Latest() = this;
}
