// Tells the player which key does something.
#pragma once

#include "engine/input/InputAction.h"
#include "engine/ui/Label.h"

/// What a scene can have a prompt for.
enum class PreparedButton {
    Esc = 0,
    Tab = 1,
    PlayerSprint = 2,
    WeaponInspect = 3,
    WeaponChangeWeapon = 4,
    PlayerCrouch = 5,
    WeaponReload = 6,
    Respawn = 7,
    PlayerJump = 8,
    Chat = 9,
};

/// A key's name beside a button. Touch screens show none.
class ButtonPromptUI : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _text;
    std::optional<PreparedButton> _button;  ///< none: somebody calls SetInput

    void SetInput(PreparedButton button) { _text->SetText(GetBinding(button)); }
    void SetInput(const engine::InputAction* action) { _text->SetText(GetBinding(action)); }

    static std::string GetBinding(PreparedButton button);
    /// Empty for none, and for an action without a key.
    static std::string GetBinding(const engine::InputAction* action);

    void OnCreate() override;
};

/// A key's name, or a picture of a button where there are no keys.
class ButtonInteractionView : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _textButtonInteractions;
    engine::Ref<engine::SceneObject> _buttonImage;

    /// Null where there are no keys.
    void SetInput(const engine::InputAction* action);
};
