// A point or a small sphere under gravity, cast against the world in physics steps and drawn between them.
#pragma once

#include "engine/core/Event.h"
#include "engine/physics/Physics.h"

namespace WeaponSpace {

class BallisticFlight {
public:
    BallisticFlight() = default;
    BallisticFlight(const BallisticFlight&) = delete;

    /// 0 casts a ray.
    void SetRadius(float radius) { _radius = std::abs(radius); }
    void SetGravity(float gravity) { _gravity = std::abs(gravity); }
    /// The fraction of its speed that is left after a contact.
    void SetBounciness(float bounciness) { _bounciness = std::clamp(bounciness, 0.f, 1.f); }
    /// By default it hits hit boxes and the solid world.
    void SetLayerMask(engine::LayerMask mask) { _layerMask = mask; }

    /// Keeps the object where the flight is drawn, facing along it.
    void Carry(engine::SceneObject& object);

    void Launch(const engine::Vector3& position, const engine::Vector3& direction, float speed);
    void Deactivate();

    // For its owner to call
    void Update();
    void PhysicsStep();

    bool IsActive() const { return _isActive; }
    float Radius() const { return _radius; }
    const engine::Vector3& Position() const { return _position; }  ///< as drawn
    const engine::Vector3& PositionPhysics() const { return _positionPhysics; }
    const engine::Vector3& Velocity() const { return _velocity; }
    const engine::Vector3& OldVelocity() const { return _oldVelocity; }  ///< before the last cast

    engine::Event<const engine::Vector3&> OnUpdatePositionEvent;
    engine::Event<const engine::Quaternion&> OnUpdateRotationEvent;
    /// It is drawn at the contact, and its velocity is already reflected. The hit's distance is the path since the
    /// launch or the last contact.
    engine::Event<const engine::RaycastHit&> OnHitEvent;

private:
    engine::LayerMask Mask() const;
    std::optional<engine::RaycastHit> Cast(const engine::Vector3& direction, float distance) const;
    void DepenetrateIfOverlapping();
    void Draw(const engine::Vector3& position);
    void Face();

    bool _isActive = false;
    float _radius = 0;
    float _bounciness = 0;
    float _gravity = std::abs(engine::Physics::Gravity().y);
    std::optional<engine::LayerMask> _layerMask;
    engine::Vector3 _velocity{0};
    engine::Vector3 _oldVelocity{0};
    engine::Vector3 _position{0};
    engine::Vector3 _positionPhysics{0};
    engine::Vector3 _previous{0};  ///< simulated, a physics step ago
    float _distance = 0;
};

}  // namespace WeaponSpace
