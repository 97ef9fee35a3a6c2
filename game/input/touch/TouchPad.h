// The area for looking around. Reports how far the finger moved since the last frame.
#pragma once

#include "game/input/touch/TouchTrack.h"

class TouchPad : public TouchTrack {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _pointer;  ///< shown under the finger
    float _sensitivity = 150;                   ///< per drag of one screen height

protected:
    engine::Vector2 Measure(const engine::Vector2& movedInFrame) const override;
    void Show() override;
};
