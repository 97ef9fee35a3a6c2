// Simulates a touch, through the same devices as a real one.
#pragma once

#include "engine/input/DeviceFeed.h"
#include "engine/ui/Rectangle.h"
#include "tests/support/Frames.h"

namespace engine::test {

// Feeds touch events to the device queue and runs one frame after each, so the game meets every
// phase in a frame of its own; a tap takes two frames. The finger keeps its last position, from
// which MoveBy counts and at which Lift ends the touch.
class Finger {
public:
    explicit Finger(Frames& frames, int id = 0) : _frames(frames), _id(id) {}

    void Press(const Vector2& position) { Push(TouchPhase::Began, position); }
    void Press(const SceneObject& widget) { Press(CenterOf(widget)); }
    void Move(const Vector2& position) { Push(TouchPhase::Moved, position); }
    void MoveBy(const Vector2& way) { Move(_position + way); }
    void Lift() { Push(TouchPhase::Ended, _position); }

    void Tap(const Vector2& position) {
        Press(position);
        Lift();
    }
    void Tap(const SceneObject& widget) { Tap(CenterOf(widget)); }

    static Vector2 CenterOf(const SceneObject& widget) { return widget.Get<Rectangle>()->WorldCenter(); }

private:
    void Push(TouchPhase phase, const Vector2& position) {
        // Lift passes _position itself by reference, so this may assign the member to itself,
        // which changes nothing.
        _position = position;
        DeviceFeed::Push(TouchEvent{_id, phase, position});
        _frames.Run(1);
    }

    Frames& _frames;
    int _id;
    Vector2 _position{0};
};

}  // namespace engine::test
