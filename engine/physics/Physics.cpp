/*
 * Answers casts and overlap queries against the shapes in the world. The public functions wrap
 * their arguments in a Convex and a Filter and hand them to CastEach or OverlapEach. These sync
 * the world, fetch candidates near the query, drop those that the filter rejects and test the rest
 * exactly. What the visitor returns steers the search: a new maximum distance for casts, or
 * whether to go on for overlaps. Candidates live in static buffers, so queries must not run on
 * several threads at once.
 */
#include "engine/physics/Physics.h"

#include "engine/physics/internal/World.h"

#include <algorithm>

namespace engine {

using physics::Convex;
using physics::IsFinite;
using physics::Shape;
using physics::World;

namespace {

struct QuerySettings {
    Vector3 gravity{0, -9.81f, 0};
    bool queriesHitTriggers = true;
};

QuerySettings& Queries() {
    static auto& state = *new QuerySettings;
    return state;
}

/// Which colliders a query asks for.
struct Filter {
    LayerMask mask;
    bool hitsTriggers;

    // Standard is resolved here, so a change of the global setting affects filters built after it.
    Filter(LayerMask mask, TriggerQuery triggers)
        : mask(mask),
          hitsTriggers(triggers == TriggerQuery::Include ||
                       (triggers == TriggerQuery::Standard && Queries().queriesHitTriggers)) {}
    bool Passes(const Shape& shape) const { return (mask >> shape.Layer() & 1) && (hitsTriggers || !shape.isTrigger); }
};

Convex Sphere(const Vector3& center, float radius) { return {.position = center, .radius = std::abs(radius)}; }

/// Calls visit for each hit; visit returns the maximum distance for later hits.
template <class Visit>
void CastEach(const Convex& moving, const Vector3& way, float distance, Filter filter, Visit visit) {
    // In double, since the squares of large float components would overflow.
    double size = glm::length(glm::dvec3(way));
    // The negated comparisons also reject NaN. A zero direction or a distance of zero or less
    // finds nothing.
    if (!IsFinite(moving.position) || !(size > 0) || !(distance > 0) || !std::isfinite(size)) return;
    glm::dvec3 direction = glm::dvec3(way) / size;
    World& world = World::Get();
    world.Sync();
    // One buffer for each visitor type, kept between calls. A visitor that started the same kind
    // of cast would overwrite the list being looped over.
    static auto& found = *new World::Found;
    // Caps the search, so that Endless becomes a million units instead of the largest float.
    double length = std::min(distance, 1e6f);
    world.FindAlong(moving.position, direction, length, moving.radius, found);
    for (Shape* shape : found) {
        if (!filter.Passes(*shape)) continue;
        auto touch = Cast(moving, direction, length, shape->convex);
        // The returned length limits the remaining candidates, whose order doesn't matter.
        if (touch) length = visit(RaycastHit{touch->point, touch->normal, float(touch->distance), shape->collider});
    }
}

std::optional<RaycastHit> CastNearest(const Convex& moving, const Vector3& way, float distance, Filter filter) {
    std::optional<RaycastHit> nearest;
    CastEach(moving, way, distance, filter, [&](const RaycastHit& hit) {
        // No comparison is needed: after a hit at 8, later shapes are cast against only up to 8,
        // so a hit at 5 replaces it and one at 12 is not found. The last hit is the nearest.
        nearest = hit;
        return hit.distance;
    });
    return nearest;
}

/// Calls visit with each overlapping shape until it returns false.
template <class Visit>
void OverlapEach(const Convex& place, Filter filter, Visit visit) {
    if (!IsFinite(place.position)) return;
    World& world = World::Get();
    world.Sync();
    static auto& found = *new World::Found;
    auto [center, extents] = place.Bounds();
    world.FindNear(center, extents, found);
    for (Shape* shape : found) {
        // The cheap filter runs before the exact measurement. Shapes that just touch, at distance
        // 0, do not count as overlapping.
        if (filter.Passes(*shape) && Measure(place, shape->convex).distance < 0 && !visit(*shape)) return;
    }
}

std::vector<Ref<Collider>> Overlap(const Convex& place, Filter filter) {
    std::vector<Ref<Collider>> colliders;
    OverlapEach(place, filter, [&](Shape& shape) {
        colliders.push_back(shape.collider);
        return true;
    });
    return colliders;
}

}  // namespace

std::optional<RaycastHit> Physics::Raycast(const Vector3& origin, const Vector3& direction, float distance,
                                           LayerMask mask, TriggerQuery triggers) {
    return CastNearest(Sphere(origin, 0), direction, distance, {mask, triggers});
}

std::vector<RaycastHit> Physics::RaycastAll(const Vector3& origin, const Vector3& direction, float distance,
                                            LayerMask mask, TriggerQuery triggers) {
    std::vector<RaycastHit> hits;
    CastEach(Sphere(origin, 0), direction, distance, {mask, triggers}, [&](const RaycastHit& hit) {
        hits.push_back(hit);
        // The full distance again, so that a hit doesn't hide those behind it.
        return distance;
    });
    return hits;
}

std::optional<RaycastHit> Physics::Linecast(const Vector3& from, const Vector3& to, LayerMask mask,
                                            TriggerQuery triggers) {
    // The cast normalizes its direction, so the length is passed separately: from (0, 0, 0) to (0,
    // 0, 4) it reaches 4 units. Equal points give no direction and thus no hit.
    return Raycast(from, to - from, Distance(from, to), mask, triggers);
}

std::optional<RaycastHit> Physics::SphereCast(const Vector3& origin, float radius, const Vector3& direction,
                                              float distance, LayerMask mask, TriggerQuery triggers) {
    return CastNearest(Sphere(origin, radius), direction, distance, {mask, triggers});
}

std::vector<Ref<Collider>> Physics::OverlapSphere(const Vector3& center, float radius, LayerMask mask,
                                                  TriggerQuery triggers) {
    return Overlap(Sphere(center, radius), {mask, triggers});
}

std::vector<Ref<Collider>> Physics::OverlapBox(const Vector3& center, const Vector3& extents,
                                               const Quaternion& rotation, LayerMask mask, TriggerQuery triggers) {
    // Extents are half sizes already, unlike the size of a BoxCollider: extents of 1 span 2 units
    // along each axis.
    Convex box{.position = center, .half = glm::abs(extents)};
    box.axes = glm::mat3_cast(glm::normalize(glm::dquat(rotation)));
    return Overlap(box, {mask, triggers});
}

bool Physics::CheckSphere(const Vector3& center, float radius, LayerMask mask, TriggerQuery triggers) {
    bool any = false;
    OverlapEach(Sphere(center, radius), {mask, triggers}, [&](Shape&) {
        any = true;
        // One overlap settles the answer, so the search stops there.
        return false;
    });
    return any;
}

std::optional<Physics::Separation> Physics::Penetration(const Collider& a, const Vector3& positionA,
                                                        const Quaternion& rotationA, const Collider& b,
                                                        const Vector3& positionB, const Quaternion& rotationB) {
    if (!IsFinite(positionA) || !IsFinite(positionB)) return std::nullopt;
    // Needs no sync, as both poses are given by the caller and no world lookup takes place. The
    // scale still comes from each collider's object. The direction moves the first collider out of
    // the second, so swapping the arguments turns it around.
    auto exit = FindExit(a.At(positionA, rotationA), b.At(positionB, rotationB));
    if (!exit) return std::nullopt;
    return Separation{exit->direction, float(exit->distance)};
}

const Vector3& Physics::Gravity() { return Queries().gravity; }
void Physics::SetGravity(const Vector3& gravity) { Queries().gravity = gravity; }
void Physics::SetQueriesHitTriggers(bool hit) { Queries().queriesHitTriggers = hit; }

}  // namespace engine
