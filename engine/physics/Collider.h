// The shapes that queries, bodies and the character collide with. A collider follows its object, in the object's local
// space and scale; an object may have several. A trigger blocks nothing, but reports overlaps.
#pragma once

#include "engine/scene/SceneObject.h"

#include <memory>
#include <vector>

namespace engine {

class Rigidbody;

namespace physics {
struct Convex;
struct Shape;
}  // namespace physics

/// An axis-aligned bounding box.
struct Bounds {
    Vector3 center{0};
    Vector3 extents{0};  ///< half its size
};

class Collider : public Component {
public:
    // Set by the scene; read when the collider is enabled
    bool isTrigger = false;
    float friction = 0.6f;    ///< a contact uses the mean of both
    float bounciness = 0.0f;  ///< a contact uses the larger of both

    Collider();
    ~Collider() override;

    const Vector3& Center() const { return _center; }
    void SetCenter(const Vector3& center);

    Bounds WorldBounds() const;
    /// The nearest body on its object or an ancestor. Null while the collider is disabled.
    Ref<Rigidbody> AttachedRigidbody() const;

    void OnEnable() override;
    void OnDisable() override;

protected:
    /// Applies changed dimensions.
    void Reshape();
    physics::Convex At(const Vector3& position, const Quaternion& rotation) const;

private:
    friend class Physics;
    friend struct physics::Shape;

    /// Its shape around its centre, at this scale.
    virtual physics::Convex Form(const Vector3& scale) const = 0;

    Vector3 _center{0};
    std::unique_ptr<physics::Shape> _shape;  ///< while enabled
};

class BoxCollider : public Collider {
public:
    const Vector3& Size() const { return _size; }
    void SetSize(const Vector3& size);

private:
    physics::Convex Form(const Vector3& scale) const override;
    Vector3 _size{1};
};

class SphereCollider : public Collider {
public:
    float Radius() const { return _radius; }
    void SetRadius(float radius);

private:
    physics::Convex Form(const Vector3& scale) const override;
    float _radius = 0.5f;
};

/// Upright in its object's space.
class CapsuleCollider : public Collider {
public:
    float Radius() const { return _radius; }
    /// From end to end, both caps included.
    float Height() const { return _height; }
    void SetRadius(float radius);
    void SetHeight(float height);

private:
    physics::Convex Form(const Vector3& scale) const override;
    float _radius = 0.5f;
    float _height = 2;
};

/// The convex hull of a few points, such as a ramp. Concave shapes are built from several.
class ConvexCollider : public Collider {
public:
    const std::vector<Vector3>& Points() const { return _points; }
    void SetPoints(std::vector<Vector3> points);

private:
    physics::Convex Form(const Vector3& scale) const override;
    std::vector<Vector3> _points;
    mutable std::vector<Vector3> _scaled;
};

}  // namespace engine
