// Pointer events for widgets. A component derives from the handler interfaces that it needs. Targets are found by
// interface, so that no component has to know another's class.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Listeners.h"
#include "engine/ui/Canvas.h"

namespace engine {

enum class PointerButton { Left, Right, Middle };

struct PointerEvent {
    /// Fingers count from 0 up, the mouse has -1 for its left, -2 for its right and -3 for its middle button.
    int pointerId = -1;
    PointerButton button = PointerButton::Left;
    Vector2 position{0};  ///< in pixels from the screen's bottom left corner
    Vector2 pressPosition{0};
    Vector2 delta{0};
    Vector2 scrollDelta{0};  ///< in notches of the wheel
    bool isDragging = false;
    bool usesDragThreshold = true;  ///< may be cleared before the drag starts
    int clickCount = 0;
    double clickTime = 0;             ///< of the last press, in real time
    bool isEligibleForClick = false;  ///< may be cleared before the press is told

    PointerHit hit;                   ///< what is under the pointer now
    PointerHit pressHit;              ///< what was under it when it was pressed
    Ref<SceneObject> pressTarget;     ///< the object that handled the press
    Ref<SceneObject> rawPressTarget;  ///< the object that was hit, whether it handles anything or not
    Ref<SceneObject> clickTarget;
    Ref<SceneObject> dragTarget;

    /// The camera of the canvas in which the press began; null for an overlay.
    Ref<Camera> PressCamera() const { return pressHit.canvas ? pressHit.canvas->ViewCamera() : nullptr; }
};

struct PointerEnterHandler {
    virtual void OnPointerEnter(PointerEvent& event) = 0;
    static constexpr auto Method = &PointerEnterHandler::OnPointerEnter;
};
struct PointerExitHandler {
    virtual void OnPointerExit(PointerEvent& event) = 0;
    static constexpr auto Method = &PointerExitHandler::OnPointerExit;
};
struct PointerDownHandler {
    virtual void OnPointerDown(PointerEvent& event) = 0;
    static constexpr auto Method = &PointerDownHandler::OnPointerDown;
};
/// Sent to the object that handled the press, wherever the pointer is by then, and before a drag ends.
struct PointerUpHandler {
    virtual void OnPointerUp(PointerEvent& event) = 0;
    static constexpr auto Method = &PointerUpHandler::OnPointerUp;
};
/// A press and release on the same widget, without a drag in between.
struct PointerClickHandler {
    virtual void OnPointerClick(PointerEvent& event) = 0;
    static constexpr auto Method = &PointerClickHandler::OnPointerClick;
};
/// Sent on press to the object that would receive a drag, and then to those above it.
struct PossibleDragHandler {
    virtual void OnPossibleDrag(PointerEvent& event) = 0;
    static constexpr auto Method = &PossibleDragHandler::OnPossibleDrag;
};
struct BeginDragHandler {
    virtual void OnBeginDrag(PointerEvent& event) = 0;
    static constexpr auto Method = &BeginDragHandler::OnBeginDrag;
};
/// A drag belongs to the nearest object with this handler above the press.
struct DragHandler {
    virtual void OnDrag(PointerEvent& event) = 0;
    static constexpr auto Method = &DragHandler::OnDrag;
};
struct EndDragHandler {
    virtual void OnEndDrag(PointerEvent& event) = 0;
    static constexpr auto Method = &EndDragHandler::OnEndDrag;
};
struct ScrollHandler {
    virtual void OnScroll(PointerEvent& event) = 0;
    static constexpr auto Method = &ScrollHandler::OnScroll;
};

/// Delivers the event to exactly this object, synchronously. Returns whether it was handled.
template <class Handler>
bool Deliver(SceneObject& object, PointerEvent& event) {
    return TellListeners<Handler>(object, [&](Handler& handler) { (handler.*Handler::Method)(event); });
}

/// The nearest object, from this one upwards, that handles such events.
template <class Handler>
Ref<SceneObject> FindHandler(const Ref<SceneObject>& from) {
    for (SceneObject* object = from.Get(); object; object = object->Parent()) {
        if (TellListeners<Handler>(*object, [](Handler&) {})) return object;
    }
    return nullptr;
}

/// Delivers the event to that nearest handler, and returns it.
template <class Handler>
Ref<SceneObject> DeliverUpwards(const Ref<SceneObject>& from, PointerEvent& event) {
    Ref<SceneObject> object = FindHandler<Handler>(from);
    if (object) Deliver<Handler>(*object, event);
    return object;
}

}  // namespace engine
