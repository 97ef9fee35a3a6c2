// A body that falls, flies and bounces, made of the colliders on its object and below. A kinematic one is moved by
// code alone, through its transform or here, and pushes the others.
#pragma once

#include "engine/scene/SceneObject.h"

#include <memory>

namespace engine {

namespace physics {
class Body;
}

class Rigidbody : public Component {
public:
    // Set by the scene; read when the body is switched on
    float mass = 1;
    bool usesGravity = true;
    float drag = 0;  ///< share of the velocity lost in a second
    float angularDrag = 0.05f;

    Rigidbody();
    ~Rigidbody() override;

    bool IsKinematic() const { return _isKinematic; }
    void SetKinematic(bool kinematic);

    /// Draws the object between the last two physics steps, so that it moves smoothly at any frame rate.
    bool IsInterpolated() const { return _isInterpolated; }
    void SetInterpolated(bool interpolated) { _isInterpolated = interpolated; }

    /// Where the simulation has it. Written, it stands there at once, object and all.
    Vector3 Position() const;
    Quaternion Rotation() const;
    void SetPosition(const Vector3& position) { SetPose(position, Rotation()); }
    void SetRotation(const Quaternion& rotation) { SetPose(Position(), rotation); }
    void SetPose(const Vector3& position, const Quaternion& rotation);
    /// A kinematic body's way of a physics step: it pushes what is in between.
    void MoveTo(const Vector3& position, const Quaternion& rotation);

    /// Metres and radians a second. Kinematic bodies and those switched off have none.
    Vector3 Velocity() const;
    Vector3 AngularVelocity() const;
    void SetVelocity(const Vector3& velocity);
    void SetAngularVelocity(const Vector3& velocity);
    /// The same change for a heavy body as for a light one.
    void AddVelocity(const Vector3& change) { SetVelocity(Velocity() + change); }

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class physics::Body;

    bool _isKinematic = false;
    bool _isInterpolated = false;
    std::unique_ptr<physics::Body> _body;  ///< while it is switched on
};

}  // namespace engine
