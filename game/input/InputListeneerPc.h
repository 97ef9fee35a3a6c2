// Input from keyboard, mouse, gamepad and joystick, read in every frame before its updates.
#pragma once

#include "game/input/InputListeneer.h"

struct PlayerInput;

class InputListeneerPc : public InputListeneer {
public:
    static constexpr float LookCoefficient = 0.12f;

    /// Also provides the key bindings while another source is in use.
    static ::PlayerInput& PlayerInput();
    /// Letters then belong to a text field.
    static bool IsTyping();

    void SwitchActiveInput(PlayerInputType type, bool enabled) override;
    void Init() override;

private:
    void Read();
    ::InputRotation ReadRotation();
    float ReadScroll();

    bool _owesJumpRelease = false;
    bool _owesAttackRelease = false;
    bool _owesAltRelease = false;
    bool _isTypedCHeld = false;  ///< the only letter among the keys that count while they are held
    float _notches = 0;          ///< of the wheel, not yet published
    bool _wasCursorLocked = false;
    bool _dropsNextLook = false;  ///< capturing the mouse makes it jump
    double _lastChatKey = -1;     ///< in real time
};
