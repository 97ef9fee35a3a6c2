// Distance, sweep and penetration of convex shapes: the exact geometry under every query and every step of the
// character. In double precision, so that a hundred metres of floor and a hundredth of a gap go together.
#pragma once

#include "engine/math/Vector.h"

#include <optional>
#include <span>

namespace engine::physics {

/// A box, or a hull of points, with a radius around it. A box without size is a sphere, one with only a height a
/// capsule.
struct Convex {
    glm::dvec3 position{0};
    glm::dmat3 axes{1};
    glm::dvec3 half{0};
    std::span<const Vector3> points;  ///< in place of the box
    double radius = 0;

    /// The box around it in the world, as centre and half size.
    std::pair<glm::dvec3, glm::dvec3> Bounds() const;
};

/// What lies between two shapes.
struct Gap {
    double distance;    ///< below zero where they overlap; minus infinity where even the cores do
    glm::dvec3 normal;  ///< out of the second shape, towards the first
    glm::dvec3 point;   ///< on the second shape
};
Gap Measure(const Convex& a, const Convex& b);

struct Touch {
    double distance;  ///< that the moving shape has gone
    glm::dvec3 normal;
    glm::dvec3 point;
};
/// The first touch of a shape that moves this far along a unit direction. None with a shape that it overlaps from
/// the start.
std::optional<Touch> Cast(const Convex& moving, const glm::dvec3& direction, double length, const Convex& other);
/// The same for a body that may lean on the other shape: it is stopped at once where it would go in deeper, by
/// more than the tolerance.
std::optional<Touch> Push(const Convex& moving, const glm::dvec3& direction, double length, const Convex& other,
                          double tolerance);

struct Exit {
    glm::dvec3 direction;
    double distance;
};
/// The shortest way for the first shape out of the second; none when they don't overlap.
std::optional<Exit> FindExit(const Convex& a, const Convex& b);

}  // namespace engine::physics
