// Offers the mini-games, once: after the player has agreed, their buttons stay.
#pragma once

#include "engine/ui/controls/PushButton.h"

class MinigamesPopupHolder : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _popupPanel;
    engine::Ref<engine::PushButton> _button;

    engine::Event<> OnConfirmMinigames;

    /// Shows the popup of the holder that started last; does nothing without one.
    static void OnShowPopup();

    void SwitchPopup(bool isEnable) { _popupPanel->SetActive(isEnable); }
    void ConfirmPopup();

    void OnEnable() override;
    void OnDisable() override { _button->clicked.Clear(); }
    void OnStart() override;
};
