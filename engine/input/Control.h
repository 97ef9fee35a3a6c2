// What a binding reads: a button, a stick, the mouse, or one direction of these.
#pragma once

#include "engine/input/Button.h"
#include "engine/math/Vector.h"

#include <optional>
#include <string>

namespace engine {

class Control {
public:
    /// Such as "<Keyboard>/w", "<Gamepad>/leftStick" or "<Mouse>/scroll/y". None for unsupported devices; a name that a
    /// known device lacks is rejected.
    static std::optional<Control> At(std::string_view path);

    /// 1 for a held button; for other controls, the value along their direction.
    float Amount() const;
    Vector2 Vector() const;
    /// None when the control is not a button.
    engine::Button Button() const { return _button; }

private:
    engine::Button _button = engine::Button::None;
    Vector2 (*_source)() = nullptr;
    Vector2 _direction{0};  ///< zero for the whole vector
    bool _isOneSided = false;
};

/// The display text for a path, without the device: "Left Ctrl".
std::string TextOfPath(std::string_view path);

}  // namespace engine
