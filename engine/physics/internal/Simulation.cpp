/*
 * Owns the Bullet world and advances it by one step per call. Shapes enter it as static objects
 * through Place, bodies through Add, and a user pointer leads from each solid back to its Shape.
 * Step syncs the scene, has the bodies build what changed, connects joints, runs Bullet and writes
 * the poses back. TellCollisions compares the contacts with the pairs remembered from its previous
 * call and reports the new ones. Since bodies are rebuilt at times, joints are kept as links whose
 * constraints can be dropped and made again.
 */
#include "engine/physics/internal/Simulation.h"

#include "engine/physics/internal/Body.h"
#include "engine/physics/internal/BulletMath.h"
#include "engine/physics/internal/Listeners.h"

#include <btBulletDynamicsCommon.h>

#include <algorithm>

namespace engine::physics {

namespace {

/// Bullet skips pairs without a dynamic body.
struct MovingPairs : btOverlapFilterCallback {
    // Both objects' masks have to admit the other's group, and at least one has to be dynamic.
    // Kinematic ones count as not moving, since contacts can't push them.
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
        auto moves = [](btBroadphaseProxy* proxy) {
            return !static_cast<btCollisionObject*>(proxy->m_clientObject)->isStaticOrKinematicObject();
        };
        return (a->m_collisionFilterGroup & b->m_collisionFilterMask) &&
               (b->m_collisionFilterGroup & a->m_collisionFilterMask) && (moves(a) || moves(b));
    }
};

/// Sweeps fast bodies up to what they would tunnel through, keeping their speed for the bounce: Bullet's predictive
/// contacts would take away half of it.
struct DynamicsWorld : btDiscreteDynamicsWorld {
    using btDiscreteDynamicsWorld::btDiscreteDynamicsWorld;
    void createPredictiveContacts(btScalar) override {}

    // A box pivoting on a corner may move its centre towards the floor. The sweep then freezes its position and
    // rotation, and the next step repeats this. Clearing its spin lets the contact push it back instead. Beside an
    // edge, the contact lets it pass while the sweep still stops it: in the second such step it bounces back.
    void integrateTransforms(btScalar seconds) override {
        // Positions from before the move show afterwards which swept bodies got nowhere.
        _before.clear();
        for (int i = 0; i < m_nonStaticRigidBodies.size(); ++i) {
            _before.push_back(m_nonStaticRigidBodies[i]->getCenterOfMassPosition());
        }
        btDiscreteDynamicsWorld::integrateTransforms(seconds);
        for (int i = 0; i < m_nonStaticRigidBodies.size(); ++i) {
            btRigidBody& body = *m_nonStaticRigidBodies[i];
            // Below 1 when the sweep cut this step's motion short.
            const bool wasSwept = body.getHitFraction() < 1;
            const bool isStuck = wasSwept && body.getCenterOfMassPosition().distance(_before[i]) < 1e-3f;
            const bool wasStuck = body.getUserIndex() == 1;
            if (isStuck) body.setAngularVelocity({0, 0, 0});
            // In the second stuck step in a row, 4 m/s with a restitution of 0.5 become 2 m/s the
            // other way; without restitution the body stops.
            if (isStuck && wasStuck) body.setLinearVelocity(body.getLinearVelocity() * -body.getRestitution());
            // Carries the result over to the next step. A newly built body starts with Bullet's
            // default of -1, which counts as not stuck.
            body.setUserIndex(isStuck);
        }
    }

    std::vector<btVector3> _before;
};

// The index selects a child of a compound and is ignored for a lone solid. Works for shapes from
// MakeSolid, which sets the user pointer.
Shape& PartOf(const btCollisionObject* object, int index) {
    const btCollisionShape* shape = object->getCollisionShape();
    if (shape->isCompound()) shape = static_cast<const btCompoundShape*>(shape)->getChildShape(index);
    return *static_cast<Shape*>(shape->getUserPointer());
}

}  // namespace

std::unique_ptr<btCollisionShape> MakeSolid(Shape& shape) {
    const Convex& convex = shape.convex;
    // Bullet rounds edges by its margin; the usual one is visible on a grenade.
    constexpr btScalar margin = 0.005f;
    std::unique_ptr<btCollisionShape> solid;
    if (!convex.points.empty()) {
        auto hull = std::make_unique<btConvexHullShape>();
        // False puts off the bounds, which are then calculated once for all points.
        for (const Vector3& point : convex.points) hull->addPoint(ToBullet(point), false);
        hull->recalcLocalAabb();
        hull->setMargin(margin);
        hull->initializePolyhedralFeatures();  // or a box would touch it at one point at a time, and never rest
        solid = std::move(hull);
    } else if (convex.radius == 0) {
        solid = std::make_unique<btBoxShape>(ToBullet(convex.half));
        solid->setMargin(margin);
    } else if (convex.half.y == 0) {
        solid = std::make_unique<btSphereShape>(btScalar(convex.radius));
    } else {
        // Bullet's height excludes the caps: a half height of 0.5 and a radius of 0.3 give a
        // cylinder of height 1 and a capsule 1.6 tall.
        solid = std::make_unique<btCapsuleShape>(btScalar(convex.radius), btScalar(convex.half.y * 2));
    }
    // PartOf reads this back for each contact, so the Shape has to outlive its solid and stay at
    // its address.
    solid->setUserPointer(&shape);
    return solid;
}

// The Bullet world keeps plain pointers to these, so they have to live as long as it does. The
// dispatcher uses the configuration, which therefore comes first.
struct Simulation::Parts {
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    MovingPairs pairs;
};

Simulation& Simulation::Get() {
    // Never freed, so that bodies and colliders destroyed while the program exits can still remove
    // themselves.
    static auto& simulation = *new Simulation;
    return simulation;
}

Simulation::Simulation() : _parts(std::make_unique<Parts>()) {
    _world = std::make_unique<DynamicsWorld>(&_parts->dispatcher, &_parts->broadphase, &_parts->solver,
                                             &_parts->configuration);
    // Bullet then updates the bounds of active objects only, which is why Place updates those of a
    // moved collider itself.
    _world->setForceUpdateAllAabbs(false);
    _world->getPairCache()->setOverlapFilterCallback(&_parts->pairs);
    // These callbacks are global to Bullet. Friction is the mean, so 0.2 on 0.6 gives 0.4, where
    // Bullet's own product would give 0.12.
    gCalculateCombinedFrictionCallback = [](const btCollisionObject* a, const btCollisionObject* b) {
        return (a->getFriction() + b->getFriction()) / 2;
    };
    // A grenade bounces on any ground, which has no bounciness of its own.
    gCalculateCombinedRestitutionCallback = [](const btCollisionObject* a, const btCollisionObject* b) {
        return std::max(a->getRestitution(), b->getRestitution());
    };
}

void Simulation::Place(Shape& shape, bool reshaped) {
    // A plain move needs just a new transform and new bounds. A new layer means adding the object
    // again, because Bullet takes group and mask at that point.
    if (shape.fixed && !reshaped && shape.fixedLayer == shape.Layer()) {
        shape.fixed->setWorldTransform(ToBullet(shape.convex));
        _world->updateSingleAabb(shape.fixed.get());
        return;
    }
    // Has to leave the world before the next line frees the solid it uses.
    if (shape.fixed) _world->removeCollisionObject(shape.fixed.get());
    shape.solid = MakeSolid(shape);
    shape.fixed = std::make_unique<btCollisionObject>();
    shape.fixed->setCollisionShape(shape.solid.get());
    shape.fixed->setWorldTransform(ToBullet(shape.convex));
    shape.fixed->setCollisionFlags(btCollisionObject::CF_STATIC_OBJECT);
    // Asleep, it is passed over when Bullet updates bounds each step.
    shape.fixed->setActivationState(ISLAND_SLEEPING);
    shape.fixed->setFriction(shape.collider.friction);
    shape.fixed->setRestitution(shape.collider.bounciness);
    shape.fixedLayer = shape.Layer();
    // Each layer is one bit: layer 3 becomes group 8. The mask holds the bits of the layers it
    // collides with.
    _world->addCollisionObject(shape.fixed.get(), int(1u << shape.fixedLayer),
                               int(Layers::CollidingWith(shape.fixedLayer)));
}

void Simulation::Remove(Shape& shape) {
    // Expects a shape that Place has added. The object goes before the solid it points to.
    _world->removeCollisionObject(shape.fixed.get());
    shape.fixed.reset();
    shape.solid.reset();
    // Something may have been resting on it.
    for (int i = 0; i < _world->getNonStaticRigidBodies().size(); ++i) _world->getNonStaticRigidBodies()[i]->activate();
}

void Simulation::Add(btRigidBody& body, int layer) {
    _world->addRigidBody(&body, int(1u << layer), int(Layers::CollidingWith(layer)));
}

void Simulation::Remove(btRigidBody& body) {
    // A constraint refers to both its bodies, so it has to go before either does. The link stays,
    // and Connect makes a new constraint in the next step.
    for (Link& link : _links) {
        const btTypedConstraint* held = link.constraint.get();
        if (held && (&held->getRigidBodyA() == &body || &held->getRigidBodyB() == &body)) Disconnect(link);
    }
    _world->removeRigidBody(&body);
}

void Simulation::Add(const Joint& joint) {
    if (!joint.connectedBody) return;
    const SceneObject& other = joint.connectedBody->Object();
    // The joint's position in the space of the connected object, taken now. Constraints made later
    // use it too, however far the bodies have drifted by then.
    _links.push_back(
        {&joint, glm::inverse(other.Rotation()) * (joint.Object().Position() - other.Position()), nullptr});
}

void Simulation::Remove(const Joint& joint) {
    const auto link = std::ranges::find(_links, &joint, &Link::joint);
    // Joints without a connected body were not added, so not finding one is normal.
    if (link == _links.end()) return;
    Disconnect(*link);
    _links.erase(link);
}

void Simulation::Connect(Link& link) {
    const Joint& joint = *link.joint;
    if (link.constraint || !joint.connectedBody) return;
    Body* trunk = World::Get().BodyOf(joint.connectedBody->Object());
    Body* limb = World::Get().BodyOf(joint.Object());
    // Tried again each step, so a joint takes hold as soon as both bodies exist and one of them is
    // dynamic.
    if (!trunk || !limb || (trunk->IsKinematic() && limb->IsKinematic())) return;

    // Bullet wants the anchor relative to each centre of mass. For the limb it is the object's own
    // origin, hence the plain inverse of its frame. Step has built the bodies before this, so the
    // frames are up to date.
    const btTransform anchor(btMatrix3x3::getIdentity(), ToBullet(link.anchor));
    auto constraint = std::make_unique<btGeneric6DofSpring2Constraint>(
        trunk->Bullet(), limb->Bullet(), trunk->Frame().inverseTimes(anchor), limb->Frame().inverse());
    // Bullet measures its angles the other way round.
    constraint->setAngularLowerLimit(ToBullet(glm::radians(-joint.maxAngles)));
    // Negating swaps the ends: a range of -10 to 45 degrees becomes -45 to 10.
    constraint->setAngularUpperLimit(ToBullet(glm::radians(-joint.minAngles)));
    constexpr bool withoutCollision = true;
    _world->addConstraint(constraint.get(), withoutCollision);
    link.constraint = std::move(constraint);
}

void Simulation::Disconnect(Link& link) {
    if (!link.constraint) return;
    // A body asleep on its joint would otherwise stay hanging in the air.
    link.constraint->getRigidBodyA().activate();
    link.constraint->getRigidBodyB().activate();
    _world->removeConstraint(link.constraint.get());
    link.constraint.reset();
}

void Simulation::Step(float seconds) {
    World& world = World::Get();
    world.Sync();
    bool anyMoves = false;
    for (Body* body : world.Bodies()) {
        // Builds the body if anything has discarded it, before joints or Bullet need it.
        body->Bullet();
        anyMoves |= !body->IsKinematic();
    }
    // While no body moves, Bullet need not look for pairs each time that a collider is moved.
    if (!anyMoves) {
        _parts->broadphase.m_deferedcollide = true;
        return;
    }
    for (Link& link : _links) Connect(link);
    const Vector3& gravity = Physics::Gravity();
    // Compared first, because setting it goes through the bodies each time.
    if (FromBullet(_world->getGravity()) != gravity) _world->setGravity(ToBullet(gravity));
    // With zero substeps, Bullet takes a single step of exactly this length and keeps no
    // remainder.
    _world->stepSimulation(seconds, 0);
    // Cleared after the step, not before: while it is still set, Bullet searches for the pairs put
    // off during the pause. From here on, a moved collider finds its pairs at once.
    _parts->broadphase.m_deferedcollide = false;
    for (Body* body : world.Bodies()) body->WritePose();
}

void Simulation::TellCollisions() {
    std::vector<Pair> touching;
    std::vector<Collision> started;
    for (int i = 0; i < _parts->dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold* manifold = _parts->dispatcher.getManifoldByIndexInternal(i);
        for (int j = 0; j < manifold->getNumContacts(); ++j) {
            const btManifoldPoint& point = manifold->getContactPoint(j);
            Shape& a = PartOf(manifold->getBody0(), point.m_index0);
            Shape& b = PartOf(manifold->getBody1(), point.m_index1);
            // Ordered by id, so that the same two shapes give the same pair whichever comes first.
            Pair pair = std::minmax(a.id, b.id);
            // Works because the previous call left _touching sorted.
            bool isOld = std::ranges::binary_search(_touching, pair);
            // Bullet lists points a little before they touch, and keeps them a little longer.
            if (!isOld && point.getDistance() > 0 && point.getAppliedImpulse() <= 0) continue;
            touching.push_back(pair);
            if (isOld) continue;
            Ref<Collider> own = a.collider, other = b.collider;
            // Successive points between the same two colliders join one collision.
            if (started.empty() || started.back().own != own || started.back().other != other) {
                started.push_back({own, other, {}});
            }
            started.back().contacts.push_back(
                {FromBullet(point.getPositionWorldOnB()), FromBullet(point.m_normalWorldOnB)});
        }
    }
    // A pair was added once per point. The next call's binary search needs them sorted.
    std::ranges::sort(touching);
    touching.erase(std::ranges::unique(touching).begin(), touching.end());
    // Stored before listeners run, and the manifolds aren't read after this, so listeners are free
    // to change the scene.
    _touching = std::move(touching);

    auto tell = [](const Collision& collision) {
        // Checked for each call, since a listener told earlier may have destroyed a collider.
        if (!collision.own || !collision.other) return;
        Ref<Rigidbody> body = collision.own->AttachedRigidbody();
        // Skips the kinematic side alone; the other one is still told.
        if (body && body->IsKinematic()) return;
        TellListeners<CollisionListener>(collision.own,
                                         [&](CollisionListener& listener) { listener.OnCollisionStart(collision); });
    };
    for (Collision& collision : started) {
        tell(collision);
        // Tells the other side, with roles swapped and normals turned, so that in both calls they
        // point towards the collision's own collider.
        std::swap(collision.own, collision.other);
        for (ContactPoint& contact : collision.contacts) contact.normal = -contact.normal;
        tell(collision);
    }
}

}  // namespace engine::physics
