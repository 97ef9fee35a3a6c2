/*
 * Builds a view's matrix once and answers geometric questions about it. The first constructor
 * derives axes, matrix and frustum planes from a pose and a lens; the second takes a finished
 * matrix and leaves axes and lens at their defaults. Sees() needs only the planes, while
 * ToPicture() and FromPicture() work from position, axes and lens.
 */
#include "engine/render/cameras/Viewpoint.h"

#include <glm/gtc/matrix_access.hpp>
#include <glm/gtc/matrix_transform.hpp>

#include <cmath>

namespace engine {

Viewpoint::Viewpoint(const Vector3& position, const Quaternion& rotation, const Lens& lens)
    : position(position), right(rotation * Right), up(rotation * Up), forward(rotation * Forward), lens(lens) {
    Vector2 half = HalfSizeAt(1);
    glm::mat4 projection =
        lens.isOrthographic ? glm::orthoLH_NO(-half.x, half.x, -half.y, half.y, lens.near, lens.far)
                            : glm::perspectiveLH_NO(glm::radians(lens.fieldOfView), lens.aspect, lens.near, lens.far);
    worldToClip = projection * glm::lookAtLH(position, position + forward, up);
    FindPlanes();
}

Viewpoint::Viewpoint(const Vector3& position, const glm::mat4& worldToClip)
    : position(position), worldToClip(worldToClip) {
    FindPlanes();
}

void Viewpoint::FindPlanes() {
    // A point is inside when x, y and z lie in -w..w in clip space, so w + x >= 0 and w - x >= 0
    // are two planes that face inwards.
    glm::vec4 w = glm::row(worldToClip, 3);
    for (int axis = 0; axis < 3; ++axis) {
        glm::vec4 side = glm::row(worldToClip, axis);
        _planes[axis * 2] = w + side;
        _planes[axis * 2 + 1] = w - side;
    }
    // With unit normals the plane equation yields a distance in world units, which Sees() compares
    // with a radius.
    for (Vector4& plane : _planes) plane /= glm::length(Vector3(plane));
}

// Tests the planes one by one, so a sphere just outside a corner of the frustum can still pass.
bool Viewpoint::Sees(const Vector3& center, float radius) const {
    for (const Vector4& plane : _planes) {
        if (glm::dot(Vector3(plane), center) + plane.w < -radius) return false;
    }
    return true;
}

Vector2 Viewpoint::HalfSizeAt(float distance) const {
    // At 60 degrees and a distance of 10 this is tan(30 degrees) * 10, about 5.77.
    float half = lens.isOrthographic ? lens.halfHeight : std::tan(glm::radians(lens.fieldOfView) / 2) * distance;
    return {half * lens.aspect, half};
}

Vector3 Viewpoint::ToPicture(const Vector3& world) const {
    Vector3 offset = world - position;
    float distance = glm::dot(offset, forward);
    // The projection is undefined in the camera's own plane, so use a tiny distance in front.
    Vector2 half = HalfSizeAt(std::abs(distance) < 1e-6f ? 1e-6f : distance);
    return {glm::dot(offset, right) / half.x * 0.5f + 0.5f, glm::dot(offset, up) / half.y * 0.5f + 0.5f, distance};
}

Vector3 Viewpoint::FromPicture(const Vector3& picture) const {
    Vector2 offset = (Vector2(picture) * 2.0f - 1.0f) * HalfSizeAt(picture.z);
    return position + forward * picture.z + right * offset.x + up * offset.y;
}

}  // namespace engine
