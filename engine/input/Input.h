// Keyboard, mouse, gamepad, joystick and touch state. It is sampled at the start of each frame and constant until the
// next. A missing device reads as idle.
#pragma once

#include "engine/core/Event.h"
#include "engine/input/Button.h"
#include "engine/math/Vector.h"

#include <span>
#include <string>

namespace engine {

enum class ButtonChange { Down, Repeat, Up };

enum class Stick { GamepadLeft, GamepadRight, Joystick, JoystickHat };

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

/// A finger on the screen. Even the shortest touch appears in two frames, as begun and as ended.
struct Touch {
    int id;
    TouchPhase phase;
    Vector2 position;
    Vector2 delta;
};

class Input {
public:
    static bool IsHeld(Button button);
    /// In this frame. Both are true for a press and release within one frame.
    static bool WentDown(Button button);
    static bool WentUp(Button button);

    /// In pixels, from the bottom left corner of the screen.
    static Vector2 MousePosition();
    /// Where the mouse was when one of its buttons last went down. It may have moved on in the same frame.
    static Vector2 MousePressPosition();
    static Vector2 MouseDelta();
    /// In notches of the wheel.
    static Vector2 Scroll();
    /// Each component in -1..1.
    static Vector2 Tilt(Stick stick);
    static std::span<const Touch> Touches();

    // Raised while the devices are sampled, in the order in which things happened.
    static Event<Button, ButtonChange>& ButtonChanged();
    static Event<const std::string&>& TextTyped();
    /// Raised once all devices are sampled.
    static Event<>& Sampled();

    /// A locked cursor is hidden, and the mouse only reports deltas. The window applies this setting.
    static bool IsCursorLocked();
    static void LockCursor(bool locked);
};

}  // namespace engine
