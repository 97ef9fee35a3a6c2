/*
 * Turns an input action into the text of its key and puts it on a label. A prompt with a prepared
 * button fills itself in on creation, others wait for SetInput. The text is read at that moment,
 * so a changed binding shows only after another call.
 */
#include "game/ui/widgets/ButtonPromptUI.h"

#include "engine/device/DeviceProfile.h"
#include "game/input/InputListeneerPc.h"
#include "game/input/PlayerInput.h"

void ButtonPromptUI::OnCreate() {
    if (engine::DeviceProfile::Current().IsPhone()) {
        Object().SetActive(false);
    } else if (_button) {
        SetInput(*_button);
    }
}

std::string ButtonPromptUI::GetBinding(const engine::InputAction* action) {
    return action && !action->Bindings().empty() ? action->BindingText() : "";
}

std::string ButtonPromptUI::GetBinding(PreparedButton button) {
    const PlayerInput& input = InputListeneerPc::PlayerInput();
    switch (button) {
        case PreparedButton::Esc: return GetBinding(&input.escape);
        case PreparedButton::Tab: return GetBinding(&input.tab);
        // A fixed text, not read from the player's bindings.
        case PreparedButton::PlayerSprint: return "Shift";
        case PreparedButton::WeaponInspect: return GetBinding(&input.inspect);
        case PreparedButton::WeaponChangeWeapon: return GetBinding(&input.changeWeapon);
        case PreparedButton::PlayerCrouch: return GetBinding(&input.crouch);
        case PreparedButton::WeaponReload: return GetBinding(&input.recharge);
        case PreparedButton::Respawn: return GetBinding(&input.respawn);
        case PreparedButton::PlayerJump: return GetBinding(&input.jump);
        case PreparedButton::Chat: return GetBinding(&input.chat);
    }
    // Reached only by a value outside the enum, such as a wrong number cast to it.
    return "";
}

void ButtonInteractionView::SetInput(const engine::InputAction* action) {
    // Null hides the label and leaves the picture as it is.
    _textButtonInteractions->Object().SetActive(action);
    if (!action) return;
    _textButtonInteractions->SetText(ButtonPromptUI::GetBinding(action));
    _buttonImage->SetActive(false);
}
