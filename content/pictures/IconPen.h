// Draws white line icons on a transparent background. An icon is 100 wide and high, with the origin at its lower left
// corner.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/math/Vector.h"

#include <map>
#include <vector>

namespace IconPen {

using engine::Vector2;
using Line = std::vector<Vector2>;

/// Clockwise from the top, in degrees.
Line Arc(const Vector2& center, float radius, float from = 0, float to = 360);
Line ArrowHead(const Vector2& tip, const Vector2& direction, float length);

/// Slow: cache the sprite.
engine::SpriteRef Draw(const std::vector<Line>& lines);

/// Draws each icon of an enumeration once, on first use.
template <class Icon>
const engine::SpriteRef& Cached(Icon icon, std::vector<Line> (*linesOf)(Icon)) {
    static auto& drawn = *new std::map<Icon, engine::SpriteRef>;
    engine::SpriteRef& sprite = drawn[icon];
    if (!sprite) sprite = Draw(linesOf(icon));
    return sprite;
}

}  // namespace IconPen
