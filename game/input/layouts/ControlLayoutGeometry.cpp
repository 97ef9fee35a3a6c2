/*
 * Keeps controls inside their area and turns a centre into an anchor plus an offset, the form that
 * Center in the header turns back into a position.
 */
#include "game/input/layouts/ControlLayoutGeometry.h"

#include <glm/common.hpp>

using engine::Vector2;

Vector2 ControlLayoutGeometry::ClampCenter(const Vector2& center, const Vector2& size, const engine::Area& area) {
    // The centre must stay half a size away from each edge. The max keeps high from falling below
    // low, which glm::clamp needs: for an area from 0 to 100 and a size of 150, low is 75 and high
    // rises from 25 to 75, so the control starts at 0 and sticks out at the far end.
    const Vector2 low = area.min + size * 0.5f, high = glm::max(area.max - size * 0.5f, low);
    return glm::clamp(center, low, high);
}

void ControlLayoutGeometry::WriteCenter(ControlLayoutItem& item, const Vector2& center, const Vector2& panel) {
    // The anchors are written first because AnchorPoint reads them from the item. On a panel 1200
    // wide, a centre at 1100 gets anchor 1 and x = -100; on one 1600 wide it then lies at 1500, as
    // far from the right edge as before.
    item.anchorX = AnchorByThirds(center.x, panel.x);
    item.anchorY = AnchorByThirds(center.y, panel.y);
    const Vector2 offset = center - AnchorPoint(item, panel);
    item.x = offset.x;
    item.y = offset.y;
}

float ControlLayoutGeometry::AnchorByThirds(float value, float extent) {
    // Values exactly on a third count as the middle: with an extent of 1200, both 400 and 800 give
    // 0.5.
    if (value < extent / 3) return 0;
    return value > 2 * extent / 3 ? 1 : 0.5f;
}
