/*
 * Tests distance, cast and exit routines for rounded boxes, mostly on thousands of random shapes.
 * Measure is compared with plain clamping arithmetic, then with the reach of both shapes along its
 * normal. The tests of Cast and FindExit move a shape by the reported result and ask Measure about
 * it, so a failure there can also stem from Measure. Counters after three of the loops make sure
 * that enough samples qualified.
 */
#include "engine/physics/internal/Convex.h"

#include <gtest/gtest.h>

#include <random>

namespace engine::physics {
namespace {

using Vec = glm::dvec3;

class Chance {
public:
    double Between(double low, double high) { return std::uniform_real_distribution(low, high)(_engine); }
    Vec Vector(double size) { return {Between(-size, size), Between(-size, size), Between(-size, size)}; }
    glm::dmat3 Axes() {
        // The constant 1.1 keeps the quaternion's length above zero, whatever the three random
        // parts are, so it can be normalized.
        return glm::mat3_cast(glm::normalize(glm::dquat(Between(-1, 1), Between(-1, 1), Between(-1, 1), 1.1)));
    }

private:
    std::mt19937 _engine{7};
};

Convex RandomShape(Chance& chance, double size) {
    Convex shape{.position = chance.Vector(size * 4), .axes = chance.Axes(), .half = glm::abs(chance.Vector(size))};
    // Truncation gives 0, 1 or 2: a sphere, a capsule along its own y axis, or a sharp box. The
    // first two have no volume without a radius, so theirs is at least 0.05 of the size.
    int kind = int(chance.Between(0, 3));
    if (kind == 0) shape.half = Vec(0);
    if (kind == 1) shape.half.x = shape.half.z = 0;
    if (kind != 2) shape.radius = chance.Between(0.05, 1) * size;
    return shape;
}

TEST(Convex, MeasuresPointsAgainstBoxesExactly) {
    Chance chance;
    for (int i = 0; i < 2000; ++i) {
        Convex box{.position = chance.Vector(50), .axes = chance.Axes(), .half = glm::abs(chance.Vector(50))};
        Vec local = chance.Vector(80);
        Convex sphere{.position = box.position + box.axes * local, .radius = 0.3};
        Vec nearest = glm::clamp(local, -box.half, box.half);
        double apart = glm::distance(local, nearest);
        Gap gap = Measure(sphere, box);
        // With the sphere's centre inside the box there is no closest pair to compare, and Measure
        // answers with a huge negative number instead of a depth.
        if (apart < 1e-9) {
            EXPECT_LT(gap.distance, -1e9);
            continue;
        }
        EXPECT_NEAR(gap.distance, apart - 0.3, 1e-9);
        // The normal points from the second shape to the first, and the gap's point lies on the
        // second.
        EXPECT_LT(glm::distance(gap.normal, box.axes * ((local - nearest) / apart)), 1e-6);
        EXPECT_LT(glm::distance(gap.point, box.position + box.axes * nearest), 1e-5);
    }
}

// The plane through the closest points must separate any two shapes: no vertex of either crosses it.
TEST(Convex, SeparatesAnyTwoShapes) {
    Chance chance;
    int apart = 0;
    for (int i = 0; i < 5000; ++i) {
        Convex a = RandomShape(chance, 1), b = RandomShape(chance, i % 2 ? 1 : 30);
        Gap gap = Measure(a, b);
        if (gap.distance <= 0) continue;
        ++apart;
        auto reach = [](const Convex& shape, const Vec& direction) {
            // A vector times a matrix multiplies by the transpose, which turns the direction into
            // the shape's own axes.
            Vec local = glm::abs(direction * shape.axes);
            return glm::dot(shape.position, direction) + glm::dot(local, shape.half) + shape.radius;
        };
        // The lowest extent of a along the normal less the highest of b. For unit spheres at x = 5
        // and x = 0 that is 4 - 1 = 3.
        EXPECT_NEAR(-reach(a, -gap.normal) - reach(b, gap.normal), gap.distance, 1e-6);
    }
    EXPECT_GT(apart, 1000);
}

TEST(Convex, CastsUpToTheTouchAndNotIntoIt) {
    Chance chance;
    int hits = 0;
    for (int i = 0; i < 5000; ++i) {
        Convex a = RandomShape(chance, 1), b = RandomShape(chance, 3);
        if (i % 3 == 0) a = {.position = a.position};  // a ray
        Vec direction = glm::normalize(b.position + chance.Vector(3) - a.position);
        auto touch = Cast(a, direction, 100, b);
        bool startsInside = Measure(a, b).distance <= 0;
        if (!touch || startsInside) {
            EXPECT_FALSE(touch && startsInside);
            // A miss: no point along the path is inside.
            for (double gone = 0; !startsInside && gone < 30; gone += 0.25) {
                Convex moved = a;
                moved.position += direction * gone;
                EXPECT_GT(Measure(moved, b).distance, -1e-5);
            }
            continue;
        }
        ++hits;
        a.position += direction * touch->distance;
        EXPECT_NEAR(Measure(a, b).distance, 0, 1e-5);
        EXPECT_LT(glm::dot(touch->normal, direction), 0);
    }
    EXPECT_GT(hits, 1000);
}

TEST(Convex, FindsTheWayOut) {
    Chance chance;
    int overlaps = 0;
    for (int i = 0; i < 3000; ++i) {
        Convex a = RandomShape(chance, 1), b = RandomShape(chance, 2);
        a.position = b.position + chance.Vector(1);
        auto exit = FindExit(a, b);
        if (!exit) continue;
        ++overlaps;
        a.position += exit->direction * (exit->distance + 2e-3);
        EXPECT_GE(Measure(a, b).distance, 0) << i;
        // This leaves the shape 3e-3 short of the reported exit, where it must still touch: the
        // distance may not be too long either.
        a.position -= exit->direction * 5e-3;
        EXPECT_LE(Measure(a, b).distance, 0) << i;
    }
    EXPECT_GT(overlaps, 1000);

    // The nearest face of a box, and shapes whose cores have no volume.
    Convex box{.half = {10, 1, 10}}, sphere{.position = {3, 0.75, 2}, .radius = 0.5};
    auto up = FindExit(sphere, box);
    ASSERT_TRUE(up);
    // The sphere's underside is at 0.75 - 0.5 = 0.25 and the top face at 1.
    EXPECT_NEAR(up->distance, 0.75, 1e-3);
    EXPECT_NEAR(up->direction.y, 1, 1e-3);
    Convex capsule{.half = {0, 0.6, 0}, .radius = 0.3};
    auto aside = FindExit(capsule, capsule);
    ASSERT_TRUE(aside);
    // Sideways the two radii add up to 0.6, while leaving along y would take 1.2 + 0.6 = 1.8.
    EXPECT_NEAR(aside->distance, 0.6, 1e-6);
    EXPECT_EQ(aside->direction.y, 0);
}

}  // namespace
}  // namespace engine::physics
