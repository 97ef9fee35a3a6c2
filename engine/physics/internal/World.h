// Every collider that is switched on, as queries see it: its shape in the world, in a tree of boxes.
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

/// Whether an object stands somewhere at all: one bad number must not spoil the world.
bool IsFinite(const SceneObject& object);

struct Shape {
    explicit Shape(Collider& collider);
    ~Shape();

    /// The shape of a collider; none when that was switched off since it had this id.
    static Shape* Of(const Ref<Collider>& collider, uint32_t id);

    /// Takes over where its object stands now, and, when it is reshaped, also the collider's measures.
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
    uint32_t changedIn = 0;  ///< the round of trigger tests that has to look at it

    // What the simulation knows it as; nothing for a trigger
    std::unique_ptr<btCollisionShape> solid;
    std::unique_ptr<btCollisionObject> fixed;  ///< unless it is a part of a body
    int fixedLayer = 0;
    btTransform inBody;  ///< where it stands in its body's object

    /// Who is in this trigger, by id. Of two triggers only the older one lists the other.
    struct Guest {
        uint32_t id;
        Ref<Collider> collider;
    };
    std::vector<Guest> inside;
};

class World {
public:
    static World& Get();

    /// Takes over what has moved since the last call.
    void Sync();

    // The shapes whose boxes meet a box, or a box on its way, in their order
    using Found = std::vector<Shape*>;
    void FindNear(const glm::dvec3& center, const glm::dvec3& extents, Found& found) const;
    void FindAlong(const glm::dvec3& from, const glm::dvec3& direction, double length, double radius,
                   Found& found) const;

    const std::vector<Shape*>& Triggers() const { return _triggers; }
    /// Each before those on the objects below it.
    const std::vector<Body*>& Bodies() const { return _bodies; }
    void UpdateBelow(const SceneObject& object);
    /// The body on this very object.
    Body* BodyOf(const SceneObject& object) const;
    /// The body of this object or of the nearest one above.
    Body* FindBody(const SceneObject& object) const;

    uint32_t round = 1;
    bool hasChanged = false;  ///< since the last round of trigger tests

private:
    World();
    friend struct Shape;
    friend class Body;

    /// What hangs on one object, found by its slot.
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
