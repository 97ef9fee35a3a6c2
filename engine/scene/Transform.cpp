/*
 * Keeps each object's local pose as the source and derives its world pose on demand. Setters write
 * local values and mark the object and its descendants as old; the next read walks up to the
 * nearest up-to-date ancestor and caches the results on the way back. World setters first convert
 * into the parent's space, so they end in the same local setters.
 */
#include "engine/scene/Transform.h"

#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

// An axis with zero scale gives 0 instead of an infinity: (6, 4, 5) by (2, 0, 1) gives (3, 0, 5).
Vector3 Divided(const Vector3& v, const Vector3& by) {
    return {by.x == 0 ? 0 : v.x / by.x, by.y == 0 ? 0 : v.y / by.y, by.z == 0 ? 0 : v.z / by.z};
}

}  // namespace

// The cast is valid only while each Transform is the base part of a SceneObject.
SceneObject& Transform::Self() { return static_cast<SceneObject&>(*this); }
const SceneObject& Transform::Self() const { return static_cast<const SceneObject&>(*this); }

std::vector<SceneObject*>& Transform::MovedObjects() {
    static auto& moved = *new std::vector<SceneObject*>;
    return moved;
}

void Transform::TrackMoves(bool track) {
    if (_tracked == track) return;
    _tracked = track;
    // Listed at once, before any move.
    if (track) MovedObjects().push_back(&Self());
    if (!track) std::erase(MovedObjects(), &Self());
}

// Below an object with a dirty world pose, every pose is dirty and every tracked object is already listed: the code
// that clears the list reads those poses, which refreshes them up to the root.
void Transform::MarkMoved() {
    if (_worldIsOld) return;
    _worldIsOld = true;
    if (_tracked) MovedObjects().push_back(&Self());
    for (SceneObject* child : Self().Children()) child->MarkMoved();
}

const Transform::Pose& Transform::World() const {
    if (!_worldIsOld) return _world;
    _worldIsOld = false;
    if (const SceneObject* parent = Self().Parent()) {
        const Pose& outer = parent->World();
        // Scale, then rotation, then offset: with an unrotated parent at x = 10 and scale 2, local
        // x = 1 lands at 12.
        _world.position = outer.position + outer.rotation * (outer.scale * _localPosition);
        // Normalizing stops rounding errors from growing with the depth of the tree.
        _world.rotation = glm::normalize(outer.rotation * _localRotation);
        _world.scale = outer.scale * _localScale;
    } else {
        _world = {_localPosition, _localRotation, _localScale};
    }
    return _world;
}

void Transform::SetLocalPosition(const Vector3& position) {
    _localPosition = position;
    MarkMoved();
}
void Transform::SetLocalRotation(const Quaternion& rotation) {
    _localRotation = rotation;
    MarkMoved();
}
void Transform::SetLocalScale(const Vector3& scale) {
    _localScale = scale;
    MarkMoved();
}
void Transform::SetLocalPose(const Vector3& position, const Quaternion& rotation) {
    _localPosition = position;
    _localRotation = rotation;
    MarkMoved();
}

void Transform::SetPosition(const Vector3& position) {
    const SceneObject* parent = Self().Parent();
    SetLocalPosition(parent ? parent->PointToLocal(position) : position);
}
void Transform::SetRotation(const Quaternion& rotation) {
    const SceneObject* parent = Self().Parent();
    SetLocalRotation(parent ? glm::inverse(parent->Rotation()) * rotation : rotation);
}
void Transform::SetPose(const Vector3& position, const Quaternion& rotation) {
    SetPosition(position);
    SetRotation(rotation);
}

Vector3 Transform::PointToWorld(const Vector3& local) const { return Position() + VectorToWorld(local); }
Vector3 Transform::PointToLocal(const Vector3& world) const { return VectorToLocal(world - Position()); }
Vector3 Transform::VectorToWorld(const Vector3& local) const { return Rotation() * (WorldScale() * local); }
// Undoes VectorToWorld in reverse order, so rotation must go before the scale is divided out.
Vector3 Transform::VectorToLocal(const Vector3& world) const {
    return Divided(glm::inverse(Rotation()) * world, WorldScale());
}

}  // namespace engine
