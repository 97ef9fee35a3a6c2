#include "engine/physics/CharacterCapsule.h"

#include "engine/physics/internal/World.h"

#include <algorithm>

namespace engine {

namespace {

using physics::Convex;
using physics::Touch;
using Vec = glm::dvec3;

// A gap this much too small is left alone, so that rounding never counts as an obstacle.
constexpr double tolerance = 1e-4;
constexpr int maxSlides = 6;

Vec Horizontal(const Vec& v) { return {v.x, 0, v.z}; }
Vec UnitOrZero(const Vec& v) {
    double length = glm::length(v);
    return length > 1e-9 ? v / length : Vec(0);
}

/// One move of the capsule, inflated by its contact offset.
class Walk {
public:
    Walk(const Convex& capsule, const CharacterCapsule& settings)
        : _capsule(capsule),
          _radius(capsule.radius),
          _walkable(std::cos(glm::radians(settings.slopeLimit)) - 1e-4),
          _stepOffset(settings.stepOffset) {
        _capsule.radius += settings.contactOffset;
    }

    /// Collects the shapes that may block this displacement.
    template <class IsObstacle>
    void FindObstacles(const Vec& displacement, IsObstacle isObstacle) {
        auto [center, extents] = _capsule.Bounds();
        Vec reach = glm::abs(displacement) + Vec(_capsule.radius) + Vec(0, _stepOffset, 0);
        physics::World::Get().FindNear(center, extents + reach, _obstacles);
        std::erase_if(_obstacles, [&](const physics::Shape* shape) { return !isObstacle(*shape); });
    }

    /// Depenetrates from shapes that came too close since the last move, or that it grew into. Returns whether it had
    /// to.
    bool Leave() {
        for (int i = 0; i < 4; ++i) {
            bool isFree = true;
            for (const physics::Shape* obstacle : _obstacles) {
                auto exit = FindExit(_capsule, obstacle->convex);
                if (!exit || exit->distance <= tolerance) continue;
                // Without entering other shapes: under a low ceiling, better stuck in the ceiling than in the floor.
                Go(exit->direction, exit->distance);
                isFree = false;
            }
            if (isFree) return i > 0;
        }
        return true;
    }

    void Rise(double height) { Go({0, 1, 0}, height); }

    /// Moves down to the first contact, ignoring shapes that only graze the capsule's side.
    void Sink(double height) {
        Vec way{0, -height, 0};
        for (int i = 0; i < maxSlides && glm::length(way) > 1e-6; ++i) {
            Vec start = _capsule.position, down = glm::normalize(way);
            double length = glm::length(way);
            // In a very short frame the way is within the tolerance, and the body would sink into what it stands on.
            auto touch = Go(down, std::max(length, 2 * tolerance));
            if (glm::distance(start, _capsule.position) > length) {
                _capsule.position = start + down * length;
                return;
            }
            if (!touch) return;
            bool isBeside = glm::length(Horizontal(touch->normal)) * _capsule.radius > _radius;
            if (!isBeside) {
                _isGrounded = true;
                return;
            }
            way -= _capsule.position - start;
            way -= touch->normal * glm::dot(way, touch->normal);
        }
    }

    /// Slides along the ground, up walkable slopes and along walls.
    void Slide(Vec way, bool maySteps) {
        Vec ground{0, 1, 0}, wall{0};
        for (int i = 0; i < maxSlides; ++i) {
            double length = glm::length(way);
            if (length < 1e-6) return;
            Vec start = _capsule.position;
            auto touch = Go(way / length, length);
            if (!touch) return;
            way *= 1 - glm::distance(start, _capsule.position) / length;

            if (touch->normal.y >= _walkable) {
                ground = touch->normal;
                _isGrounded = true;
            } else {
                if (maySteps && StepUp(Horizontal(way), touch->normal)) return;
                Vec side = UnitOrZero(Horizontal(touch->normal));
                // Nothing to slide along: a ceiling right above a climb.
                if (side == Vec(0)) return;
                Vec along = Horizontal(way) - side * std::min(0.0, glm::dot(Horizontal(way), side));
                if (glm::dot(along, wall) < 0) return;  // a corner
                wall = side;
                way = along;
            }
            // The slope adds height to the move without reducing its horizontal speed.
            way.y = -(ground.x * way.x + ground.z * way.z) / ground.y;
        }
    }

    const Vec& Position() const { return _capsule.position; }
    bool IsGrounded() const { return _isGrounded; }
    double StepHeight() const { return _stepHeight; }

private:
    /// Reused, since a character moves every frame.
    static physics::World::Found& Buffer() {
        static auto& buffer = *new physics::World::Found;
        return buffer;
    }

    std::optional<Touch> Go(const Vec& direction, double length) {
        std::optional<Touch> first;
        for (const physics::Shape* obstacle : _obstacles) {
            if (auto touch = Push(_capsule, direction, first ? first->distance : length, obstacle->convex, tolerance)) {
                first = touch;
            }
        }
        _capsule.position += direction * (first ? first->distance : length);
        return first;
    }

    /// Up, forward and down again, if that ends on ground to stand on.
    bool StepUp(Vec way, const Vec& normal) {
        if (_stepOffset <= 0) return false;
        Vec start = _capsule.position;
        Vec inward = -UnitOrZero(Horizontal(normal));
        // Far enough for the capsule's round end to rest on the step: nearer the edge it would count as a slope.
        double enough = _capsule.radius - _radius * (std::sqrt(1 - _walkable * _walkable) - 0.01);
        way += inward * std::max(0.0, enough - glm::dot(way, inward));

        Rise(_stepOffset);
        double risen = _capsule.position.y - start.y;
        Go(UnitOrZero(way), glm::length(way));
        auto floor = Go({0, -1, 0}, risen);
        if (floor && floor->normal.y >= _walkable && _capsule.position.y > start.y + tolerance) {
            _isGrounded = true;
            _stepHeight += _capsule.position.y - start.y;
            return true;
        }
        _capsule.position = start;
        return false;
    }

    Convex _capsule;
    const double _radius;  ///< without the contact offset
    physics::World::Found& _obstacles = Buffer();
    const double _walkable;  ///< the smallest y of a walkable normal
    const double _stepOffset;
    bool _isGrounded = false;
    double _stepHeight = 0;
};

}  // namespace

void CharacterCapsule::Move(const Vector3& displacement) {
    _stepHeight = 0;
    if (!IsActiveAndEnabled() || !std::isfinite(displacement.x + displacement.y + displacement.z)) return;
    physics::World::Get().Sync();
    Convex capsule = At(Object().Position(), Object().Rotation());

    LayerMask mask = Layers::CollidingWith(Object().Layer());
    auto isObstacle = [&](const physics::Shape& shape) {
        return !shape.isTrigger && (mask >> shape.Layer() & 1) && !shape.object.IsBelow(Object());
    };
    Walk walk(capsule, *this);
    walk.FindObstacles(displacement, isObstacle);
    if (walk.Leave()) walk.FindObstacles(displacement, isObstacle);

    Vec aside = Horizontal(displacement);
    double rise = displacement.y;
    walk.Rise(std::max(0.0, rise));
    // Rising on foot is climbing a slope. In a jump a step would add to its height.
    bool isClimbing = _isGrounded && rise <= glm::length(aside) * std::tan(glm::radians(slopeLimit));
    walk.Slide(aside, rise <= 0 || isClimbing);
    walk.Sink(std::max(0.0, -rise));

    _isGrounded = walk.IsGrounded();
    _stepHeight = static_cast<float>(walk.StepHeight());
    Object().SetPosition(Object().Position() + Vector3(walk.Position() - capsule.position));
}

}  // namespace engine
