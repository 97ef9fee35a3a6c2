/*
 * Keeps a tree of collider bounds in line with the scene, answers box and sweep queries from it,
 * and hooks physics into the frame loop. A Shape links itself to its object and the tree when it
 * is built, and unlinks itself when destroyed. Moves are applied in batches: Sync has the bodies
 * and shapes of all moved objects read their new poses, so queries see a move only after it.
 * Shape::Update also decides whether a shape is part of a body or stands alone in the simulation.
 */
#include "engine/physics/internal/World.h"

#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/physics/internal/Body.h"
#include "engine/physics/internal/BulletMath.h"
#include "engine/physics/internal/Simulation.h"
#include "engine/physics/internal/Triggers.h"

#include <BulletCollision/CollisionDispatch/btCollisionObject.h>
#include <BulletCollision/CollisionShapes/btCollisionShape.h>

#include <algorithm>

namespace engine::physics {

namespace {

// A shape may move this far before it is reinserted into the tree.
constexpr float slack = 0.05f;

struct Collect : btDbvt::ICollide {
    explicit Collect(World::Found& found) : found(found) {}
    void Process(const btDbvtNode* leaf) override { found.push_back(static_cast<Shape*>(leaf->data)); }
    World::Found& found;
};

void Interpolate(bool kinematic) {
    for (Body* body : World::Get().Bodies()) {
        if (body->IsKinematic() == kinematic) body->Interpolate(Time::PhysicsFraction());
    }
}

// By age, since ids count up. FindGuests needs this order for its merge, and it keeps results
// independent of the tree's layout.
void Order(World::Found& found) { std::ranges::sort(found, {}, &Shape::id); }

}  // namespace

// One NaN or infinity anywhere makes the whole sum NaN or infinite, so a single test covers all
// seven numbers.
bool IsFinite(const SceneObject& object) {
    const Vector3& p = object.Position();
    const Quaternion& r = object.Rotation();
    return std::isfinite(p.x + p.y + p.z + r.x + r.y + r.z + r.w);
}

World::World() {
    FrameLoop::Add("PhysicsStep", {"Simulation", [] { Simulation::Get().Step(Time::FixedDelta()); }}, "Waits");
    FrameLoop::Add("PhysicsStep",
                   {"Contacts",
                    [] {
                        Simulation::Get().TellCollisions();
                        TellTriggers();
                    }},
                   "Waits");
    FrameLoop::Add("PhysicsStep",
                   {"Arrivals",
                    [] {
                        for (Body* body : Get().Bodies()) body->Arrive();
                    }},
                   "OnPhysicsStep");
    // Before the updates, so that shots meet what the player sees.
    FrameLoop::Add("Start", {"KinematicBodies", [] { Interpolate(true); }}, "OnStart");
    FrameLoop::Add("Animation", {"Bodies", [] { Interpolate(false); }});
}

World& World::Get() {
    static auto& world = *new World;
    return world;
}

// Grows the table on demand, so a returned reference lasts only until a call for a slot beyond the
// end.
World::Place& World::PlaceOf(const SceneObject& object) {
    if (object.Slot() >= _places.size()) _places.resize(object.Slot() + 1);
    return _places[object.Slot()];
}

void World::Track(SceneObject& object) {
    Place& place = PlaceOf(object);
    object.TrackMoves(place.shapes || place.body);
}

Body* World::BodyOf(const SceneObject& object) const {
    return object.Slot() < _places.size() ? _places[object.Slot()].body : nullptr;
}

Body* World::FindBody(const SceneObject& object) const {
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        if (Body* body = BodyOf(*above)) return body;
    }
    return nullptr;
}

void World::UpdateBelow(const SceneObject& object) {
    for (Shape* shape = PlaceOf(object).shapes; shape; shape = shape->nextOnObject) shape->Update(false);
    for (const SceneObject* child : object.Children()) UpdateBelow(*child);
}

void World::Sync() {
    auto& listed = Transform::MovedObjects();
    if (listed.empty()) return;
    // Leaves an empty list behind: moves recorded while the updates run wait there for the next
    // call.
    _moved.swap(listed);
    for (SceneObject* object : _moved) {
        Place place = PlaceOf(*object);
        if (place.body) place.body->TakeObjectPose();
        for (Shape* shape = place.shapes; shape; shape = shape->nextOnObject) shape->Update(false);
    }
    _moved.clear();
}

void World::FindNear(const glm::dvec3& center, const glm::dvec3& extents, Found& found) const {
    found.clear();
    Collect collect(found);
    _tree.collideTV(_tree.m_root, btDbvtVolume::FromCE(ToBullet(center), ToBullet(extents)), collect);
    Order(found);
}

// Casts a ray against boxes grown by `radius` on each side, which amounts to sweeping a box of
// that half size. `direction` must have length 1 for `length` to be a distance. A direction.x of
// -0.5 gives an inverse of -2 and a sign of 1, so the upper x side of a box is taken as the near
// one.
void World::FindAlong(const glm::dvec3& from, const glm::dvec3& direction, double length, double radius,
                      Found& found) const {
    found.clear();
    Collect collect(found);
    btVector3 inverse, reach(1, 1, 1);
    unsigned signs[3];
    for (int i = 0; i < 3; ++i) {
        // A large finite number instead of infinity, which times a zero distance would give NaN.
        inverse[i] = direction[i] == 0 ? BT_LARGE_FLOAT : btScalar(1 / direction[i]);
        signs[i] = inverse[i] < 0;
    }
    reach *= btScalar(radius + 1e-3);
    static auto& stack = *new btAlignedObjectArray<const btDbvtNode*>;
    _tree.rayTestInternal(_tree.m_root, ToBullet(from), ToBullet(from), inverse, signs, btScalar(length), -reach, reach,
                          stack, collect);
}

Shape::Shape(Collider& collider)
    : collider(collider), object(collider.Object()), id(++World::Get()._lastId), isTrigger(collider.isTrigger) {
    World& world = World::Get();
    World::Place& place = world.PlaceOf(object);
    nextOnObject = std::exchange(place.shapes, this);
    if (isTrigger) world._triggers.push_back(this);
    // Track reads the list of shapes, so it must follow the linking, as it follows the unlinking
    // in the destructor.
    world.Track(object);
    Update(true);
}

Shape::~Shape() {
    World& world = World::Get();
    if (body) body->Remove(*this);
    if (fixed) Simulation::Get().Remove(*this);
    if (isTrigger) {
        LeaveBehind(*this);
        std::erase(world._triggers, this);
    }
    Shape** link = &world.PlaceOf(object).shapes;
    while (*link != this) link = &(*link)->nextOnObject;
    *link = nextOnObject;
    world._tree.remove(leaf);
    world.Track(object);
    // Makes the next trigger pass run even if nothing moves, so that exits caused by this removal
    // are told.
    world.hasChanged = true;
}

Shape* Shape::Of(const Ref<Collider>& collider, uint32_t id) {
    Shape* shape = collider ? collider->_shape.get() : nullptr;
    return shape && shape->id == id ? shape : nullptr;
}

void Shape::Update(bool reshaped) {
    World& world = World::Get();
    bool isFinite = IsFinite(object);
    // A shape keeps its last good pose when the transform turns bad. A new one starts at the
    // origin instead, so that it still gets a leaf.
    if (leaf && !isFinite) return;
    reshaped |= scale != object.WorldScale();
    scale = object.WorldScale();
    convex = isFinite ? collider.At(object.Position(), object.Rotation()) : collider.At(Zero, Identity);
    auto [center, extents] = convex.Bounds();
    btDbvtVolume box = btDbvtVolume::FromCE(ToBullet(center), ToBullet(extents));
    if (leaf) {
        // The tree keeps the old box while the new one fits inside it, and otherwise stores the
        // new one grown by the slack. Its boxes can therefore be larger than the shapes, and
        // queries return candidates that still need measuring.
        world._tree.update(leaf, box, slack);
    } else {
        leaf = world._tree.insert(box, this);
    }
    changedIn = world.round;
    world.hasChanged = true;

    Body* above = world.FindBody(object);
    // The nearest body can differ from the last time. A shape that leaves its body and finds no
    // other is placed as a fixed one below, unless it is a trigger.
    if (above != body) {
        if (body) body->Remove(*this);
        if (fixed) Simulation::Get().Remove(*this);
        body = above;
        if (body) body->Add(*this);
    } else if (body) {
        body->TakePartPose(*this, reshaped);
    }
    if (!body && !isTrigger) Simulation::Get().Place(*this, reshaped);
}

}  // namespace engine::physics
