/*
 * Computes the distance, the first contact of a sweep and the penetration of two convex shapes,
 * each a core of a box or points with a radius around it. Measure finds the distance between the
 * cores and then subtracts the radii. Cast and Push pass its gap to Advance, which moves the shape
 * forward and measures again until it touches or can't. FindExit reads the depth off a negative
 * gap and leaves overlapping cores to Bullet. Nothing is stored between calls.
 */
#include "engine/physics/internal/Convex.h"

#include "engine/physics/internal/BulletMath.h"

#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <BulletCollision/CollisionShapes/btConvexHullShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

#include <limits>
#include <variant>

namespace engine::physics {

namespace {

using Vec = glm::dvec3;

constexpr double contact = 1e-6;  ///< this close counts as touching

/// The point of a core that lies farthest along a direction.
Vec Support(const Convex& shape, const Vec& direction) {
    // Multiplying from the left applies the transpose, which gives the direction's components
    // along the shape's own axes.
    Vec local = direction * shape.axes;
    if (shape.points.empty()) {
        // The signs pick the corner: a local direction of (1, -2, 0) gives +x, -y, +z. A half size
        // of zero contributes nothing, so spheres and capsules need no case of their own.
        return shape.position + shape.axes * Vec(std::copysign(shape.half.x, local.x),
                                                 std::copysign(shape.half.y, local.y),
                                                 std::copysign(shape.half.z, local.z));
    }
    double farthest = -std::numeric_limits<double>::infinity();
    Vec found{0};
    for (const Vector3& point : shape.points) {
        double along = glm::dot(Vec(point), local);
        if (along <= farthest) continue;
        farthest = along;
        found = point;
    }
    return shape.position + shape.axes * found;
}

/// A vertex of the Minkowski difference of two cores, which contains the origin exactly when the cores overlap.
struct Corner {
    // A point of the first core minus one of the second.
    Vec difference;
    // The second core's point in that difference. Mixed with the same weights, these give the
    // point nearest to the first core.
    Vec onOther;
};

/// Up to four such vertices, weighted to give the simplex's closest point to the origin.
struct Simplex {
    int count = 0;
    Corner corners[4];
    // Not negative, and with a sum of 1 once Reduce is done.
    double weights[4];

    void Add(const Corner& corner, double weight) {
        corners[count] = corner;
        weights[count++] = weight;
    }
    Vec Nearest() const {
        Vec sum{0};
        for (int i = 0; i < count; ++i) sum += corners[i].difference * weights[i];
        return sum;
    }
    Vec OnOther() const {
        Vec sum{0};
        for (int i = 0; i < count; ++i) sum += corners[i].onOther * weights[i];
        return sum;
    }
};

void KeepNearer(Simplex& best, const Simplex& other) {
    Vec a = best.Nearest(), b = other.Nearest();
    // An empty simplex loses to any other; of two equally near, the earlier stays.
    if (best.count == 0 || glm::dot(b, b) < glm::dot(a, a)) best = other;
}

// Projects the origin onto the edge and drops a corner that has no share in the result. From (-1,
// 1, 0) to (3, 1, 0), along is 4 and length 16, so the weights are 0.75 and 0.25 and the nearest
// point is (0, 1, 0). Two equal corners give along = 0 and return the first, without a division by
// zero.
Simplex OnEdge(const Corner& a, const Corner& b) {
    Simplex found;
    Vec edge = b.difference - a.difference;
    double along = -glm::dot(a.difference, edge), length = glm::dot(edge, edge);
    if (along <= 0) {
        found.Add(a, 1);
    } else if (along >= length) {
        found.Add(b, 1);
    } else {
        found.Add(a, 1 - along / length);
        found.Add(b, along / length);
    }
    return found;
}

Simplex OnTriangle(const Corner& a, const Corner& b, const Corner& c) {
    const Vec &p = a.difference, &q = b.difference, &r = c.difference;
    Vec normal = glm::cross(q - p, r - p);
    double area = glm::dot(normal, normal);
    // The signed areas of the triangles that the origin's projection forms with each side, scaled
    // alike. If all are positive, the projection lies inside, and they are the weights once
    // divided by their sum. Otherwise, or if the triangle has no area, the nearest point is on an
    // edge.
    double u = glm::dot(glm::cross(q, r), normal), v = glm::dot(glm::cross(r, p), normal);
    double w = glm::dot(glm::cross(p, q), normal);
    Simplex found;
    if (u > 0 && v > 0 && w > 0 && area > 0) {
        double sum = u + v + w;
        found.Add(a, u / sum);
        found.Add(b, v / sum);
        found.Add(c, w / sum);
        return found;
    }
    found = OnEdge(a, b);
    KeepNearer(found, OnEdge(b, c));
    KeepNearer(found, OnEdge(a, c));
    return found;
}

/// Keeps all four vertices when the origin is inside.
Simplex OnTetrahedron(const Simplex& all) {
    // The three corners of a face, then the one opposite.
    constexpr int faces[4][4] = {{0, 1, 2, 3}, {0, 1, 3, 2}, {0, 2, 3, 1}, {1, 2, 3, 0}};
    Simplex best;
    for (auto [i, j, k, opposite] : faces) {
        const Corner &a = all.corners[i], &b = all.corners[j], &c = all.corners[k];
        Vec normal = glm::cross(b.difference - a.difference, c.difference - a.difference);
        Vec edge = all.corners[opposite].difference - a.difference;
        // The normal may point either way, so only the signs are compared. Equal signs put the
        // origin on the same side of the face as the fourth corner, and this face can be skipped.
        double inner = glm::dot(normal, edge), origin = -glm::dot(normal, a.difference);
        // A degenerate tetrahedron contains nothing, regardless of rounding.
        bool isFlat = inner * inner <= 1e-18 * glm::dot(normal, normal) * glm::dot(edge, edge);
        if (inner * origin > 0 && !isFlat) continue;
        KeepNearer(best, OnTriangle(a, b, c));
    }
    // If each face was skipped, the origin is inside. The four corners that remain tell Measure
    // that the cores overlap.
    return best.count ? best : all;
}

Simplex Reduce(const Simplex& all) {
    switch (all.count) {
        case 1: return all;
        case 2: return OnEdge(all.corners[0], all.corners[1]);
        case 3: return OnTriangle(all.corners[0], all.corners[1], all.corners[2]);
        default: return OnTetrahedron(all);
    }
}

// Each round moves the shape to just before the plane that separates the two, which can't skip a
// contact, and then finds a new plane. At a distance of 2 and a closing rate of 0.5, that is
// almost 4 along the way.
std::optional<Touch> Advance(Convex moving, const Vec& direction, double length, const Convex& other, Gap gap,
                             double tolerance) {
    Vec start = moving.position;
    double gone = 0;
    for (int i = 0; i < 64; ++i) {
        // The share of each unit travelled that goes against the normal: 1 head-on, 0 when sliding
        // along the surface, negative when moving away.
        double closing = -glm::dot(direction, gap.normal);
        // Two convex shapes stay apart as long as the motion doesn't cross their separating plane.
        if (closing <= 0 || std::max(gap.distance, 0.0) - closing * (length - gone) > -tolerance) return std::nullopt;
        // Shapes that touch or overlap from the start end here in the first round, with nothing
        // travelled. A remaining way of 0.1 at a closing rate of 0.05 deepens by just 0.005, which
        // the check above lets pass at a tolerance of 0.01.
        if (gap.distance <= contact) break;
        // Stop just short of the plane, since a point on it has no normal.
        gone += (gap.distance - contact / 2) / closing;
        moving.position = start + direction * gone;
        gap = Measure(moving, other);
    }
    return Touch{std::max(gone, 0.0), gap.normal, gap.point};
}

/// The penetration of shapes whose cores overlap, computed by Bullet.
std::optional<Exit> FindCoreExit(const Convex& a, const Convex& b) {
    using Core = std::variant<btBoxShape, btConvexHullShape>;
    auto make = [](const Convex& shape) {
        Core core = btBoxShape(ToBullet(shape.half));
        if (!shape.points.empty()) {
            core = btConvexHullShape(&shape.points[0].x, int(shape.points.size()), sizeof(Vector3));
        }
        // Bullet's margin would thicken the cores, whose radii FindExit adds itself.
        std::visit([](auto& bullet) { bullet.setMargin(0); }, core);
        return core;
    };
    auto pose = [&](Convex shape) {
        shape.position -= b.position;  // near the origin single precision is fine enough
        return ToBullet(shape);
    };
    auto asConvex = [](const auto& shape) -> const btConvexShape* { return &shape; };
    Core coreA = make(a), coreB = make(b);
    // The solver now and then gives up, depending on where it starts.
    for (const btVector3& guess : {ToBullet(a.position - b.position), btVector3(1, 2, 3), btVector3(-3, 1, -2)}) {
        btGjkEpaSolver2::sResults found;
        if (!btGjkEpaSolver2::Penetration(std::visit(asConvex, coreA), pose(a), std::visit(asConvex, coreB), pose(b),
                                          guess, found, false)) {
            continue;
        }
        // The normal comes in the space of the first shape.
        Vec normal = a.axes * Vec(FromBullet(found.normal));
        // Bullet gives penetration as a negative distance.
        return Exit{normal, -double(found.distance)};
    }
    return std::nullopt;
}

}  // namespace

std::pair<glm::dvec3, glm::dvec3> Convex::Bounds() const {
    if (points.empty()) {
        // Sums how far each axis reaches: a box with half sizes (1, 2, 0), turned by 90 degrees
        // about z, reaches (2, 1, 0).
        Vec reach = glm::abs(axes[0]) * half.x + glm::abs(axes[1]) * half.y + glm::abs(axes[2]) * half.z;
        return {position, reach + radius};
    }
    Vec low(std::numeric_limits<double>::infinity()), high = -low;
    for (const Vector3& point : points) {
        Vec world = position + axes * Vec(point);
        low = glm::min(low, world);
        high = glm::max(high, world);
    }
    // A hull's points may lie to one side of its position, so the centre comes from the extremes.
    return {(low + high) * 0.5, (high - low) * 0.5 + radius};
}

// The distance algorithm of Gilbert, Johnson and Keerthi.
Gap Measure(const Convex& a, const Convex& b) {
    // The zero normal makes the closing rate zero in Advance, so Push doesn't hold back a body
    // whose core is already inside another.
    constexpr Gap overlap{-std::numeric_limits<double>::infinity(), Vec(0), Vec(0)};
    Vec way = a.position - b.position;
    // Coinciding centres give no direction to start with; any will do.
    if (glm::dot(way, way) == 0) way = {1, 0, 0};
    Simplex best;
    double bestSqr = std::numeric_limits<double>::infinity();
    for (int i = 0; i < 64; ++i) {
        // The second core's farthest point towards the first, and below it the first's farthest
        // point back: their difference is the vertex that lies farthest towards the origin.
        Vec onOther = Support(b, way);
        Vec difference = Support(a, -way) - onOther;
        // No vertex is closer, within the rounding error at this scale.
        double rounding = 1e-14 * std::sqrt(bestSqr * glm::dot(difference, difference));
        if (best.count && bestSqr - glm::dot(way, difference) <= 1e-12 * bestSqr + rounding) break;
        Simplex next = best;
        next.Add({difference, onOther}, 0);
        // Reduce returns a single corner as it is, so its weight is set here. For larger simplexes
        // it works out new ones.
        if (next.count == 1) next.weights[0] = 1;
        next = Reduce(next);
        if (next.count == 4) return overlap;
        Vec nearest = next.Nearest();
        double sqr = glm::dot(nearest, nearest);
        // The distance has to shrink each round. When rounding prevents that, the last good
        // simplex stands.
        if (sqr >= bestSqr) break;
        // Below a distance of 1e-10, dividing by it would no longer give a reliable normal.
        if (sqr < 1e-20) return overlap;
        best = next;
        bestSqr = sqr;
        way = nearest;
    }
    double apart = std::sqrt(bestSqr);
    Vec normal = way / apart;
    // Two spheres of radius 1 with centres 3 apart have cores 3 apart, a distance of 1, and the
    // point one radius from the second centre.
    return {apart - a.radius - b.radius, normal, best.OnOther() + normal * b.radius};
}

std::optional<Touch> Cast(const Convex& moving, const glm::dvec3& direction, double length, const Convex& other) {
    Gap gap = Measure(moving, other);
    if (gap.distance <= 0) return std::nullopt;
    return Advance(moving, direction, length, other, gap, 0);
}

std::optional<Touch> Push(const Convex& moving, const glm::dvec3& direction, double length, const Convex& other,
                          double tolerance) {
    return Advance(moving, direction, length, other, Measure(moving, other), tolerance);
}

std::optional<Exit> FindExit(const Convex& a, const Convex& b) {
    Gap gap = Measure(a, b);
    if (gap.distance >= 0) return std::nullopt;
    // Here just the radii overlap, so the normal still shows the shortest way out.
    if (std::isfinite(gap.distance)) return Exit{gap.normal, -gap.distance};
    double radii = a.radius + b.radius;
    // Cores 0.1 deep with radii of 0.3 and 0.2 need 0.6 to come apart.
    if (auto exit = FindCoreExit(a, b)) return Exit{exit->direction, exit->distance + radii};
    // Two lines that cross, or two points that coincide: any sideways direction will do.
    Vec aside = a.position - b.position;
    aside.y = 0;
    // The threshold keeps normalize from dividing by a length near zero when one shape is right
    // above the other.
    return Exit{glm::dot(aside, aside) > 1e-12 ? glm::normalize(aside) : Vec(1, 0, 0), radii};
}

}  // namespace engine::physics
