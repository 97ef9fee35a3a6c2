// A rectangle's placement in its parent: anchors as fractions of the parent's area, the rest in units.
#pragma once

#include "engine/math/Vector.h"

namespace engine {

/// The nine points of an area used for anchoring and alignment.
enum class Anchor { BottomLeft, Bottom, BottomRight, Left, Center, Right, TopLeft, Top, TopRight };

/// The point as fractions of width and height.
constexpr Vector2 PointOf(Anchor anchor) {
    return {static_cast<float>(static_cast<int>(anchor) % 3) / 2, static_cast<float>(static_cast<int>(anchor) / 3) / 2};
}

struct Margins {
    float left = 0, bottom = 0, right = 0, top = 0;

    constexpr Margins() = default;
    constexpr Margins(float all) : left(all), bottom(all), right(all), top(all) {}
    constexpr Margins(float horizontal, float vertical)
        : left(horizontal), bottom(vertical), right(horizontal), top(vertical) {}
    constexpr Margins(float left, float bottom, float right, float top)
        : left(left), bottom(bottom), right(right), top(top) {}

    friend bool operator==(const Margins&, const Margins&) = default;
};

struct Placement {
    Vector2 anchorMin{0.5f};
    Vector2 anchorMax{0.5f};
    Vector2 pivot{0.5f};   ///< the point that is positioned, and the centre of rotation and scaling
    Vector2 position{0};   ///< of the pivot, from the same point between the anchors
    Vector2 sizeDelta{0};  ///< its size minus that of the area between its anchors

    /// A fixed size, with anchor and pivot at the same point.
    static constexpr Placement At(Anchor anchor, Vector2 position, Vector2 size) {
        return {PointOf(anchor), PointOf(anchor), PointOf(anchor), position, size};
    }
    /// For a child whose place a layout decides.
    static constexpr Placement Sized(float width, float height) { return At(Anchor::Center, {0, 0}, {width, height}); }
    static constexpr Placement Fill(Margins margins = {}) { return Part({0, 0}, {1, 1}, margins); }
    /// The area between two points of the parent, less the margins.
    static constexpr Placement Part(Vector2 min, Vector2 max, Margins margins = {}) {
        return {min,
                max,
                Vector2(0.5f),
                {(margins.left - margins.right) / 2, (margins.bottom - margins.top) / 2},
                {-margins.left - margins.right, -margins.bottom - margins.top}};
    }
    /// Along one whole side of the parent, which is a Left, Right, Top or Bottom.
    static constexpr Placement Side(Anchor side, float thickness, Margins margins = {}) {
        Vector2 point = PointOf(side);
        bool upright = point.y == 0.5f;
        Placement place = Part(upright ? Vector2(point.x, 0) : Vector2(0, point.y),
                               upright ? Vector2(point.x, 1) : Vector2(1, point.y), margins);
        place.pivot = point;
        if (upright) {
            place.position.x = point.x == 0 ? margins.left : -margins.right;
            place.sizeDelta.x = thickness;
        } else {
            place.position.y = point.y == 0 ? margins.bottom : -margins.top;
            place.sizeDelta.y = thickness;
        }
        return place;
    }
};

}  // namespace engine
