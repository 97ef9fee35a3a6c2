/*
 * Turns a list of running shakes into one rotation for the current moment. Once() only records the
 * parameters and a start time, and Degrees() works out the rest from the clock. Both go through
 * Running(), which drops the finished shakes first, so the list needs no other upkeep.
 */
#include "engine/render/cameras/CameraShake.h"

#include "engine/frame/Time.h"

#include <glm/common.hpp>

#include <cmath>
#include <vector>

namespace engine {

namespace {

struct Shake {
    double start;
    uint32_t seed;  ///< of its own, or shots in quick succession would all push the view the same way
    float magnitude;
    float roughness;
    float fadeIn;
    float fadeOut;

    // A zero fadeIn starts at full strength without a division by zero. With fadeIn 0.5 and
    // fadeOut 2, an age of 1.5 gives 1 - 1 / 2 = 0.5.
    float StrengthAt(float age) const {
        if (age < fadeIn) return age / fadeIn;
        return fadeOut > 0 ? glm::max(1 - (age - fadeIn) / fadeOut, 0.f) : 0;
    }
};

std::vector<Shake>& Running() {
    static auto& running = *new std::vector<Shake>;
    std::erase_if(running, [](const Shake& s) { return Time::Now() - s.start > s.fadeIn + s.fadeOut; });
    return running;
}

/// Smooth noise in -1..1, interpolated between random values one unit apart.
float Wander(float place, uint32_t seed) {
    auto valueAt = [&](float whole) {
        uint32_t x = (static_cast<uint32_t>(static_cast<int>(whole)) + seed * 7919u) * 2654435761u;
        x = (x ^ x >> 15) * 2246822519u;
        return static_cast<float>((x ^ x >> 13) & 0xFFFF) / 32767.5f - 1;
    };
    float whole = std::floor(place);
    float t = place - whole;
    // The weight has no slope at whole places, so the view doesn't jerk there.
    return glm::mix(valueAt(whole), valueAt(whole + 1), t * t * (3 - 2 * t));
}

}  // namespace

void CameraShake::Once(float magnitude, float roughness, float fadeInSeconds, float fadeOutSeconds) {
    static uint32_t seed = 0;
    // Steps by 3 because Degrees() uses seed to seed + 2, one for each axis.
    Running().push_back({Time::Now(), seed += 3, magnitude, roughness, fadeInSeconds, fadeOutSeconds});
}

Vector3 CameraShake::Degrees() {
    Vector3 sum{0};
    for (const Shake& shake : Running()) {
        auto age = static_cast<float>(Time::Now() - shake.start);
        auto wander = [&](uint32_t axis) { return Wander(age * shake.roughness * 2, shake.seed + axis); };
        sum += Vector3(wander(0), wander(1), wander(2)) * shake.magnitude * shake.StrengthAt(age);
    }
    return sum;
}

}  // namespace engine
