// A horizontal list that the mouse wheel also scrolls.
#pragma once

#include "engine/ui/controls/ScrollView.h"

class HorizontalScrollRect : public engine::ScrollView {
public:
    void OnScroll(engine::PointerEvent& event) override {
        if (!horizontal) return;
        const engine::Vector2& wheel = event.scrollDelta;
        const engine::Vector2 place = NormalizedPosition();
        SetNormalizedPosition({place.x - 0.1f * (wheel.y != 0 ? wheel.y : wheel.x), place.y});
    }
};
