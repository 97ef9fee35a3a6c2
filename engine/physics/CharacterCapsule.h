// The capsule that a character walks in. It is moved by code alone: it slides along walls, climbs steps and slopes
// that are not too steep, and rests on what it stands on without ever creeping down.
#pragma once

#include "engine/physics/Collider.h"

namespace engine {

class CharacterCapsule : public CapsuleCollider {
public:
    // Set by the scene
    float slopeLimit = 45;        ///< degrees; what is steeper is a wall
    float stepOffset = 0.3f;      ///< the highest step that it walks up
    float contactOffset = 0.02f;  ///< the gap that it keeps to everything, the floor included

    /// Moves the object by this displacement, as far as the world lets it. What leads down ends at the first touch:
    /// sliding down a slope that is too steep is for the caller to decide.
    void Move(const Vector3& displacement);

    /// Whether the last move touched something below.
    bool IsGrounded() const { return _isGrounded; }

private:
    bool _isGrounded = false;
};

}  // namespace engine
