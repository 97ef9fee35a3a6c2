// A rigid body as Bullet has it, kept in step with its object.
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

    /// Called when its object was moved: by others, it goes there.
    void TakeObjectPose();
    const Vector3& Position() const { return _pose.position; }
    const Quaternion& Rotation() const { return _pose.rotation; }
    void SetPose(const Vector3& position, const Quaternion& rotation, bool asMovement);

    /// Bullet's body, built anew when something about it has changed.
    btRigidBody& Bullet();
    /// Where that body stands in the object.
    const btTransform& Frame() const { return _frame; }
    void Rebuild();
    void Stop();

    /// Puts the object where the simulation has brought the body.
    void WritePose();
    /// Puts it on its way between the last two steps.
    void Interpolate(float fraction);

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
    void Build();

    Rigidbody& _owner;
    std::vector<Shape*> _shapes;
    Pose _pose;
    Pose _previous;
    Pose _written;                 ///< to the object, so that moves by others can be told apart
    btVector3 _velocity{0, 0, 0};  ///< that the next build starts with
    btVector3 _spin{0, 0, 0};

    btTransform _frame;                        ///< where Bullet's body, its centre of mass, stands in the object
    std::unique_ptr<btCollisionShape> _whole;  ///< unless a single collider is all
    std::unique_ptr<btRigidBody, Remover> _bullet;
    int _layer = 0;
};

}  // namespace engine::physics
