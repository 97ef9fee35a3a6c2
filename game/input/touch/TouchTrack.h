// A touch area that tracks one finger from drag start to release and reports its offset each frame. Other fingers are
// ignored meanwhile.
#pragma once

#include "engine/core/Event.h"
#include "engine/ui/events/PointerEvent.h"

#include <optional>

class TouchTrack : public engine::Component,
                   public engine::BeginDragHandler,
                   public engine::DragHandler,
                   public engine::EndDragHandler {
public:
    // On the screen, in pixels; equal while no finger is followed.
    const engine::Vector2& StartPoint() const { return _startPoint; }
    const engine::Vector2& CurrentPoint() const { return _currentPoint; }
    bool IsFollowing() const { return _pointerId.has_value(); }

    /// What was reported last.
    const engine::Vector2& Offset() const { return _offset; }
    /// Every frame, and with zero at a forced release.
    engine::Event<engine::Vector2> OnChange;
    engine::Event<> OnStart;
    engine::Event<> OnEnd;

    /// Forces a release, even while touched.
    void Reset();

    void OnEnable() override { _hasAppeared = true; }
    void OnUpdate() override;
    void OnDisable() override;
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;

protected:
    virtual engine::Vector2 Measure(const engine::Vector2& movedInFrame) const = 0;
    /// Called on touch start, on touch end, and every frame in between.
    virtual void Show() = 0;

private:
    void LetGo();
    void Report(const engine::Vector2& offset);

    bool _hasAppeared = false;  ///< since the last update
    std::optional<int> _pointerId;
    engine::Vector2 _startPoint{0};
    engine::Vector2 _currentPoint{0};
    engine::Vector2 _lastpoint{0};
    engine::Vector2 _offset{0};
};
