// One frame of player input, in the same form for every input source. The texts are for logs.
#pragma once

#include "engine/math/Vector.h"

#include <string>

/// A key, or a button on the screen.
struct InputButton {
    bool pressUp = false;    ///< let go in this frame
    bool pressDown = false;  ///< pressed in this frame
    bool pressed = false;    ///< held

    bool operator==(const InputButton&) const = default;

    /// The OR and the AND of two buttons.
    static InputButton Max(const InputButton& a, const InputButton& b) {
        return {a.pressUp || b.pressUp, a.pressDown || b.pressDown, a.pressed || b.pressed};
    }
    static InputButton Min(const InputButton& a, const InputButton& b) {
        return {a.pressUp && b.pressUp, a.pressDown && b.pressDown, a.pressed && b.pressed};
    }
    std::string ToString() const;
};

struct InputMotion {
    engine::Vector2 move{0};  ///< x to the right, y forwards; may be longer than 1 on touch screens
    InputButton sprint;       ///< with a keyboard only
    InputButton jump;
    InputButton crouch;

    friend bool operator==(const InputMotion& a, const InputMotion& b) {
        return engine::Same(a.move, b.move) && a.sprint == b.sprint && a.jump == b.jump && a.crouch == b.crouch;
    }
    std::string ToString() const;
};

struct InputRotation {
    engine::Vector2 rotate{0};            ///< look delta: down (x) and right (y)
    bool lobbyCameraRotation = false;     ///< turns the view in the lobby too
    bool isActiveRotationMobile = false;  ///< a finger is on the pad for looking

    friend bool operator==(const InputRotation& a, const InputRotation& b) {
        return engine::Same(a.rotate, b.rotate) && a.lobbyCameraRotation == b.lobbyCameraRotation &&
               a.isActiveRotationMobile == b.isActiveRotationMobile;
    }
    std::string ToString() const;
};

struct InputWeapons {
    InputButton attack;
    InputButton altAction;
    bool recharge = false;  ///< pressed in this frame; held on touch screens
    // With a keyboard only, and all but the wheel pressed in this frame:
    float scroll = 0;  ///< 1 or -1 for each notch
    bool inspect = false;
    bool weapon1 = false;
    bool weapon2 = false;
    bool weapon3 = false;
    bool weapon4 = false;

    bool operator==(const InputWeapons&) const = default;
    std::string ToString() const;
};

/// The keys for menus, which work at all times. True in the frame of the press.
struct InputMainControol {
    bool escape = false;
    InputButton tab;
    bool hotPopUp = false;
    bool chat = false;
    bool changeWeapon = false;
    bool respawn = false;

    bool operator==(const InputMainControol&) const = default;
    std::string ToString() const;
};

struct InputEnvironment {
    bool interaction = false;  ///< pressed in this frame

    bool operator==(const InputEnvironment&) const = default;
    std::string ToString() const;
};
