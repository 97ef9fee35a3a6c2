// A camera's pose and projection, precomputed for drawing and for converting between world and screen.
#pragma once

#include "engine/math/Vector.h"

#include <glm/mat4x4.hpp>

namespace engine {

struct Lens {
    bool isOrthographic = false;
    float fieldOfView = 60;  ///< vertical, in degrees
    float halfHeight = 5;    ///< of an orthographic view, in metres
    float aspect = 1;        ///< width to height
    float near = 0.1f;
    float far = 500;
};

class Viewpoint {
public:
    Viewpoint() = default;
    Viewpoint(const Vector3& position, const Quaternion& rotation, const Lens& lens);
    /// Any other projection, for drawing and Sees() alone.
    Viewpoint(const Vector3& position, const glm::mat4& worldToClip);

    /// Whether any part of a sphere may be in the frustum.
    bool Sees(const Vector3& center, float radius) const;

    /// x and y in 0..1 from the lower left corner, z the distance in front (negative behind).
    Vector3 ToPicture(const Vector3& world) const;
    Vector3 FromPicture(const Vector3& picture) const;
    /// Half the frustum's width and height at this distance.
    Vector2 HalfSizeAt(float distance) const;

    Vector3 position{0};
    Vector3 right = Right, up = Up, forward = Forward;
    Lens lens;
    glm::mat4 worldToClip{1};

private:
    void FindPlanes();

    Vector4 _planes[6]{};
};

}  // namespace engine
