/*
 * Paints the pictures for particles by formula instead of loading them. Every public function
 * holds its picture in a static, painted at the first call and never freed, and returns a copy of
 * it. A painter gets one place at a time and answers with colour and opacity; nearly all edges are
 * made by Ramp, whose narrow range between two distances smooths the outline. Shapes with random
 * parts use fixed seeds, so they come out the same each time.
 */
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
    // With from above to it falls instead of rising, which is how shapes get a soft outer edge:
    // Ramp(0.9, 0.95, 0.8) gives t = 1/3 and so about 0.26. The two must differ, or it divides by
    // zero.
    const float t = std::clamp((value - from) / (to - from), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}

Color Grey(float shade, float alpha) { return {shade, shade, shade, alpha}; }

float AngleOf(const Vector2& place) { return std::atan2(place.y, place.x); }

/// For four pictures in one: which of them, and where in it.
std::pair<int, Vector2> Quarter(const Vector2& place) {
    const bool isRight = place.x > 0, isUp = place.y > 0;
    // The right half adds 1 and the upper half 2. The place (0.5, -0.5) is thus the middle of
    // picture 1, where 0.5 * 2 - 1 and -0.5 * 2 + 1 are both 0.
    return {isRight + 2 * isUp, place * 2.f - Vector2(isRight ? 1 : -1, isUp ? 1 : -1)};
}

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

/// Rings of balls around one in the middle. The lower ones come last, before the others.
std::vector<Blob> Heap(int rings, float extent, float smallest, float largest, uint64_t seed) {
    Random chance(seed);
    std::vector<Blob> balls;
    for (int ring = 0; ring < rings; ++ring) {
        const int count = 1 + 4 * ring;
        const float turn = chance.Range(0.f, 6.283f);
        for (int i = 0; i < count; ++i) {
            const float angle = turn + (float(i) + chance.Range(0.f, 0.5f)) * 6.283f / float(count);
            const float size = chance.Range(smallest, largest);
            // Leaves room for the ball itself: in the last ring, one of size 0.4 in an extent of
            // 0.97 is centred at 0.57 and ends at 0.97. There must be at least two rings, as one
            // would give 0 / 0.
            const float reach = (extent - size) * float(ring) / float(rings - 1);
            balls.push_back({Vector2(std::cos(angle), std::sin(angle)) * reach, size});
        }
    }
    std::ranges::sort(balls, std::greater(), [](const Blob& ball) { return ball.centre.y; });
    return balls;
}

struct Billow {
    float inside;  ///< how far the place lies within the outline
    float light;
};

/// Smoke as one draws it: the sun lights each ball from above, in three tones.
Billow BillowAt(const std::vector<Blob>& balls, const Vector2& place, float softness) {
    constexpr Vector2 sun{-0.4f, 0.9f};
    Billow billow{-1, 0.5f};
    for (const Blob& ball : balls) {
        const Vector2 aside = place - ball.centre;
        const float inside = ball.radius - Length(aside);
        if (inside > 0) {
            const float rim = Length(aside / ball.radius + sun * 0.6f) + ball.centre.y * 0.3f;
            const float shadow = Length(aside / ball.radius - sun * 0.5f) - ball.centre.y * 0.3f;
            // Adds up to 0 in the shade, 1 between and 2 in the light, and is halved below. The
            // height of the ball's centre counts too, so upper balls are brighter.
            const float light =
                1 + Ramp(rim, 1.02f - softness, 1.02f + softness) - Ramp(shadow, 1.12f - softness, 1.12f + softness);
            // The first ball at a place sets its light outright, each later one is blended in over
            // 0.03 at its rim. This relies on billow.inside still being the value from before this
            // ball, so it must be updated afterwards.
            billow.light = Lerp(billow.light, light / 2, billow.inside > 0 ? Ramp(inside, 0, 0.03f) : 1);
        }
        billow.inside = std::max(billow.inside, inside);
    }
    return billow;
}

std::vector<Blob> Puff(uint64_t seed) { return Heap(2, 0.97f, 0.36f, 0.6f, seed); }

/// Four, two by two.
const Picture& MakePuffs(const Color& shadow) {
    return Make(256, [&, puffs = std::array{Puff(1), Puff(2), Puff(3), Puff(4)}](Vector2 place) {
        const auto [which, within] = Quarter(place);
        const Billow billow = BillowAt(puffs[which], within, 0.04f);
        return Lerp(shadow, Color::White, billow.light).WithAlpha(Ramp(billow.inside, 0, 0.04f));
    });
}

/// A pool with arms of ever smaller drops.
std::vector<Blob> Splat(uint64_t seed) {
    Random chance(seed);
    std::vector<Blob> blobs{{{0, 0}, 0.36f}};
    constexpr int arms = 9;
    for (int arm = 0; arm < arms; ++arm) {
        // An arm has 40 degrees and starts within the first 28 of them, so neighbours stay at
        // least 12 apart. The last drop ends at 0.88 + 0.07 = 0.95 at most, inside its quarter.
        const float angle = (arm + chance.Range(0.f, 0.7f)) * 6.283f / arms, reach = chance.Range(0.55f, 0.88f);
        const Vector2 way(std::cos(angle), std::sin(angle));
        blobs.push_back({way * reach * 0.6f, chance.Range(0.05f, 0.11f)});
        blobs.push_back({way * reach, chance.Range(0.03f, 0.07f)});
    }
    return blobs;
}

}  // namespace

Picture EffectPictures::Puffs() {
    static const auto& picture = MakePuffs(Color::Rgb(0x9A98A6));
    return picture;
}

Picture EffectPictures::Blazes() {
    static const auto& picture = MakePuffs(Color::Rgb(0xFF8050));
    return picture;
}

Picture EffectPictures::Dust() {
    static const auto& picture = Make(64, [](Vector2 place) {
        const float angle = AngleOf(place);
        const float edge = 0.86f + 0.07f * std::sin(angle * 5) + 0.05f * std::sin(angle * 8 + 1);
        const float billows = std::sin(place.x * 6 + 2 * std::sin(place.y * 4)) * std::sin(place.y * 5 + 1);
        return Grey(0.92f + 0.07f * billows, Ramp(Length(place), edge, edge * 0.4f));
    });
    return picture;
}

Picture EffectPictures::Cloud() {
    static const auto& picture = Make(256, [balls = Heap(4, 0.86f, 0.2f, 0.32f, 5)](Vector2 place) {
        const Billow billow = BillowAt(balls, place, 0.15f);
        return Lerp(Color::Rgb(0x868A92), Color::Rgb(0xD2D6DC), billow.light).WithAlpha(Ramp(billow.inside, 0, 0.04f));
    });
    return picture;
}

Picture EffectPictures::Flame() {
    static const auto& picture = Make(128, [](Vector2 place) {
        const auto tongue = [&](float height) {
            // Half the flame's width, which is 0 at the foot and the tip; the tiny addend prevents
            // a division by zero there. The heart asks with 1.5 times the height, beyond 1 for the
            // upper third, hence the max.
            const float width = 1.55f * std::sqrt(height) * std::max(1 - height, 0.f) + 1e-6f;
            return std::abs(place.x - 0.16f * height * std::sin(height * 7)) / width;
        };
        const float height = (place.y + 1) / 2;
        const float heart = Ramp(tongue(height * 1.5f), 0.65f, 0.55f);
        return Lerp(Color::Rgb(0xFFBE80), Color::White, heart)
            .WithAlpha(Ramp(tongue(height), 1, 0.88f) * Ramp(height, 0, 0.05f));
    });
    return picture;
}

Picture EffectPictures::Star() {
    static const auto& picture = Make(256, [](Vector2 place) {
        constexpr std::array rays{0.98f, 0.6f, 0.8f, 0.5f, 0.92f, 0.64f, 0.74f, 0.54f};
        constexpr float half = 3.1416f / rays.size(), valley = 0.3f;
        // In units of one ray, counted from 4 to 12 rather than from -4, so that the remainder
        // below is never negative.
        const float turn = AngleOf(place) / (2 * half) + rays.size(), ray = std::round(turn);
        const float aside = std::abs(turn - ray) * 2 * half;
        // The edge leads from the ray's tip to the valley beside it.
        const Vector2 tip(rays[int(ray) % rays.size()], 0),
            edge = Vector2(std::cos(half), std::sin(half)) * valley - tip;
        const Vector2 offset = Vector2(std::cos(aside), std::sin(aside)) * Length(place) - tip;
        // Signed distance from the edge, negative within the star. At the middle of the picture,
        // with the ray of 0.98, it is about -0.16, well below -0.02 and so opaque.
        const float outside = (edge.y * offset.x - edge.x * offset.y) / Length(edge);
        return Grey(1, Ramp(outside, 0, -0.02f));
    });
    return picture;
}

Picture EffectPictures::Ring() {
    static const auto& picture = Make(256, [](Vector2 place) {
        return Grey(1, Ramp(Length(place), 0.78f, 0.9f) * Ramp(Length(place), 0.98f, 0.965f));
    });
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
        // The absolute value doubles the waves of 3.5 to seven cracks and makes both ends of the
        // circle meet. The power of 24 leaves just narrow lines of them, along which the soot
        // reaches 0.98 instead of 0.75.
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
            const auto [which, within] = Quarter(place);
            const float depth = Depth(splats[which], within);
            return Grey(Lerp(0.85f, 1, Ramp(depth, 1, 3)), Ramp(depth, 0.8f, 1.1f));
        });
    return picture;
}

Picture EffectPictures::Casing() {
    static const Picture& picture = Make(32, [](Vector2 place) {
        // Brightest slightly above the middle, which makes the flat box look round, and darker at
        // its left end.
        const float shade = (place.x < -0.7f ? 0.6f : 1) * (1 - 0.9f * std::abs(place.y - 0.1f));
        return Grey(shade, std::abs(place.y) < 0.3f && std::abs(place.x) < 0.9f ? 1 : 0);
    });
    return picture;
}
