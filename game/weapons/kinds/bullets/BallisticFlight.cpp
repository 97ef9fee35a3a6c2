/*
 * Flies a point or a sphere in fixed physics steps and draws it smoothly in between. Launch sets
 * the state, PhysicsStep moves _positionPhysics, reflects the flight off what the casts find and
 * raises the hit event, and Update draws between _previous and that position and raises the events
 * that Carry passes on to an object. Once Deactivate has run, both do nothing until the next
 * Launch.
 */
#include "game/weapons/kinds/bullets/BallisticFlight.h"

#include "engine/Engine.h"
#include "game/weapons/kinds/hits/Expandings.h"

using namespace engine;

namespace WeaponSpace {

namespace {

constexpr float skin = 0.001f;  ///< the gap that a flight keeps to what it touches
constexpr int maxCollisionIters = 3;

/// Only for queries: its object is never active.
SphereCollider& TempSphere(float radius) {
    static auto& sphere = *new Ref<SphereCollider>;
    if (!sphere) {
        sphere = SceneObject::CreateInactive("__BallisticTempSphere").Add<SphereCollider>();
        sphere->Object().KeepAcrossScenes();
    }
    sphere->SetRadius(radius);
    return *sphere;
}

}  // namespace

void BallisticFlight::Carry(SceneObject& object) {
    OnUpdatePositionEvent.Subscribe(object, [&object](const Vector3& position) { object.SetPosition(position); });
    OnUpdateRotationEvent.Subscribe(object, [&object](const Quaternion& rotation) { object.SetRotation(rotation); });
}

void BallisticFlight::Launch(const Vector3& position, const Vector3& direction, float speed) {
    _position = _positionPhysics = _previous = position;
    _distance = 0;
    _velocity = Normalized(direction) * speed;
    _isActive = true;
    Face();
}

void BallisticFlight::Deactivate() {
    _isActive = false;
    // OldVelocity keeps its value, so a hit handler that has stopped the flight can still read the
    // speed of arrival.
    _velocity = Zero;
}

void BallisticFlight::Update() {
    if (!_isActive) return;
    Draw(Lerp(_previous, _positionPhysics, Time::PhysicsFraction()));
    Face();
}

void BallisticFlight::Draw(const Vector3& position) {
    _position = position;
    OnUpdatePositionEvent.Raise(_position);
}

void BallisticFlight::Face() {
    if (SqrLength(_velocity) > 1e-8f) OnUpdateRotationEvent.Raise(LookRotation(_velocity));
}

void BallisticFlight::PhysicsStep() {
    if (!_isActive) return;
    float remaining = Time::FixedDelta();
    _previous = _positionPhysics;
    DepenetrateIfOverlapping();

    for (int i = 0; i < maxCollisionIters && remaining > 0; ++i) {
        _oldVelocity = _velocity;
        _velocity.y -= remaining * _gravity;
        const float speed = Length(_velocity);
        if (speed < 0.0001f) return;

        const float travel = remaining * speed;
        // Looks one gap further than it travels, so a surface just past the end counts as a
        // contact now. As move takes the gap off again, it can't exceed travel, and remaining
        // never drops below 0.
        auto hit = Cast(_velocity / speed, travel + skin);
        if (!hit) {
            _positionPhysics += _velocity * remaining;
            _distance += travel;
            return;
        }

        const float move = std::max(hit->distance - skin, 0.f);
        hit->distance = _distance += move;
        _positionPhysics = hit->point + hit->normal * (_radius + skin);
        // With a bounciness of 0 this stops the flight, which stays active unless a handler ends
        // it, and gravity pulls it again in the next step.
        _velocity = Reflect(_velocity, hit->normal) * _bounciness;
        Draw(_positionPhysics);  // what explodes does so at the wall
        OnHitEvent.Raise(*hit);
        if (!_isActive) return;
        _distance = 0;
        if (SqrLength(_velocity) < 1e-6f) return;
        // Leaves the time for the untravelled part: with 0.02 s, a travel of 0.5 and a move of
        // 0.2, 0.012 s remain for the next pass.
        remaining -= remaining * move / std::max(travel, 1e-6f);
        DepenetrateIfOverlapping();
    }
}

LayerMask BallisticFlight::Mask() const {
    static const LayerMask standard =
        Expandings::HitMask() | Expandings::BulletPassThroughMask() | Layers::Mask({"Default", "Ignore Player"});
    return _layerMask.value_or(standard);
}

std::optional<RaycastHit> BallisticFlight::Cast(const Vector3& direction, float distance) const {
    if (_radius == 0) return Physics::Raycast(_positionPhysics, direction, distance, Mask(), TriggerQuery::Include);
    return Physics::SphereCast(_positionPhysics, _radius, direction, distance, Mask(), TriggerQuery::Include);
}

void BallisticFlight::DepenetrateIfOverlapping() {
    if (_radius == 0) return;
    // The overlaps are gathered once, but each push moves the centre from which the next one is
    // measured.
    for (const Ref<Collider>& other :
         Physics::OverlapSphere(_positionPhysics, _radius, Mask(), TriggerQuery::Include)) {
        const SceneObject& object = other->Object();
        const auto separation = Physics::Penetration(TempSphere(_radius), _positionPhysics, Identity, *other,
                                                     object.Position(), object.Rotation());
        if (separation) _positionPhysics += separation->direction * (separation->distance + skin);
    }
}

}  // namespace WeaponSpace
