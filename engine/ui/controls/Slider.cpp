/*
 * Maps a value between two bounds to a share of a track, and a pointer on the track back to a
 * value. Every change of the value goes through Set, which limits it, moves the handle and fill,
 * and raises the event if asked.
 */
#include "engine/ui/controls/Slider.h"

#include <algorithm>
#include <cmath>

namespace engine {

void Slider::SetBounds(float min, float max) {
    _min = min;
    _max = max;
    Set(_value, true);
    // Set returns early for an unchanged value, but its share may differ: 5 moves from 0.5 to 0.25
    // when bounds of 0 to 10 become 0 to 20.
    Show();
}

void Slider::Set(float value, bool notify) {
    // std::clamp needs an upper bound not below the lower one; with reversed bounds the result is
    // _min.
    value = std::clamp(isWhole ? std::round(value) : value, _min, std::max(_min, _max));
    if (value == _value) return;
    _value = value;
    Show();
    if (notify) changed.Raise(value);
}

void Slider::Show() {
    float share = _max > _min ? (_value - _min) / (_max - _min) : 0;
    if (handle) handle->SetAnchors({share, handle->AnchorMin().y}, {share, handle->AnchorMax().y});
    if (fill) fill->SetAnchors({0, fill->AnchorMin().y}, {share, fill->AnchorMax().y});
}

void Slider::Follow(const PointerEvent& event) {
    if (event.button != PointerButton::Left || !CanBeUsed()) return;
    // The handle's anchors are shares of its parent, so the pointer is measured there too.
    const SceneObject* track = handle ? handle->Object().Parent() : &Object();
    Rectangle& rectangle = *track->Get<Rectangle>();
    std::optional<Vector2> point = rectangle.ScreenToLocal(event.position, event.PressCamera().Get());
    if (!point || rectangle.Width() <= 0) return;
    float share = (point->x - rectangle.Local().min.x) / rectangle.Width();
    SetValue(_min + std::clamp(share, 0.f, 1.f) * (_max - _min));
}

void Slider::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    Follow(event);
}

void Slider::OnPossibleDrag(PointerEvent& event) { event.usesDragThreshold = false; }
void Slider::OnDrag(PointerEvent& event) { Follow(event); }

}  // namespace engine
