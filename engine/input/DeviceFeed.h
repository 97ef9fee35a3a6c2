// The input queue: the window pushes device events here, and so do tests and tools.
#pragma once

#include "engine/input/Input.h"

#include <variant>

namespace engine {

/// A second down without an up in between is a key repeat.
struct ButtonEvent {
    Button button;
    bool isDown;
};
struct TextEvent {
    std::string text;
};
struct MouseEvent {
    Vector2 position;
    Vector2 delta;
};
struct ScrollEvent {
    Vector2 notches;
};
/// Began, Moved, Ended or Cancelled.
struct TouchEvent {
    int id;
    TouchPhase phase;
    Vector2 position;
};
struct StickEvent {
    Stick stick;
    Vector2 tilt;
};
using DeviceEvent = std::variant<ButtonEvent, TextEvent, MouseEvent, ScrollEvent, TouchEvent, StickEvent>;

class DeviceFeed {
public:
    /// Takes effect with the next frame.
    static void Push(DeviceEvent event);
};

}  // namespace engine
