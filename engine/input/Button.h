// Every button on every device, with its binding path and its display text.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// clang-format off
enum class Button : uint8_t {
    None,

    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Escape, Tab, Enter, Space, Backspace, Delete, Home, End, PageUp, PageDown, UpArrow, DownArrow, LeftArrow,
    RightArrow, LeftShift, RightShift, LeftCtrl, RightCtrl, LeftAlt, RightAlt, Backquote, Minus, Equals,
    LeftBracket, RightBracket, Backslash, Semicolon, Quote, Comma, Period, Slash,

    MouseLeft, MouseRight, MouseMiddle,

    GamepadSouth, GamepadEast, GamepadWest, GamepadNorth, DpadUp, DpadDown, DpadLeft, DpadRight, LeftStickPress,
    RightStickPress, LeftShoulder, RightShoulder, LeftTrigger, RightTrigger, GamepadStart, GamepadSelect,

    JoystickTrigger,

    Tap,  ///< a short touch of the screen

    FocusClick,  ///< the left or right mouse button when it brings the focus: it presses nothing else

    Count
};
// clang-format on

/// Such as "<Keyboard>/leftCtrl".
std::string_view PathOf(Button button);
/// None when no button has this path.
Button ButtonAt(std::string_view path);
/// Such as "Left Ctrl". A key is called by the letter that the keyboard's layout has on it.
std::string TextOf(Button button);

}  // namespace engine
