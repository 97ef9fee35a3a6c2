/*
 * Tests spheres and sight lines against opaque balls. An occluder yields an occlusion for one eye
 * position, which then answers for many spheres without measuring the ball again.
 */
#include "engine/render/Occluder.h"

#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtx/component_wise.hpp>

#include <cmath>

namespace engine {

Occlusion::Occlusion(const Vector3& eye, const Vector3& center, float radius)
    : _eye(eye), _center(center), _axis(Normalized(center - eye)), _radius(radius) {
    const float distance = Distance(eye, center);
    _sine = radius / distance;
    _cosine = std::sqrt(1 - _sine * _sine);
    // The silhouette circle is nearer than the centre: a radius of 3 at distance 5 gives a sine of
    // 0.6, a cosine of 0.8 and a silhouette at 3.2.
    _silhouette = distance * _cosine * _cosine;
}

bool Occlusion::Hides(const Vector3& center, float radius) const {
    const float along = glm::dot(center - _eye, _axis), aside = Length(center - _eye - _axis * along);
    // The left side is the depth of the centre inside the cone's surface, so a sphere that pokes
    // out is not hidden.
    if (along * _sine - aside * _cosine < radius) return false;
    return along - radius > _silhouette || Distance(center, _center) + radius < _radius;
}

float Occluder::WorldRadius() const { return radius * glm::compMin(glm::abs(Object().WorldScale())); }

bool Occluder::IsBetween(const Vector3& eye, const Vector3& point) {
    const Vector3 way = point - eye;
    return std::ranges::any_of(Running(), [&](const Occluder* ball) {
        const Vector3& center = ball->Object().Position();
        const Vector3 nearest = Lerp(eye, point, glm::dot(center - eye, way) / SqrLength(way));
        return Distance(center, nearest) < ball->WorldRadius();
    });
}

std::optional<Occlusion> Occluder::From(const Vector3& eye) const {
    const Vector3& center = Object().Position();
    // The margin keeps the sine below 2/3, so that the cosine's root stays real.
    if (Distance(center, eye) <= WorldRadius() * 1.5f) return std::nullopt;
    return Occlusion(eye, center, WorldRadius());
}

}  // namespace engine
