#include "content/effects/EffectPictures.h"

#include "content/pictures/PaintedImage.h"
#include "engine/draw/Color.h"
#include "engine/math/Random.h"

#include <algorithm>

using namespace engine;
using EffectPictures::Picture;

namespace {

/// `paint` is sampled at coordinates from -1 to 1, y up.
template <class Paint>
const Picture& Make(int size, Paint paint) {
    return *new Picture(Content::PaintCentered(size, paint));
}

/// 0 at `from`, 1 at `to`, and smooth between.
float Ramp(float value, float from, float to) {
    const float t = std::clamp((value - from) / (to - from), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}

Color Grey(float shade, float alpha) { return {shade, shade, shade, alpha}; }

float AngleOf(const Vector2& place) { return std::atan2(place.y, place.x); }

struct Blob {
    Vector2 centre;
    float radius;
};

/// How deep inside the blobs a place is, as they melt into each other: 1 at their outline.
float Depth(const std::vector<Blob>& blobs, const Vector2& place) {
    float depth = 0;
    for (const Blob& blob : blobs) {
        const float near = blob.radius * blob.radius / std::max(SqrLength(place - blob.centre), 1e-6f);
        depth += near * near;
    }
    return depth;
}

struct Billow {
    Vector2 centre;
    float radius, shade;
};

/// The inner ones come last, above the outer ones.
std::vector<Billow> Billows() {
    constexpr int count = 60;
    std::vector<Billow> billows;
    for (int i = count; i-- > 0;) {
        const float angle = float(i) * 2.4f, odd = std::sin(float(i) * 7.3f);
        const Vector2 centre = Vector2(std::cos(angle), std::sin(angle)) * 0.85f * std::sqrt((i + 0.5f) / count);
        billows.push_back({centre, 0.24f + 0.03f * odd, 0.7f + 0.09f * centre.y + 0.07f * odd});
    }
    return billows;
}

/// A pool with arms of ever smaller drops.
std::vector<Blob> Splat(uint64_t seed) {
    Random chance(seed);
    std::vector<Blob> blobs{{{0, 0}, 0.36f}};
    constexpr int arms = 9;
    for (int arm = 0; arm < arms; ++arm) {
        const float angle = (arm + chance.Range(0.f, 0.7f)) * 6.283f / arms, reach = chance.Range(0.55f, 0.88f);
        const Vector2 way(std::cos(angle), std::sin(angle));
        blobs.push_back({way * reach * 0.6f, chance.Range(0.05f, 0.11f)});
        blobs.push_back({way * reach, chance.Range(0.03f, 0.07f)});
    }
    return blobs;
}

}  // namespace

Picture EffectPictures::Puff() {
    static const auto& picture = Make(64, [](Vector2 place) {
        const float angle = AngleOf(place);
        const float edge = 0.86f + 0.07f * std::sin(angle * 5) + 0.05f * std::sin(angle * 8 + 1);
        const float billows = std::sin(place.x * 6 + 2 * std::sin(place.y * 4)) * std::sin(place.y * 5 + 1);
        return Grey(0.92f + 0.07f * billows, Ramp(Length(place), edge, edge * 0.4f));
    });
    return picture;
}

Picture EffectPictures::Cloud() {
    static const auto& picture = Make(128, [billows = Billows()](Vector2 place) {
        const float edge = 0.93f + 0.05f * std::sin(AngleOf(place) * 7) + 0.02f * std::sin(AngleOf(place) * 11 + 1);
        float shade = 0.7f, alpha = Ramp(Length(place), edge, 0.74f);
        for (const Billow& billow : billows) {
            const float distance = Length(place - billow.centre);
            if (distance < billow.radius)
                shade = Lerp(shade, billow.shade, 0.85f * Ramp(distance, billow.radius, 0.02f));
        }
        return Color{shade, shade + 0.015f, shade + 0.035f, alpha};
    });
    return picture;
}

Picture EffectPictures::Flame() {
    static const auto& picture = Make(64, [](Vector2 place) {
        const float height = (place.y + 1) / 2;
        const float width = 1.55f * std::sqrt(height) * (1 - height) + 0.001f;
        const float aside = std::abs(place.x - 0.16f * height * std::sin(height * 7)) / width;
        return Grey(1, Ramp(aside, 1, 0.35f) * Ramp(height, 0, 0.18f));
    });
    return picture;
}

Picture EffectPictures::Star() {
    static const auto& picture = Make(64, [](Vector2 place) {
        const float rays = std::pow(std::abs(std::cos(AngleOf(place) * 3)), 10.f);
        return Grey(1, Ramp(Length(place), 0.62f + 0.38f * rays, 0) * Ramp(Length(place), 1, 0));
    });
    return picture;
}

Picture EffectPictures::Ring() {
    static const auto& picture = Make(
        64, [](Vector2 place) { return Grey(1, Ramp(Length(place), 0.68f, 0.9f) * Ramp(Length(place), 0.98f, 0.9f)); });
    return picture;
}

Picture EffectPictures::Chip() {
    static const auto& picture = Make(32, [](Vector2 place) {
        return Grey(place.x > 0 ? 1 : 0.8f, Ramp(std::abs(place.x) * 2 + std::abs(place.y), 0.98f, 0.85f));
    });
    return picture;
}

Picture EffectPictures::Drop() {
    static const auto& picture = Make(32, [](Vector2 place) { return Grey(1, Ramp(Length(place), 0.95f, 0.8f)); });
    return picture;
}

Picture EffectPictures::Streak() {
    static const auto& picture = Make(32, [](Vector2 place) { return Grey(1, Ramp(std::abs(place.x), 0.95f, 0.25f)); });
    return picture;
}

Picture EffectPictures::Hole() {
    static const auto& picture = Make(64, [](Vector2 place) {
        const float angle = AngleOf(place), distance = Length(place);
        const float cracks = std::pow(std::abs(std::sin(angle * 3.5f + std::sin(angle * 2))), 24.f);
        const float hole = Ramp(distance, 0.42f + 0.03f * std::sin(angle * 7), 0.32f);
        const float soot = Ramp(distance, 0.75f + 0.23f * cracks, 0.2f) * (0.6f + 0.4f * cracks);
        return Grey(Lerp(0.9f, 0.25f, hole), std::max(hole, soot));
    });
    return picture;
}

Picture EffectPictures::Splats() {
    static const auto& picture =
        Make(192, [splats = std::array{Splat(1), Splat(2), Splat(3), Splat(4)}](Vector2 place) {
            const bool isRight = place.x > 0, isUp = place.y > 0;
            const Vector2 within = place * 2.f - Vector2(isRight ? 1 : -1, isUp ? 1 : -1);
            const float depth = Depth(splats[isRight + 2 * isUp], within);
            return Grey(Lerp(0.85f, 1, Ramp(depth, 1, 3)), Ramp(depth, 0.8f, 1.1f));
        });
    return picture;
}

Picture EffectPictures::Casing() {
    static const Picture& picture = Make(32, [](Vector2 place) {
        const float shade = (place.x < -0.7f ? 0.6f : 1) * (1 - 0.9f * std::abs(place.y - 0.1f));
        return Grey(shade, std::abs(place.y) < 0.3f && std::abs(place.x) < 0.9f ? 1 : 0);
    });
    return picture;
}
