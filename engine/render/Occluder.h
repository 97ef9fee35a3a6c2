// Tells the renderer that a sphere around this object is opaque, so that what lies within or behind it is not drawn.
#pragma once

#include "engine/scene/Listed.h"

#include <optional>

namespace engine {

/// What one sphere hides from an eye outside it: its inside, and the cone behind its silhouette.
class Occlusion {
public:
    Occlusion(const Vector3& eye, const Vector3& center, float radius);
    bool Hides(const Vector3& center, float radius) const;

private:
    Vector3 _eye, _center, _axis;
    float _radius;
    float _sine, _cosine;  ///< of the cone's half angle
    float _silhouette;     ///< its distance along the axis
};

class Occluder : public Listed<Occluder> {
public:
    // Set by the scene
    float radius = 0.5f;  ///< in the object's own units

    /// Whether any of them lies between these points, or around one.
    static bool IsBetween(const Vector3& eye, const Vector3& point);

    /// Null for an eye within it: seen from there, the mesh around it is culled and hides nothing.
    std::optional<Occlusion> From(const Vector3& eye) const;

private:
    float WorldRadius() const;
};

}  // namespace engine
