// What the player does with keyboard, mouse, gamepad and fingers. It is sampled at the head of each frame and stands
// still until the next. A device that is missing reads as left alone.
#pragma once

#include "engine/core/Event.h"
#include "engine/input/Button.h"
#include "engine/math/Vector.h"

#include <span>
#include <string>

namespace engine {

enum class ButtonChange { Down, Repeat, Up };

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

/// A finger on the screen. Even the shortest touch shows itself in two frames, as begun and as ended.
struct Touch {
    int id;
    TouchPhase phase;
    Vector2 position;
    Vector2 delta;
};

class Input {
public:
    static bool IsHeld(Button button);
    /// In this frame. Both are true for a press that fits into it.
    static bool WentDown(Button button);
    static bool WentUp(Button button);

    /// In pixels, from the bottom left corner of the screen.
    static Vector2 MousePosition();
    static Vector2 MouseDelta();
    /// In notches of the wheel.
    static Vector2 Scroll();
    /// Each component in -1..1.
    static Vector2 LeftStick();
    static Vector2 RightStick();
    static std::span<const Touch> Touches();

    // Raised while the devices are sampled, in the order in which things happened.
    static Event<Button, ButtonChange>& ButtonChanged();
    static Event<const std::string&>& TextTyped();
    /// When all of it is in.
    static Event<>& Sampled();

    /// A locked cursor is hidden, and the mouse only gives its movement. The window follows this wish.
    static bool IsCursorLocked();
    static void LockCursor(bool locked);
};

}  // namespace engine
