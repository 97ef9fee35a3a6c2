// Sets a number between two bounds by a handle on a track.
#pragma once

#include "engine/ui/controls/Selectable.h"

namespace engine {

class Slider final : public Selectable, public PossibleDragHandler, public DragHandler {
public:
    // Set by the scene
    Ref<Rectangle> handle;  ///< moves along its parent
    Ref<Rectangle> fill;    ///< reaches from its parent's left edge to the value
    bool isWhole = false;

    /// Only when the value really changes.
    Event<float> changed;

    float Value() const { return _value; }
    void SetValue(float value) { Set(value, true); }
    void SetValueWithoutNotify(float value) { Set(value, false); }
    float Min() const { return _min; }
    float Max() const { return _max; }
    void SetBounds(float min, float max);

    void OnPointerDown(PointerEvent& event) override;
    void OnPossibleDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

protected:
    void StateChanged() override { Show(); }

private:
    void Set(float value, bool notify);
    void Show();
    void Follow(const PointerEvent& event);

    float _min = 0;
    float _max = 1;
    float _value = 0;
};

}  // namespace engine
