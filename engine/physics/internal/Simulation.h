// The Bullet world: simulates the bodies against all solid shapes, and finds contacts.
#pragma once

#include "engine/physics/Joint.h"
#include "engine/physics/internal/World.h"

#include <BulletDynamics/ConstraintSolver/btTypedConstraint.h>
#include <BulletDynamics/Dynamics/btDiscreteDynamicsWorld.h>

#include <memory>
#include <vector>

namespace engine::physics {

std::unique_ptr<btCollisionShape> MakeSolid(Shape& shape);

class Simulation {
public:
    static Simulation& Get();

    // Solid shapes that are not part of a body
    void Place(Shape& shape, bool reshaped);
    void Remove(Shape& shape);

    void Add(btRigidBody& body, int layer);
    void Remove(btRigidBody& body);

    void Add(const Joint& joint);
    void Remove(const Joint& joint);

    void Step(float seconds);
    /// Notifies components of the collisions that began in the last step.
    void TellCollisions();

private:
    struct Link {
        const Joint* joint;
        Vector3 anchor;  ///< from the connected body, along its axes
        /// Created once both bodies exist, and again whenever one is rebuilt.
        std::unique_ptr<btTypedConstraint> constraint;
    };

    Simulation();
    void Connect(Link& link);
    void Disconnect(Link& link);

    struct Parts;
    std::unique_ptr<Parts> _parts;
    std::unique_ptr<btDiscreteDynamicsWorld> _world;
    std::vector<Link> _links;

    /// Two shapes in contact, by their ids, the smaller one first.
    using Pair = std::pair<uint32_t, uint32_t>;
    std::vector<Pair> _touching;
};

}  // namespace engine::physics
