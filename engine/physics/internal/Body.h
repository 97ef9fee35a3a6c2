// A Bullet rigid body, kept in sync with its object.
#pragma once

#include "engine/physics/Rigidbody.h"

#include <LinearMath/btTransform.h>

#include <memory>
#include <vector>

class btCollisionShape;
class btRigidBody;

namespace engine::physics {

struct Shape;

class Body {
public:
    explicit Body(Rigidbody& owner);
    ~Body();

    Rigidbody& Owner() const { return _owner; }
    bool IsKinematic() const { return _owner.IsKinematic(); }

    // Its colliders
    void Add(Shape& shape);
    void Remove(Shape& shape);
    void TakePartPose(Shape& shape, bool reshaped);

    /// Called when its object was moved; the body follows if other code moved it.
    void TakeObjectPose();
    const Vector3& Position() const { return _pose.position; }
    const Quaternion& Rotation() const { return _pose.rotation; }
    void SetPose(const Vector3& position, const Quaternion& rotation, bool asMovement);

    /// The Bullet body, rebuilt after any change.
    btRigidBody& Bullet();
    /// The Bullet body's transform in the object's space.
    const btTransform& Frame() const { return _frame; }
    void Rebuild();
    void Stop();

    /// Copies the simulated pose to the object.
    void WritePose();
    /// Interpolates the object's pose between the last two steps.
    void Interpolate(float fraction);
    /// Before each step: ends the glide of the last MoveTo.
    void Arrive();

private:
    struct Pose {
        Vector3 position{0};
        Quaternion rotation = Identity;
        bool operator==(const Pose&) const = default;
    };
    struct Remover {
        void operator()(btRigidBody* body) const;
    };

    void Write(const Pose& pose);
    bool IsDragged() const;
    bool IsGliding() const;
    void Build();

    Rigidbody& _owner;
    std::vector<Shape*> _shapes;
    Pose _pose;
    Pose _previous;
    Pose _written;                 ///< last written to the object, to detect moves by other code
    btVector3 _velocity{0, 0, 0};  ///< that the next build starts with
    btVector3 _spin{0, 0, 0};

    btTransform _frame;                        ///< the Bullet body (centre of mass) in the object's space
    std::unique_ptr<btCollisionShape> _whole;  ///< null for a single collider
    std::unique_ptr<btRigidBody, Remover> _bullet;
    int _layer = 0;
};

}  // namespace engine::physics
