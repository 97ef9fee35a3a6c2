// Collision and trigger callbacks. A component implements these interfaces on the object of a collider or of its
// attached body, and is called while enabled. All calls come after the simulation, in the physics step, and are never
// nested.
#pragma once

#include "engine/physics/Collider.h"

#include <vector>

namespace engine {

struct ContactPoint {
    Vector3 point;
    Vector3 normal;  ///< out of the other collider
};

struct Collision {
    Ref<Collider> own;
    Ref<Collider> other;
    std::vector<ContactPoint> contacts;  ///< at least one
};

class CollisionListener {
public:
    /// A moving body and another collider began to touch. A kinematic body is not notified.
    virtual void OnCollisionStart(const Collision& collision) = 0;

protected:
    ~CollisionListener() = default;
};

/// Where one of two colliders is a trigger.
class TriggerListener {
public:
    virtual void OnTriggerEnter(Collider& /*other*/) {}
    /// Also called for a collider that was disabled or destroyed; the reference is null in the latter case.
    virtual void OnTriggerExit(const Ref<Collider>& /*other*/) {}

protected:
    ~TriggerListener() = default;
};

}  // namespace engine
