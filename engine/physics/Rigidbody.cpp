/*
 * Passes a component's calls on to a physics body that exists from OnEnable to OnDisable. Without
 * one, poses are read from and written to the scene object, velocities read as zero, and setting
 * them has no effect. With one, the pose getters sync the world first and then answer from the
 * body's own pose, not from the object, which interpolation may have drawn elsewhere.
 */
#include "engine/physics/Rigidbody.h"

#include "engine/physics/internal/Body.h"
#include "engine/physics/internal/BulletMath.h"
#include "engine/physics/internal/World.h"

#include <BulletDynamics/Dynamics/btRigidBody.h>

namespace engine {

using physics::FromBullet;
using physics::IsFinite;
using physics::ToBullet;

Rigidbody::Rigidbody() = default;
Rigidbody::~Rigidbody() = default;

void Rigidbody::OnEnable() { _body = std::make_unique<physics::Body>(*this); }
void Rigidbody::OnDisable() { _body.reset(); }

void Rigidbody::SetKinematic(bool kinematic) {
    if (_isKinematic == kinematic) return;
    _isKinematic = kinematic;
    // Discards the Bullet body and its velocity. The next use builds it again in whichever mode
    // the flag then says.
    if (_body) _body->Stop();
}

Vector3 Rigidbody::Position() const {
    if (!_body) return Object().Position();
    physics::World::Get().Sync();
    return _body->Position();
}

Quaternion Rigidbody::Rotation() const {
    if (!_body) return Object().Rotation();
    physics::World::Get().Sync();
    return _body->Rotation();
}

void Rigidbody::SetPose(const Vector3& position, const Quaternion& rotation) {
    if (_body) {
        _body->SetPose(position, rotation, false);
    } else {
        Object().SetPose(position, rotation);
    }
}

void Rigidbody::MoveTo(const Vector3& position, const Quaternion& rotation) {
    if (_body) {
        _body->SetPose(position, rotation, true);
    } else {
        Object().SetPose(position, rotation);
    }
}

Vector3 Rigidbody::Velocity() const {
    return _body && !_isKinematic ? FromBullet(_body->Bullet().getLinearVelocity()) : Zero;
}

Vector3 Rigidbody::AngularVelocity() const {
    return _body && !_isKinematic ? FromBullet(_body->Bullet().getAngularVelocity()) : Zero;
}

void Rigidbody::SetVelocity(const Vector3& velocity) {
    if (!_body || _isKinematic || !IsFinite(velocity)) return;
    // Bullet doesn't integrate a sleeping body, so the new velocity would have no effect until
    // something woke it.
    _body->Bullet().activate(true);
    _body->Bullet().setLinearVelocity(ToBullet(velocity));
}

void Rigidbody::SetAngularVelocity(const Vector3& velocity) {
    if (!_body || _isKinematic || !IsFinite(velocity)) return;
    _body->Bullet().activate(true);
    _body->Bullet().setAngularVelocity(ToBullet(velocity));
}

}  // namespace engine
