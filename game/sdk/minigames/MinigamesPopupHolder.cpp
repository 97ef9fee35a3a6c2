#include "game/sdk/minigames/MinigamesPopupHolder.h"

namespace {

engine::Ref<MinigamesPopupHolder>& Latest() {
    static auto& latest = *new engine::Ref<MinigamesPopupHolder>;
    return latest;
}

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
