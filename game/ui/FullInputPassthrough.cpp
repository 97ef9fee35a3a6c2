/*
 * Receives the pointer events that hit the cover and delivers them to the widget below. For each
 * pointer it remembers who got the press and the drag, so that the matching release or end of drag
 * reaches the same widget even if the pointer has moved away.
 */
#include "game/ui/FullInputPassthrough.h"

using namespace engine;

template <class Handler>
static void Pass(const Ref<SceneObject>& target, PointerEvent& event) {
    if (target) Deliver<Handler>(*target, event);
}

Ref<SceneObject> FullInputPassthrough::Below(const Vector2& position) const {
    std::vector<PointerHit> hits;
    Canvas::RaycastAll(position, hits);
    const auto self = std::ranges::find(hits, Ref<SceneObject>(Object()), &PointerHit::object);
    // Hits of cover, button, panel give the button. The cover alone gives null, and a list without
    // the cover gives its first hit.
    if (self != hits.end() && self + 1 != hits.end()) return (self + 1)->object;
    return hits.empty() || hits.begin() == self ? nullptr : hits.front().object;
}

void FullInputPassthrough::OnPointerDown(PointerEvent& event) {
    Targets& targets = _targets[event.pointerId];
    // The click target is stored separately because OnPointerUp clears the press target.
    targets.down = targets.click = Below(event.position);
    Pass<PointerDownHandler>(targets.down, event);
}

void FullInputPassthrough::OnPointerUp(PointerEvent& event) {
    Pass<PointerUpHandler>(std::exchange(_targets[event.pointerId].down, nullptr), event);
}

void FullInputPassthrough::OnPointerClick(PointerEvent& event) {
    const Target target = std::exchange(_targets[event.pointerId].click, nullptr);
    // Clicks only if the widget under the pointer is still the one that was pressed.
    if (target == Below(event.position)) Pass<PointerClickHandler>(target, event);
}

void FullInputPassthrough::OnBeginDrag(PointerEvent& event) {
    Targets& targets = _targets[event.pointerId];
    // Prefers the pressed widget, as the pointer may already have left it when the drag begins.
    targets.drag = targets.down ? targets.down : Below(event.position);
    Pass<BeginDragHandler>(targets.drag, event);
}

void FullInputPassthrough::OnDrag(PointerEvent& event) { Pass<DragHandler>(_targets[event.pointerId].drag, event); }

void FullInputPassthrough::OnEndDrag(PointerEvent& event) {
    Pass<EndDragHandler>(std::exchange(_targets[event.pointerId].drag, nullptr), event);
}
