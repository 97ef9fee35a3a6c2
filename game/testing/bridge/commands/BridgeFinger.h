// A simulated finger that drags one of the touch controls.
#pragma once

#include "game/input/touch/TouchTrack.h"

class BridgeFinger {
public:
    /// In the middle of the control. Refused while another finger drags it.
    explicit BridgeFinger(engine::Ref<TouchTrack> control);
    BridgeFinger(const BridgeFinger&) = delete;
    /// Lifts it.
    ~BridgeFinger();

    const engine::Vector2& Start() const { return _event.pressPosition; }
    const engine::Vector2& Current() const { return _event.position; }
    void MoveTo(const engine::Vector2& position);

private:
    engine::Ref<engine::SceneObject> _control;
    engine::PointerEvent _event;
};
