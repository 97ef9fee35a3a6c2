/*
 * Turns the raw 64-bit numbers of one generator into ranges and evenly spread points.
 */
#include "engine/math/Random.h"

#include <cmath>
#include <numbers>

namespace engine {

Random::Random() {
    std::random_device device;
    _source.seed(uint64_t(device()) << 32 | device());
}

Random& Random::Shared() {
    // Never deleted, so destructors of static objects can still use it.
    static auto& shared = *new Random;
    return shared;
}

float Random::Range(float from, float to) {
    constexpr uint32_t steps = (1u << 24) - 1;
    float part = float(_source() >> 40) / steps;
    // Returns the bound itself, which the formula could miss by rounding.
    return part == 1 ? to : from + (to - from) * part;
}

int Random::Range(int from, int to) {
    // Range(5, 2) thus gives 2 to 4.
    if (to < from) std::swap(from, to);
    auto span = uint64_t(int64_t(to) - from);
    // Scales 32 random bits by span: with bounds 2 and 5, half of 2^32 gives 2 + 1 = 3.
    // std::uniform_int_distribution may differ between standard libraries.
    return int(from + int64_t((_source() >> 32) * span >> 32));
}

Vector2 Random::InCircle() {
    // Without the root, points would crowd at the centre.
    double angle = Unit() * 2 * std::numbers::pi, radius = std::sqrt(Unit());
    return {radius * std::cos(angle), radius * std::sin(angle)};
}

Vector3 Random::OnSphere() {
    // Even heights give even areas on a sphere.
    double angle = Unit() * 2 * std::numbers::pi, height = Unit() * 2 - 1, radius = std::sqrt(1 - height * height);
    return {radius * std::cos(angle), height, radius * std::sin(angle)};
}

}  // namespace engine
