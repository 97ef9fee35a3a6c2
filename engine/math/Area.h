// An axis-aligned 2D rectangle.
#pragma once

#include "engine/math/Vector.h"

namespace engine {

struct Area {
    Vector2 min{0};
    Vector2 max{0};

    static constexpr Area FromSize(Vector2 min, Vector2 size) { return {min, min + size}; }

    float Width() const { return max.x - min.x; }
    float Height() const { return max.y - min.y; }
    Vector2 Size() const { return max - min; }
    Vector2 Center() const { return (min + max) * 0.5f; }

    /// Includes the min edges, excludes the max edges.
    bool Contains(Vector2 p) const { return p.x >= min.x && p.y >= min.y && p.x < max.x && p.y < max.y; }
    bool IsEmpty() const { return max.x <= min.x || max.y <= min.y; }
    /// The intersection; empty when they don't overlap.
    Area Cut(const Area& other) const { return {glm::max(min, other.min), glm::min(max, other.max)}; }
    Area Grown(float by) const { return {min - by, max + by}; }

    friend bool operator==(const Area&, const Area&) = default;
};

}  // namespace engine
