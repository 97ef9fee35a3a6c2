// Every enabled collider as queries see it: its world-space shape, in an AABB tree.
#pragma once

#include "engine/physics/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/physics/internal/Convex.h"

#include <BulletCollision/BroadphaseCollision/btDbvt.h>
#include <LinearMath/btTransform.h>

#include <memory>
#include <vector>

class btCollisionObject;
class btCollisionShape;

namespace engine::physics {

class Body;

/// Whether an object's transform is finite: one bad number must not corrupt the world.
bool IsFinite(const SceneObject& object);
inline bool IsFinite(const Vector3& v) { return std::isfinite(v.x + v.y + v.z); }

struct Shape {
    explicit Shape(Collider& collider);
    ~Shape();

    /// The shape of a collider; null if the collider has been disabled since it had this id.
    static Shape* Of(const Ref<Collider>& collider, uint32_t id);

    /// Reads its object's current pose and, if `reshaped`, the collider's dimensions.
    void Update(bool reshaped);
    int Layer() const { return object.Layer(); }

    Collider& collider;
    SceneObject& object;
    const uint32_t id;  ///< counts up, so it also gives the order
    const bool isTrigger;
    Convex convex;
    Vector3 scale{0};
    btDbvtNode* leaf = nullptr;
    Shape* nextOnObject = nullptr;
    Body* body = nullptr;    ///< that it is a part of
    uint32_t changedIn = 0;  ///< the trigger pass that must recheck it

    // Its Bullet objects; null for a trigger
    std::unique_ptr<btCollisionShape> solid;
    std::unique_ptr<btCollisionObject> fixed;  ///< unless it is a part of a body
    int fixedLayer = 0;
    btTransform inBody;  ///< its transform in its body's object

    /// The shapes inside this trigger, by id. Of two triggers only the older one lists the other.
    struct Guest {
        uint32_t id;
        Ref<Collider> collider;
    };
    std::vector<Guest> inside;
};

class World {
public:
    static World& Get();

    /// Applies the moves since the last call.
    void Sync();

    // The shapes whose bounds overlap a box or a swept box, in order
    using Found = std::vector<Shape*>;
    void FindNear(const glm::dvec3& center, const glm::dvec3& extents, Found& found) const;
    void FindAlong(const glm::dvec3& from, const glm::dvec3& direction, double length, double radius,
                   Found& found) const;

    const std::vector<Shape*>& Triggers() const { return _triggers; }
    /// Parents before their descendants.
    const std::vector<Body*>& Bodies() const { return _bodies; }
    void UpdateBelow(const SceneObject& object);
    /// The body on this very object.
    Body* BodyOf(const SceneObject& object) const;
    /// The body of this object or of the nearest ancestor that has one.
    Body* FindBody(const SceneObject& object) const;

    uint32_t round = 1;
    bool hasChanged = false;  ///< since the last trigger pass

private:
    World();
    friend struct Shape;
    friend class Body;

    /// What is attached to one object, indexed by its slot.
    struct Place {
        Shape* shapes = nullptr;
        Body* body = nullptr;
    };
    Place& PlaceOf(const SceneObject& object);
    void Track(SceneObject& object);

    btDbvt _tree;
    std::vector<Place> _places;
    std::vector<Shape*> _triggers;
    std::vector<Body*> _bodies;
    uint32_t _lastId = 0;
    std::vector<SceneObject*> _moved;
};

}  // namespace engine::physics
