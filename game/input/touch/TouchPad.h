// What turns the view. Reports how far the finger moved since the last frame.
#pragma once

#include "game/input/touch/TouchTrack.h"

/// On a button that is held while looking around.
class LookTrack : public TouchTrack {
public:
    // Set by the scene
    float _sensitivity = 150;  ///< per drag of one screen height

protected:
    engine::Vector2 Measure(const engine::Vector2& movedInFrame) const override;
    void Show() override {}
};

/// The area for looking around.
class TouchPad : public LookTrack, public engine::PossibleDragHandler {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _pointer;  ///< shown under the finger

    /// The smallest movement turns the view.
    void OnPossibleDrag(engine::PointerEvent& event) override { event.usesDragThreshold = false; }

protected:
    void Show() override;
};
