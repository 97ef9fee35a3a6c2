/*
 * Runs a Box2D world in metres for objects placed in pixels, at 100 pixels to the metre. Each
 * physics step first hands Box2D the poses that other code has changed, then simulates, and
 * finally tells listeners about new trigger overlaps and collisions. Between steps, dynamic bodies
 * are drawn at a blend of their last two simulated poses. Each body remembers the pose it last
 * read or wrote, which is how it tells moves by other code from its own.
 */
#include "engine/physics2d/Body2D.h"

#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/scene/Listeners.h"

#include <box2d/box2d.h>

#include <algorithm>

namespace engine {

namespace {

// Box2D works best with bodies of about a metre.
constexpr float pixelsPerMetre = 100;

b2Vec2 ToMetres(const Vector2& pixels) { return {pixels.x / pixelsPerMetre, pixels.y / pixelsPerMetre}; }
Body2D& Owner(b2Fixture* fixture) { return *reinterpret_cast<Body2D*>(fixture->GetBody()->GetUserData().pointer); }

bool Overlap(const b2Body& a, const b2Body& b) {
    const b2Fixture &first = *a.GetFixtureList(), &second = *b.GetFixtureList();
    return b2TestOverlap(first.GetAABB(0), second.GetAABB(0)) &&
           b2TestOverlap(first.GetShape(), 0, second.GetShape(), 0, a.GetTransform(), b.GetTransform());
}

struct Meeting {
    Ref<Body2D> a, b;
    // The order of the two counts. FindGuests gives a pair the same order in each step, because
    // Box2D adds new bodies at the head of its list and leaves the others in sequence.
    bool operator==(const Meeting&) const = default;
};

}  // namespace

class World2D : private b2ContactListener {
public:
    static World2D& Get() {
        static auto& world = *new World2D;
        return world;
    }

    b2World& Box2D() { return _world; }

    std::vector<Body2D*> Bodies() {
        std::vector<Body2D*> bodies;
        for (b2Body* body = _world.GetBodyList(); body; body = body->GetNext()) {
            bodies.push_back(reinterpret_cast<Body2D*>(body->GetUserData().pointer));
        }
        return bodies;
    }

    void Step() {
        const std::vector<Body2D*> bodies = Bodies();
        if (bodies.empty()) return;
        for (Body2D* body : bodies) body->TakePose();
        _world.Step(Time::FixedDelta(), 8, 3);

        auto inside = FindGuests(bodies);
        std::swap(inside, _inside);
        // After the swap `_inside` holds the new pairs and `inside` those of the previous step. If
        // A-B was there before and A-B and A-C are now, only A-C is told.
        for (const Meeting& meeting : std::vector(_inside)) {
            if (std::ranges::find(inside, meeting) == inside.end()) Tell(meeting, &Body2DListener::OnTriggerEnter);
        }
        for (const Meeting& meeting : std::exchange(_collisions, {})) {
            Tell(meeting, &Body2DListener::OnCollisionStart);
        }
    }

private:
    // Divided once more by the scale, so at a gravity scale of 1 a body gains 9.81 pixels a second
    // each second, and at 100 it falls at 9.81 metres per second squared.
    World2D() : _world({0, -9.81f / pixelsPerMetre}) {
        _world.SetContactListener(this);
        FrameLoop::Add("PhysicsStep", {"Bodies2D", [] { Get().Step(); }}, "Waits");
        FrameLoop::Add("Animation", {"Bodies2D", [] {
                                         for (Body2D* body : Get().Bodies()) body->Interpolate();
                                     }});
    }

    // Only records the pair: Box2D locks its world during a step, so listeners could not create or
    // destroy bodies here. Sensors are left to FindGuests.
    void BeginContact(b2Contact* contact) override {
        if (contact->GetFixtureA()->IsSensor() || contact->GetFixtureB()->IsSensor()) return;
        _collisions.push_back({Owner(contact->GetFixtureA()), Owner(contact->GetFixtureB())});
    }

    // Box2D only detects dynamic bodies in a trigger, and most of ours are moved by code.
    static std::vector<Meeting> FindGuests(const std::vector<Body2D*>& bodies) {
        std::vector<Meeting> guests;
        for (size_t i = 0; i < bodies.size(); ++i) {
            Body2D& trigger = *bodies[i];
            if (!trigger.isTrigger) continue;
            for (size_t j = 0; j < bodies.size(); ++j) {
                Body2D& guest = *bodies[j];
                // The same test keeps a trigger from meeting itself, where j equals i.
                if (guest.isTrigger && j <= i) continue;  // report a pair of triggers once
                if (Overlap(*trigger._body, *guest._body)) guests.push_back({trigger, guest});
            }
        }
        return guests;
    }

    static void Tell(const Meeting& meeting, void (Body2DListener::*hook)(Body2D&)) {
        auto tell = [hook](const Ref<Body2D>& own, const Ref<Body2D>& other) {
            // Checked anew for each side, since listeners of the first may have destroyed either
            // body.
            if (!own || !other) return;
            TellListeners<Body2DListener>(own->Object(), [&](Body2DListener& listener) { (listener.*hook)(*other); });
        };
        tell(meeting.a, meeting.b);
        tell(meeting.b, meeting.a);
    }

    b2World _world;
    std::vector<Meeting> _inside;
    std::vector<Meeting> _collisions;
};

void Body2D::OnEnable() {
    b2BodyDef definition;
    definition.userData.pointer = reinterpret_cast<uintptr_t>(this);
    definition.type = _isKinematic ? b2_kinematicBody : b2_dynamicBody;
    definition.gravityScale = _gravityScale;
    definition.bullet = true;
    _body = World2D::Get().Box2D().CreateBody(&definition);
    // Differs from any nonzero world scale, so TakePose calls SetShape, which gives the new body
    // its fixture.
    _scale = Vector3(0);
    TakePose();
}

void Body2D::OnDisable() {
    World2D::Get().Box2D().DestroyBody(_body);
    _body = nullptr;
}

void Body2D::SetKinematic(bool kinematic) {
    _isKinematic = kinematic;
    if (!_body) return;
    _body->SetType(kinematic ? b2_kinematicBody : b2_dynamicBody);
    // Box2D moves kinematic bodies by their velocity, so a falling body that turns kinematic would
    // otherwise drift on.
    SetVelocity({0, 0});
    _body->SetAngularVelocity(0);
}

void Body2D::SetGravityScale(float scale) {
    _gravityScale = scale;
    if (_body) _body->SetGravityScale(scale);
}

void Body2D::SetBounciness(float bounciness) {
    _bounciness = bounciness;
    if (_body) _body->GetFixtureList()->SetRestitution(bounciness);
}

Vector2 Body2D::Velocity() const {
    if (!_body) return {0, 0};
    return Vector2(_body->GetLinearVelocity().x, _body->GetLinearVelocity().y) * pixelsPerMetre;
}

void Body2D::SetVelocity(const Vector2& velocity) {
    if (!_body) return;
    _body->SetAwake(true);
    _body->SetLinearVelocity(ToMetres(velocity));
}

bool Body2D::IsMoved() const { return Object().Position() != _position || Object().Rotation() != _rotation; }

Vector3 Body2D::SimulatedPose() const { return {_body->GetPosition().x, _body->GetPosition().y, _body->GetAngle()}; }

void Body2D::TakePose() {
    if (Object().WorldScale() != _scale) SetShape();
    if (IsMoved()) {
        _position = Object().Position();
        _rotation = Object().Rotation();
        // For a turn about z, the quaternion has z = sin(angle / 2) and w = cos(angle / 2). At 90
        // degrees both are about 0.707, atan2 gives 45 degrees, and doubling restores 90.
        _body->SetTransform(ToMetres(_position), 2 * std::atan2(_rotation.z, _rotation.w));
        _body->SetAwake(true);
    }
    // Taken after any move by other code, so a body that was moved is not drawn sliding from its
    // old place.
    _previous = SimulatedPose();
}

void Body2D::SetShape() {
    _scale = Object().WorldScale();
    // Handles mirrored and tiny scales: a size of 100 by 40 at scale (-0.5, 0.01) gives halves of
    // 25 and 0.2, and the latter is raised to 1 pixel.
    Vector2 half = glm::max(glm::abs(size * Vector2(_scale)) * 0.5f, Vector2(1));
    b2CircleShape circle;
    circle.m_radius = half.x / pixelsPerMetre;
    b2PolygonShape box;
    box.SetAsBox(half.x / pixelsPerMetre, half.y / pixelsPerMetre);

    // The old fixture goes first, so that a body has just one; Overlap and SetBounciness use only
    // the first in the list.
    if (_body->GetFixtureList()) _body->DestroyFixture(_body->GetFixtureList());
    b2FixtureDef definition;
    definition.shape = isCircle ? static_cast<b2Shape*>(&circle) : &box;
    definition.density = 1;
    definition.friction = 0.4f;
    definition.restitution = _bounciness;
    definition.isSensor = isTrigger;
    _body->CreateFixture(&definition);
}

void Body2D::Interpolate() {
    // A pose set by other code is left alone here, and the next TakePose hands it to Box2D.
    if (_isKinematic || IsMoved()) return;
    // Box2D does not wrap angles, so they blend like the positions. At a fraction of 0.25, x
    // between 2 and 2.4 metres becomes 2.1, drawn at pixel 210.
    const Vector3 pose = Lerp(_previous, SimulatedPose(), Time::PhysicsFraction());
    Object().SetPose({pose.x * pixelsPerMetre, pose.y * pixelsPerMetre, _position.z},
                     AngleAxis(glm::degrees(pose.z), Forward));
    // Read back from the object, so that any rounding in SetPose does not look like a move by
    // other code.
    _position = Object().Position();
    _rotation = Object().Rotation();
}

}  // namespace engine
