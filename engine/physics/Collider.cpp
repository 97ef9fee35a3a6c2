/*
 * Turns the settings of colliders into convex shapes in world space. Each subclass gives its
 * scaled outline through Form, and At adds the rotation and position. A physics::Shape exists just
 * between OnEnable and OnDisable, and the setters store their value before Reshape refreshes it.
 * At needs no such shape, so bounds can be computed for a disabled collider too.
 */
#include "engine/physics/Collider.h"

#include "engine/physics/Rigidbody.h"
#include "engine/physics/internal/Body.h"
#include "engine/physics/internal/World.h"

#include <BulletCollision/CollisionDispatch/btCollisionObject.h>

#include <algorithm>

namespace engine {

using physics::Convex;

Collider::Collider() = default;
Collider::~Collider() = default;

void Collider::OnEnable() { _shape = std::make_unique<physics::Shape>(*this); }
void Collider::OnDisable() { _shape.reset(); }

void Collider::Reshape() {
    if (_shape) _shape->Update(true);
}

void Collider::SetCenter(const Vector3& center) {
    _center = center;
    Reshape();
}

Convex Collider::At(const Vector3& position, const Quaternion& rotation) const {
    const Vector3& scale = Object().WorldScale();
    Convex convex = Form(scale);
    // Normalized first, as a quaternion of another length would give distorted axes.
    convex.axes = glm::mat3_cast(glm::normalize(glm::dquat(rotation)));
    // The centre is scaled before it is rotated: centre (0, 1, 0) at scale 2 lies 2 units along
    // the object's own y axis.
    convex.position = glm::dvec3(position) + convex.axes * glm::dvec3(scale * _center);
    return convex;
}

Bounds Collider::WorldBounds() const {
    auto [center, extents] = At(Object().Position(), Object().Rotation()).Bounds();
    return {center, extents};
}

Ref<Rigidbody> Collider::AttachedRigidbody() const {
    if (!_shape) return nullptr;
    physics::World::Get().Sync();
    return _shape->body ? Ref<Rigidbody>(_shape->body->Owner()) : nullptr;
}

void BoxCollider::SetSize(const Vector3& size) {
    _size = size;
    Reshape();
}

Convex BoxCollider::Form(const Vector3& scale) const { return {.half = glm::abs(scale * _size) * 0.5f}; }

void SphereCollider::SetRadius(float radius) {
    _radius = radius;
    Reshape();
}

Convex SphereCollider::Form(const Vector3& scale) const {
    Vector3 size = glm::abs(scale);
    // The largest axis decides, so that it stays a sphere: radius 0.5 at scale (1, 2, 3) becomes
    // 1.5.
    return {.radius = std::abs(_radius) * std::max({size.x, size.y, size.z})};
}

void CapsuleCollider::SetRadius(float radius) {
    _radius = radius;
    Reshape();
}

void CapsuleCollider::SetHeight(float height) {
    _height = height;
    Reshape();
}

Convex CapsuleCollider::Form(const Vector3& scale) const {
    Vector3 size = glm::abs(scale);
    double radius = std::abs(_radius) * std::max(size.x, size.z);
    // The half length leaves out the caps: height 2 and radius 0.5 give 1 - 0.5 = 0.5. A height
    // below the diameter gives 0, which is a sphere.
    return {.half = {0, std::max(0.0, _height * size.y * 0.5 - radius), 0}, .radius = radius};
}

void ConvexCollider::SetPoints(std::vector<Vector3> points) {
    _points = std::move(points);
    Reshape();
}

Convex ConvexCollider::Form(const Vector3& scale) const {
    _scaled.resize(_points.size());
    std::ranges::transform(_points, _scaled.begin(), [&](const Vector3& point) { return point * scale; });
    return {.points = _scaled};
}

}  // namespace engine
