/*
 * Carries poses between a scene object and a Bullet body that is built on demand. Changes of
 * colliders, layer or mode just discard the Bullet body and save its velocities; the next call of
 * Bullet() builds it again. Three poses are kept: the current one, the one a step earlier, and the
 * one last written to the object. WritePose and Interpolate move the object through Write, which
 * records the result, so that TakeObjectPose can tell moves by other code from the body's own.
 */
#include "engine/physics/internal/Body.h"

#include "engine/physics/internal/BulletMath.h"
#include "engine/physics/internal/Simulation.h"

#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <BulletCollision/CollisionShapes/btCompoundShape.h>
#include <BulletCollision/CollisionShapes/btEmptyShape.h>
#include <BulletDynamics/Dynamics/btRigidBody.h>

#include <algorithm>

namespace engine::physics {

namespace {

btTransform PoseAt(const Vector3& position, const Quaternion& rotation) {
    return btTransform(btQuaternion(rotation.x, rotation.y, rotation.z, rotation.w), ToBullet(position));
}

btTransform PoseOf(const SceneObject& object) { return PoseAt(object.Position(), object.Rotation()); }

// Compares the origins and all nine numbers of the bases by their largest difference: a shift of
// 0.0005 passes as unmoved, one of 0.002 doesn't.
bool IsNear(const btTransform& a, const btTransform& b) {
    constexpr btScalar tolerance = 1e-3f;
    btVector3 difference = (a.getOrigin() - b.getOrigin()).absolute();
    for (int i = 0; i < 3; ++i) difference.setMax((a.getBasis()[i] - b.getBasis()[i]).absolute());
    return difference[difference.maxAxis()] < tolerance;
}

// Bullet sweeps a body that moves farther than the threshold in one step. A box 0.2 thick is swept
// from 0.1 on, with a sphere of radius 0.08, which is thinner than the box itself.
void SweepWhenFast(btRigidBody& body) {
    btVector3 low, high;
    body.getCollisionShape()->getAabb(btTransform::getIdentity(), low, high);
    const btScalar thinnest = (high - low)[(high - low).minAxis()];
    body.setCcdMotionThreshold(thinnest / 2);
    body.setCcdSweptSphereRadius(thinnest * 0.4f);
}

}  // namespace

void Body::Remover::operator()(btRigidBody* body) const {
    // Removing the body also disconnects its joints, which refer to it, so this has to come before
    // the delete.
    Simulation::Get().Remove(*body);
    delete body;
}

Body::Body(Rigidbody& owner) : _owner(owner) {
    SceneObject& object = owner.Object();
    _pose = _previous = _written = {object.Position(), object.Rotation()};
    World& world = World::Get();
    // Inserted ahead of the first body below it in the hierarchy. Writing a parent's pose drags
    // its children along, so ancestors have to be written first.
    const auto isBelow = [&](const Body* other) { return other->Owner().Object().IsBelow(object); };
    world._bodies.insert(std::ranges::find_if(world._bodies, isBelow), this);
    world.PlaceOf(object).body = this;
    world.Track(object);
    // Colliders that were enabled before their body.
    world.UpdateBelow(object);
}

Body::~Body() {
    World& world = World::Get();
    world.PlaceOf(_owner.Object()).body = nullptr;
    world.Track(_owner.Object());
    std::erase(world._bodies, this);
    // Runs over a copy, since Remove erases from _shapes.
    for (Shape* shape : std::vector(_shapes)) shape->Update(false);
}

void Body::Add(Shape& shape) {
    _shapes.push_back(&shape);
    Rebuild();
}

void Body::Remove(Shape& shape) {
    // The Bullet body still uses the solid that is freed below, so it goes first.
    Rebuild();
    std::erase(_shapes, &shape);
    shape.solid.reset();
}

void Body::TakePartPose(Shape& shape, bool reshaped) {
    if (shape.isTrigger || !_bullet) return;
    // What counts is the part's pose relative to the object. A collider that merely travels along
    // with its object leaves the Bullet body as it is.
    if (!reshaped && IsNear(PoseOf(_owner.Object()).inverseTimes(ToBullet(shape.convex)), shape.inBody)) return;
    Rebuild();
}

void Body::TakeObjectPose() {
    const SceneObject& object = _owner.Object();
    Pose now{object.Position(), object.Rotation()};
    // A pose equal to the last written one is the body's own doing, for example an interpolated
    // one, and mustn't be taken for a teleport.
    if (now == _written || !IsFinite(object)) return;
    SetPose(now.position, now.rotation, false);
}

void Body::SetPose(const Vector3& position, const Quaternion& rotation, bool asMovement) {
    _pose = {position, rotation};
    // A movement keeps the earlier pose, so that Interpolate can glide from there. A teleport sets
    // both and leaves nothing to glide through.
    if (!asMovement) _previous = _pose;
    Write(_pose);
    if (!_bullet) return;
    _bullet->setWorldTransform(PoseAt(position, rotation) * _frame);
    // Bullet derives a kinematic body's push velocity from the difference of the two transforms.
    if (!asMovement) _bullet->setInterpolationWorldTransform(_bullet->getWorldTransform());
    _bullet->activate(true);
}

void Body::Write(const Pose& pose) {
    SceneObject& object = _owner.Object();
    object.SetPose(pose.position, pose.rotation);
    // Read back instead of copied, because the object may return slightly different numbers than
    // it was given. Comparing with the input would then look like a move by other code.
    _written = {object.Position(), object.Rotation()};
}

/// Whether a dynamic ancestor body moved its object. It must then restore the object's pose, even while at rest.
bool Body::IsDragged() const {
    const SceneObject& object = _owner.Object();
    if (!object.Parent() || Pose{object.Position(), object.Rotation()} == _written) return false;
    const Body* above = World::Get().FindBody(*object.Parent());
    return above && !above->IsKinematic();
}

/// Whether a kinematic body is drawn on its way to where MoveTo has put it, and no other code has moved it since.
bool Body::IsGliding() const {
    const SceneObject& object = _owner.Object();
    return IsKinematic() && _previous != _pose && Pose{object.Position(), object.Rotation()} == _written;
}

void Body::Arrive() {
    if (!IsGliding()) return;
    _previous = _pose;
    Write(_pose);
}

void Body::WritePose() {
    if (IsKinematic() || !_bullet) return;
    bool rests = !_bullet->isActive();
    // A body that falls asleep is written once more, which makes both poses equal. After that, it
    // writes again only when an ancestor drags it.
    if (rests && _previous == _pose && !IsDragged()) return;
    _previous = _pose;
    if (!rests) {
        // Leads from the centre of mass back to the object: with a frame at height 1 and no
        // rotation, a Bullet body at height 5 puts the object at 4.
        btTransform pose = _bullet->getWorldTransform() * _frame.inverse();
        btQuaternion turn = pose.getRotation();
        _pose.position = FromBullet(pose.getOrigin());
        // The engine's quaternion takes w first, Bullet's takes it last.
        _pose.rotation = {turn.w(), turn.x(), turn.y(), turn.z()};
    }
    Write(_pose);
}

void Body::Interpolate(float fraction) {
    if (!_owner.IsInterpolated()) return;
    if (IsKinematic() ? !IsGliding() : _previous == _pose && !IsDragged()) return;
    // Between heights 2 and 4, a fraction of 0.25 draws the object at 2.5. _pose stays at 4, so
    // the simulation isn't affected.
    Write({Lerp(_previous.position, _pose.position, fraction), Slerp(_previous.rotation, _pose.rotation, fraction)});
}

btRigidBody& Body::Bullet() {
    // Bullet takes the layer when a body is added, so a new layer needs a new body. References
    // from earlier calls dangle after that.
    if (_bullet && _layer != _owner.Object().Layer()) Rebuild();
    if (!_bullet) Build();
    return *_bullet;
}

void Body::Rebuild() {
    // A second call before the next build keeps the velocities that the first one saved.
    if (!_bullet) return;
    _velocity = _bullet->getLinearVelocity();
    _spin = _bullet->getAngularVelocity();
    _bullet.reset();
}

void Body::Stop() {
    Rebuild();
    // Has to follow Rebuild, which has just saved the old velocities for the next build.
    _velocity = _spin = btVector3(0, 0, 0);
    _previous = _pose;  // what freezes in flight doesn't glide on
}

void Body::Build() {
    // The previous form can be freed here because Build runs only while there is no Bullet body to
    // use it.
    _whole.reset();
    std::vector<Shape*> solids;
    btVector3 middle(0, 0, 0);
    btTransform object = PoseOf(_owner.Object());
    for (Shape* shape : _shapes) {
        if (shape->isTrigger) continue;
        shape->solid = MakeSolid(*shape);
        // Its faces, to lie on those of hulls. What is kinematic lies on nothing.
        if (!IsKinematic() && shape->solid->getShapeType() == BOX_SHAPE_PROXYTYPE) {
            static_cast<btBoxShape&>(*shape->solid).initializePolyhedralFeatures();
        }
        shape->inBody = object.inverseTimes(ToBullet(shape->convex));
        middle += shape->inBody.getOrigin();
        solids.push_back(shape);
    }

    btCollisionShape* form;
    if (solids.size() == 1) {
        form = solids[0]->solid.get();
        // A lone solid serves as the form directly, so the body's frame is that of the collider.
        _frame = solids[0]->inBody;
    } else if (solids.empty()) {
        _whole = std::make_unique<btEmptyShape>();
        form = _whole.get();
        _frame.setIdentity();
    } else {
        auto compound = std::make_unique<btCompoundShape>(false, int(solids.size()));
        // The plain mean of the parts' origins, whatever their sizes, serves as centre of mass.
        // Parts at x = 0 and x = 2 give a frame at 1 and children at -1 and 1.
        _frame = btTransform(btMatrix3x3::getIdentity(), middle / btScalar(solids.size()));
        for (Shape* shape : solids) compound->addChildShape(_frame.inverseTimes(shape->inBody), shape->solid.get());
        form = compound.get();
        _whole = std::move(compound);
    }

    // To Bullet, zero mass means immovable. The lower bound keeps a dynamic body with a mass of 0
    // from becoming static.
    btScalar mass = IsKinematic() ? 0 : std::max(_owner.mass, 1e-3f);
    btVector3 inertia(mass, mass, mass);
    // Bullet's empty shape can't calculate an inertia, so a body without solids keeps the mass on
    // each axis.
    if (!solids.empty() && mass > 0) form->calculateLocalInertia(mass, inertia);
    btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, form, inertia);
    // Starts from _pose, because the object itself may be drawn somewhere between two steps.
    info.m_startWorldTransform = PoseAt(_pose.position, _pose.rotation) * _frame;
    info.m_linearDamping = _owner.drag;
    info.m_angularDamping = _owner.angularDrag;
    if (!solids.empty()) {
        // Bullet has one friction and one restitution per body, so the first solid speaks for the
        // others.
        info.m_friction = solids[0]->collider.friction;
        info.m_restitution = solids[0]->collider.bounciness;
    }
    _bullet.reset(new btRigidBody(info));
    _layer = _owner.Object().Layer();

    // Adding a body to the world gives it gravity unless this flag is set, so it has to be set
    // before Add.
    if (!_owner.usesGravity) _bullet->setFlags(_bullet->getFlags() | BT_DISABLE_WORLD_GRAVITY);
    if (IsKinematic()) {
        // Replaces the static flag that Bullet has set because of the zero mass.
        _bullet->setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
    } else {
        _bullet->setLinearVelocity(_velocity);
        _bullet->setAngularVelocity(_spin);
        // Bullet sweeps only convex shapes: a compound could fly through a wall.
        if (solids.size() == 1) SweepWhenFast(*_bullet);
    }
    Simulation::Get().Add(*_bullet, _layer);
}

}  // namespace engine::physics
