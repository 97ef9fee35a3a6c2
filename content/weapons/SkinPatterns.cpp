/*
 * Paints the skin textures, each as a function from a pixel position to a colour. Camouflage,
 * Embers and Ice are cut out of the shared cloud image; Sheen and Stripes come from formulas.
 * White leaves the skin's colour as it is, since the texture multiplies it. The patterns must
 * match at opposite edges, so keep the frequencies and scales whole numbers.
 */
#include "content/weapons/SkinPatterns.h"

#include "content/pictures/PaintedImage.h"
#include "engine/draw/Patterns.h"

#include <map>
#include <numbers>

using namespace engine;

namespace {

constexpr int size = 256;  ///< as that of the clouds

float CloudAt(const Vector2& pixel) {
    // Wraps around: pixel (300, 10) reads column 44 of row 10. Coordinates must not be negative,
    // or the index would be too.
    return Color::FromPacked(Patterns::Clouds()->pixels[int(pixel.y) % size * size + int(pixel.x) % size]).r;
}

Color Camouflage(const Vector2& at) {
    Color color = Color::White;
    const auto spread = [&](const Color& tone, const Vector2& from, float least) {
        // Doubling y flattens the patches, and 512 still wraps to 0. Each tone starts elsewhere in
        // the clouds, so the patches differ.
        const float cloud = CloudAt(from + at * Vector2(1, 2));
        color = Lerp(color, tone, glm::smoothstep(least, least + 0.03f, cloud));
    };
    spread({0.52f, 0.66f, 0.6f}, {90, 50}, 0.46f);
    spread({0.72f, 0.48f, 0.4f}, {170, 130}, 0.54f);
    // Later tones cover earlier ones; the rising thresholds keep them smaller.
    spread({0.27f, 0.24f, 0.26f}, {0, 0}, 0.58f);
    return color;
}

/// From 0 in the middle of a shard to 1 where it meets the next one: each belongs to the highest of some clouds.
float Crack(const Vector2& at) {
    float highest = 0, second = 0;
    for (int cloud = 0; cloud < 5; ++cloud) {
        const float height = CloudAt(at + float(cloud) * Vector2(57, 97));
        // Must come before highest changes. Heights 0.5, 0.7, 0.6 leave 0.7 as highest and 0.6 as
        // second.
        second = std::max(second, std::min(highest, height));
        highest = std::max(highest, height);
    }
    // A lead of 0.25 or more gives 0, a lead of 0.05 gives 0.8, a tie gives 1.
    return 1 - std::min((highest - second) * 4, 1.f);
}

Color Embers(const Vector2& at) {
    const float crack = Crack(at);
    const Color coal = Lerp(Color{0.2f, 0.13f, 0.13f}, Color{0.8f, 0.3f, 0.2f}, glm::smoothstep(0.6f, 0.95f, crack));
    return Lerp(coal, Color::White, glm::smoothstep(0.88f, 0.94f, crack));
}

Color Ice(const Vector2& at) {
    const float crack = Crack(at);
    const Color ice = Lerp(Color{0.35f, 0.6f, 0.8f}, Color{0.6f, 0.8f, 0.9f}, glm::smoothstep(0.2f, 0.9f, crack));
    return Lerp(ice, Color::White, glm::smoothstep(0.9f, 0.95f, crack));
}

Color Sheen(const Vector2& at) {
    // Grows by a full turn over the width or the height, so the whole multiples below repeat at
    // the edges.
    const float way = (at.x + at.y) / size * 2 * std::numbers::pi_v<float>;
    const float gleam = 0.5f + 0.3f * std::sin(2 * way) + 0.2f * std::sin(5 * way + 1);
    return Lerp(Color{0.76f, 0.53f, 0.18f}, Color::White, gleam * gleam);
}

/// A broad one and a thin one, in turn.
Color Stripes(const Vector2& at) {
    // Four periods across the picture.
    const float way = glm::fract((at.x + at.y) * 4 / size);
    const auto stripe = [&](float from, float to) {
        return glm::smoothstep(from, from + 0.02f, way) - glm::smoothstep(to, to + 0.02f, way);
    };
    // The stripes end at 0.56 and 0.8 with their soft edges, so they neither overlap nor get cut
    // at the wrap.
    return Lerp(Color{0.9f, 0.12f, 0.4f}, Color::White, stripe(0, 0.54f) + stripe(0.66f, 0.78f));
}

Color ColorAt(SkinPattern pattern, const Vector2& at) {
    switch (pattern) {
        case SkinPattern::Camouflage: return Camouflage(at);
        case SkinPattern::Embers: return Embers(at);
        case SkinPattern::Ice: return Ice(at);
        case SkinPattern::Sheen: return Sheen(at);
        case SkinPattern::Stripes: return Stripes(at);
    }
    return Color::White;
}

}  // namespace

const std::shared_ptr<const Image>& PictureOf(SkinPattern pattern) {
    // Never destroyed, and a map keeps its entries in place, so the returned reference stays valid
    // as other pictures are added.
    static auto& pictures = *new std::map<SkinPattern, std::shared_ptr<const Image>>;
    auto& picture = pictures[pattern];
    if (!picture) picture = Content::PaintImage(size, [=](const Vector2& at) { return ColorAt(pattern, at); });
    return picture;
}
