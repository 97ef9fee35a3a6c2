// What a component is told when its object touches another. It implements these interfaces and stands on the object
// of a collider, or on that of the body which the collider is a part of; it is told while it is enabled. All calls
// come after the simulation, in the physics step, never from within another call.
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
    /// A moving body and another collider began to touch. A kinematic body is not told.
    virtual void OnCollisionStart(const Collision& collision) = 0;

protected:
    ~CollisionListener() = default;
};

/// Where one of two colliders is a trigger.
class TriggerListener {
public:
    virtual void OnTriggerEnter(Collider& /*other*/) {}
    /// Also for a collider that was switched off or destroyed; the reference reads as none after the latter.
    virtual void OnTriggerExit(const Ref<Collider>& /*other*/) {}

protected:
    ~TriggerListener() = default;
};

}  // namespace engine
