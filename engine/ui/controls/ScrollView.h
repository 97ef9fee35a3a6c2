// Shows part of a larger content, which scrolls by drag, fling or mouse wheel.
#pragma once

#include "engine/ui/events/PointerEvent.h"

namespace engine {

class ScrollView : public Component,
                   public PossibleDragHandler,
                   public BeginDragHandler,
                   public DragHandler,
                   public EndDragHandler,
                   public ScrollHandler {
public:
    // Set by the scene
    Ref<Rectangle> content;   ///< a child of the viewport
    Ref<Rectangle> viewport;  ///< the view's own rectangle when none is set
    bool horizontal = false;
    bool vertical = true;
    Ref<Rectangle> horizontalBar;  ///< scroll bar handle; moves along its parent
    Ref<Rectangle> verticalBar;
    float wheelStep = 90;  ///< in units for each notch
    /// The fraction of its speed that the content keeps after one second.
    float inertia = 0.1f;

    Event<Vector2> changed;

    /// (0, 1) is the start: left and top.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(const Vector2& position);
    void StopMotion();
    Rectangle& View() const;

    void OnLateUpdate() override;
    void OnDisable() override;
    void OnPossibleDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;

private:
    Area ContentArea() const;
    Vector2 Excess(const Vector2& move) const;
    void MoveTo(const Vector2& position);
    void ShowBars(const Area& view, const Area& area);

    Vector2 _velocity{0};
    Vector2 _wheelWay{0};  ///< wheel scrolling not yet applied
    Vector2 _dragStart{0};
    Vector2 _contentStart{0};
    Vector2 _lastPosition{0};
    Vector2 _shown{-1};
    bool _isDragged = false;
};

}  // namespace engine
