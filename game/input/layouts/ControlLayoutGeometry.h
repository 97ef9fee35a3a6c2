// Where controls go on a touch screen. Lengths are layout units, and y points up.
#pragma once

#include "engine/math/Area.h"
#include "game/profile/records/MobileControlsData.h"

class ControlLayoutGeometry {
public:
    /// The side of a control at scale 1.
    static float BaseSize(ControlId control) { return control == ControlId::Attack ? 210 : 150; }

    static engine::Vector2 AnchorPoint(const ControlLayoutItem& item, const engine::Vector2& panel) {
        return panel * engine::Vector2(item.anchorX, item.anchorY);
    }
    /// The centre of a control of that size, clamped to the area.
    static engine::Vector2 Center(const ControlLayoutItem& item, const engine::Vector2& panel,
                                  const engine::Vector2& size, const engine::Area& area) {
        return ClampCenter(AnchorPoint(item, panel) + engine::Vector2(item.x, item.y), size, area);
    }
    /// A control larger than the area aligns with its left or bottom edge.
    static engine::Vector2 ClampCenter(const engine::Vector2& center, const engine::Vector2& size,
                                       const engine::Area& area);

    /// Anchors the control to the nearest edge or middle line, so that it stays there on screens of other shapes.
    static void WriteCenter(ControlLayoutItem& item, const engine::Vector2& center, const engine::Vector2& panel);
    static float AnchorByThirds(float value, float extent);
};
