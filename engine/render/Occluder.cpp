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
    _silhouette = distance * _cosine * _cosine;
}

bool Occlusion::Hides(const Vector3& center, float radius) const {
    const float along = glm::dot(center - _eye, _axis), aside = Length(center - _eye - _axis * along);
    if (along * _sine - aside * _cosine < radius) return false;
    return along - radius > _silhouette || Distance(center, _center) + radius < _radius;
}

std::optional<Occlusion> Occluder::From(const Vector3& eye) const {
    const Vector3& center = Object().Position();
    const float worldRadius = radius * glm::compMin(glm::abs(Object().WorldScale()));
    if (Distance(center, eye) <= worldRadius * 1.5f) return std::nullopt;
    return Occlusion(eye, center, worldRadius);
}

}  // namespace engine
