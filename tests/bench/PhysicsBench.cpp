// Our physics against Bullet alone, on the same world: a floor, a field of pillars and bodies that fall among them.
#include "engine/physics/CharacterCapsule.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "tests/support/Frames.h"

#include <benchmark/benchmark.h>
#include <btBulletDynamicsCommon.h>

#include <memory>

namespace {

using namespace engine;

// Builds the same field of boxes twice, in Ours through scene objects and in Alone straight in
// Bullet, and runs the same steps, rays and sphere casts on both. The shared helpers EachPillar,
// BodyStart and Way keep the two worlds and their queries alike, so a change to one side alone
// spoils the comparison. CharacterMove and Match have no Bullet partner and use only Ours.
constexpr int pillars = 20;  ///< along each side of the field
constexpr float apart = 3;
// The floor is centred at -1 and two high, so its top is at 0. Pillars are centred at 2 and four
// high, so they stand on it.
const Vector3 pillarSize{1, 4, 1}, floorSize{200, 2, 200};

template <class Make>
void EachPillar(Make make) {
    for (int x = 0; x < pillars; ++x) {
        for (int z = 0; z < pillars; ++z) make(Vector3(x * apart, 2, z * apart));
    }
}

// Fills layers of 64 bodies, 16 along x and 4 along z, using whole-number division. Body 70 has
// column 6, row 0 and layer 1, so it starts at (18.9, 1.8, 1.1). The offsets 0.9 and 1.1 keep the
// half-unit boxes clear of the pillars, which reach 0.5 from their centres.
Vector3 BodyStart(int i) { return {0.9f + i % 16 * apart, 1 + i / 64 * 0.8f, 1.1f + i / 16 % 4 * apart}; }

class Ours {
public:
    explicit Ours(int bodies) {
        AddBox({0, -1, 0}, floorSize);
        EachPillar([&](const Vector3& at) { AddBox(at, pillarSize); });
        for (int i = 0; i < bodies; ++i) {
            SceneObject& object = AddBox(BodyStart(i), Vector3(0.5f));
            object.Add<Rigidbody>();
            _bodies.push_back(&object);
        }
    }
    ~Ours() {
        for (SceneObject* object : _all) object->Destroy();
        // One more frame lets the destruction take effect before another benchmark fills the
        // scene.
        _frames.Run(1);
    }

    void Step() { _frames.Run(1); }
    void Restart() {
        for (size_t i = 0; i < _bodies.size(); ++i) _bodies[i]->Get<Rigidbody>()->SetPose(BodyStart(int(i)), Identity);
    }

private:
    SceneObject& AddBox(const Vector3& at, const Vector3& size) {
        SceneObject& object = SceneObject::Create("Box");
        object.SetPosition(at);
        object.Add<BoxCollider>([&](BoxCollider& box) { box.SetSize(size); });
        _all.push_back(&object);
        return object;
    }

    test::Frames _frames;
    // The first list holds every box for the clean-up, the second only the falling ones for
    // Restart.
    std::vector<SceneObject*> _all, _bodies;
};

class Alone {
public:
    explicit Alone(int bodies) {
        // Bullet then refreshes the bounds of active bodies only, and not those of 400 resting
        // pillars in each step.
        world.setForceUpdateAllAabbs(false);
        AddBox({0, -1, 0}, floorSize, 0);
        EachPillar([&](const Vector3& at) { AddBox(at, pillarSize, 0); });
        for (int i = 0; i < bodies; ++i) _bodies.push_back(AddBox(BodyStart(i), Vector3(0.5f), 1));
    }
    ~Alone() {
        // The bodies are declared after the world and so are destroyed before it. They have to
        // leave it first, or it would keep dangling pointers.
        for (auto& body : _all) world.removeRigidBody(body.get());
    }

    // With 0 substeps Bullet advances by exactly the given time, in one step, instead of cutting
    // it into fixed steps of its own.
    void Step() { world.stepSimulation(0.02f, 0); }
    void Restart() {
        for (size_t i = 0; i < _bodies.size(); ++i) {
            _bodies[i]->setWorldTransform(At(BodyStart(int(i))));
            // Bodies that came to rest may be asleep, and a new transform alone doesn't wake them.
            _bodies[i]->activate(true);
        }
    }

    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    // Keeps pointers to the four members above, so it must stay declared after them.
    btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &solver, &configuration};

private:
    static btTransform At(const Vector3& at) {
        return btTransform(btQuaternion::getIdentity(), btVector3(at.x, at.y, at.z));
    }
    btRigidBody* AddBox(const Vector3& at, const Vector3& size, float mass) {
        // Bullet takes half extents, hence the division.
        _shapes.push_back(std::make_unique<btBoxShape>(btVector3(size.x, size.y, size.z) / 2));
        btVector3 inertia(0, 0, 0);
        // A mass of 0 makes a body static, and its inertia stays zero.
        if (mass > 0) _shapes.back()->calculateLocalInertia(mass, inertia);
        // Without a motion state, the start position comes from the transform set on the next
        // line.
        btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, _shapes.back().get(), inertia);
        info.m_startWorldTransform = At(at);
        info.m_friction = 0.6f;
        _all.push_back(std::make_unique<btRigidBody>(info));
        world.addRigidBody(_all.back().get());
        return _all.back().get();
    }

    // Declared before the bodies, so that the shapes outlive the bodies that point to them.
    std::vector<std::unique_ptr<btCollisionShape>> _shapes;
    std::vector<std::unique_ptr<btRigidBody>> _all;
    std::vector<btRigidBody*> _bodies;
};

template <class World>
void Step(benchmark::State& state) {
    World world(int(state.range(0)));
    int steps = 0;
    for (auto _ : state) {
        // Bodies are put back at steps 0, 100, 200 and so on, so that the run doesn't end up
        // measuring a settled heap.
        if (steps++ % 100 == 0) world.Restart();
        world.Step();
    }
}
BENCHMARK(Step<Alone>)->Name("Step/Bullet")->Arg(0)->Arg(16)->Arg(256);
BENCHMARK(Step<Ours>)->Name("Step/Ours")->Arg(0)->Arg(16)->Arg(256);

/// Casts rays from the middle of the field in all directions.
Vector3 Way(int i) { return Euler(i % 7 - 3.0f, i * 7.3f, 0) * Forward; }
// Pillar centres run from 0 to 57, so 28.5 is the middle. It lies in the gap between the pillars
// at 27 and 30, and a height of 1.5 is well below their tops.
constexpr Vector3 eye{28.5f, 1.5f, 28.5f};
// Just short of the field's corners, which are about 40.3 away.
constexpr float reach = 40;

void BulletRay(benchmark::State& state) {
    Alone alone(0);
    int i = 0;
    for (auto _ : state) {
        // Bullet wants an end point where our call takes a direction and a length. Both count i
        // alike, so they cast the same sequence of rays.
        Vector3 end = eye + Way(++i) * reach;
        btVector3 from(eye.x, eye.y, eye.z), to(end.x, end.y, end.z);
        // It remembers the closest hit so far, so every ray needs a fresh one.
        btCollisionWorld::ClosestRayResultCallback hit(from, to);
        alone.world.rayTest(from, to, hit);
        benchmark::DoNotOptimize(hit);
    }
}
BENCHMARK(BulletRay)->Name("Ray/Bullet");

void OurRay(benchmark::State& state) {
    Ours ours(0);
    int i = 0;
    for (auto _ : state) benchmark::DoNotOptimize(Physics::Raycast(eye, Way(++i), reach));
}
BENCHMARK(OurRay)->Name("Ray/Ours");

void BulletSphere(benchmark::State& state) {
    Alone alone(0);
    btSphereShape sphere(0.2f);
    int i = 0;
    for (auto _ : state) {
        Vector3 end = eye + Way(++i) * reach;
        btVector3 from(eye.x, eye.y, eye.z), to(end.x, end.y, end.z);
        btCollisionWorld::ClosestConvexResultCallback hit(from, to);
        alone.world.convexSweepTest(&sphere, btTransform(btQuaternion::getIdentity(), from),
                                    btTransform(btQuaternion::getIdentity(), to), hit);
        benchmark::DoNotOptimize(hit);
    }
}
BENCHMARK(BulletSphere)->Name("SphereCast/Bullet");

void OurSphere(benchmark::State& state) {
    Ours ours(0);
    int i = 0;
    for (auto _ : state) benchmark::DoNotOptimize(Physics::SphereCast(eye, 0.2f, Way(++i), reach));
}
BENCHMARK(OurSphere)->Name("SphereCast/Ours");

void CharacterMove(benchmark::State& state) {
    Ours ours(0);
    SceneObject& object = SceneObject::Create("Walker");
    object.SetPosition(eye);
    auto& capsule = object.Add<CharacterCapsule>();
    int i = 0;
    for (auto _ : state) {
        // Whole-number division holds a direction for 50 moves: 50 to 99 all use Way(1). The small
        // downward part presses the capsule to the ground.
        capsule.Move(Way(++i / 50) * 0.05f + Vector3(0, -0.02f, 0));
        // Brings the walker back to the middle now and then, so that it doesn't stray from the
        // pillars for good.
        if (i % 5000 == 0) object.SetPosition(eye);
    }
    object.Destroy();
}
BENCHMARK(CharacterMove);

/// A match: ten players, each with twelve hit boxes that follow its bones, among forty trigger zones.
void Match(benchmark::State& state) {
    Ours ours(0);
    std::vector<SceneObject*> hitBoxes;
    for (int i = 0; i < 120; ++i) {
        SceneObject& object = SceneObject::Create("HitBox");
        object.Add<BoxCollider>().SetSize(Vector3(0.3f));
        hitBoxes.push_back(&object);
    }
    for (int i = 0; i < 40; ++i) {
        SceneObject& object = SceneObject::Create("Zone");
        // Eight zones to a row, 7 apart and 5 wide, so neighbours leave a gap of 2. Zone 13 is at
        // x 35 and z 7.
        object.SetPosition({i % 8 * 7, 1, i / 8 * 7});
        object.Add<BoxCollider>([](BoxCollider& box) {
            box.isTrigger = true;
            box.SetSize({5, 2, 5});
        });
    }
    float time = 0;
    for (auto _ : state) {
        time += 0.02f;
        for (int i = 0; i < 120; ++i) {
            // Twelve boxes share a player, and ten players stand 36 degrees apart on a circle of
            // radius 20 that turns with time. Box 25 belongs to player 2, at 72 degrees plus the
            // turn.
            Vector3 player = Euler(0, time * 20 + i / 12 * 36.0f, 0) * Vector3(0, 0, 20);
            // Spreads a player's boxes over three columns and twelve heights: box 25 is shifted by
            // 0.3 sideways and 0.15 up.
            hitBoxes[i]->SetPosition(eye + player + Vector3(i % 3 * 0.3f, i % 12 * 0.15f, 0));
        }
        ours.Step();
    }
    for (SceneObject* object : hitBoxes) object->Destroy();
}
BENCHMARK(Match);

}  // namespace
