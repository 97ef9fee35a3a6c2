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
    // Set by the scene; read when the body is enabled
    float mass = 1;
    bool usesGravity = true;
    float drag = 0;  ///< fraction of the velocity lost per second
    float angularDrag = 0.05f;

    Rigidbody();
    ~Rigidbody() override;

    bool IsKinematic() const { return _isKinematic; }
    void SetKinematic(bool kinematic);

    /// Draws the object between the last two physics steps, so that it moves smoothly at any frame rate. A kinematic
    /// body has to be moved with MoveTo for that.
    bool IsInterpolated() const { return _isInterpolated; }
    void SetInterpolated(bool interpolated) { _isInterpolated = interpolated; }

    /// The simulated position. Setting it teleports the body and its object.
    Vector3 Position() const;
    Quaternion Rotation() const;
    void SetPosition(const Vector3& position) { SetPose(position, Rotation()); }
    void SetRotation(const Quaternion& rotation) { SetPose(Position(), rotation); }
    void SetPose(const Vector3& position, const Quaternion& rotation);
    /// Moves a kinematic body over one physics step, pushing whatever is in the way.
    void MoveTo(const Vector3& position, const Quaternion& rotation);

    /// Metres and radians per second. Zero for kinematic and disabled bodies.
    Vector3 Velocity() const;
    Vector3 AngularVelocity() const;
    void SetVelocity(const Vector3& velocity);
    void SetAngularVelocity(const Vector3& velocity);
    /// Independent of mass.
    void AddVelocity(const Vector3& change) { SetVelocity(Velocity() + change); }

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class physics::Body;

    bool _isKinematic = false;
    bool _isInterpolated = false;
    std::unique_ptr<physics::Body> _body;  ///< while enabled
};

}  // namespace engine
