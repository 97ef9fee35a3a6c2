// An invisible cover that lets the pointer through to the widget right below it, so that it can watch where the player
// points.
#pragma once

#include "engine/ui/events/PointerEvent.h"

#include <map>

class FullInputPassthrough : public engine::Component,
                             public engine::PointerDownHandler,
                             public engine::PointerUpHandler,
                             public engine::PointerClickHandler,
                             public engine::BeginDragHandler,
                             public engine::DragHandler,
                             public engine::EndDragHandler {
public:
    void OnDisable() override { _targets.clear(); }
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;

private:
    using Target = engine::Ref<engine::SceneObject>;
    struct Targets {
        Target down;
        Target click;
        Target drag;
    };

    Target Below(const engine::Vector2& position) const;

    std::map<int, Targets> _targets;  ///< by pointer
};
