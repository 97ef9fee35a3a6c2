// The area for looking around. It tells how far the finger moved since the last frame.
#pragma once

#include "game/input/touch/TouchTrack.h"

class TouchPad : public TouchTrack {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _pointer;  ///< shown under the finger
    float _sensitivity = 150;                   ///< for a way as long as the screen is high

protected:
    engine::Vector2 Measure(const engine::Vector2& movedInFrame) const override;
    void Show() override;
};
