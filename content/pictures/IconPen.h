// Draws white line icons on a transparent background. An icon is 100 wide and high, with the origin at its lower left
// corner.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/math/Vector.h"

#include <vector>

namespace IconPen {

using engine::Vector2;
using Line = std::vector<Vector2>;

/// Clockwise from the top, in degrees.
Line Arc(const Vector2& center, float radius, float from = 0, float to = 360);
Line ArrowHead(const Vector2& tip, const Vector2& direction, float length);

/// Slow: cache the sprite.
engine::SpriteRef Draw(const std::vector<Line>& lines);

}  // namespace IconPen
