// A kinematic character controller: a capsule that slides along walls, climbs steps and walkable slopes, and rests on
// the ground without creeping downhill.
#pragma once

#include "engine/physics/Collider.h"

namespace engine {

class CharacterCapsule : public CapsuleCollider {
public:
    // Set by the scene
    float slopeLimit = 45;        ///< degrees; anything steeper is a wall
    float stepOffset = 0.3f;      ///< the highest step that it walks up
    float contactOffset = 0.02f;  ///< the gap that it keeps to everything, the floor included

    /// Moves the object by this displacement, subject to collisions. Downward motion stops at the first contact:
    /// sliding down a steep slope is up to the caller.
    void Move(const Vector3& displacement);

    /// Whether the last move touched something below.
    bool IsGrounded() const { return _isGrounded; }
    /// How far steps have lifted it in the last move.
    float StepHeight() const { return _stepHeight; }

private:
    bool _isGrounded = false;
    float _stepHeight = 0;
};

}  // namespace engine
