/*
 * Turns lines into an icon by way of distances: Measure lowers each pixel's distance to the
 * nearest stroke, one segment at a time, and Draw converts the distances to alpha only at the end.
 * Strokes that cross therefore do not add up to a brighter spot.
 */
#include "content/pictures/IconPen.h"

#include "engine/draw/Color.h"

#include <algorithm>
#include <cmath>

namespace IconPen {

using namespace engine;

constexpr int size = 128;
// One pixel is 100 / 128 = 0.78 icon units.
constexpr float penWidth = 9, pixel = 100.f / size;

Line Arc(const Vector2& center, float radius, float from, float to) {
    Line line;
    // One step for each 12 degrees, so a full circle has 30 steps and 31 points, the last of which
    // closes it.
    const int steps = std::max(int(std::abs(to - from) / 12), 1);
    for (int i = 0; i <= steps; ++i) {
        const float angle = glm::radians(Lerp(from, to, float(i) / float(steps)));
        line.push_back(center + radius * Vector2(std::sin(angle), std::cos(angle)));
    }
    return line;
}

Line ArrowHead(const Vector2& tip, const Vector2& direction, float length) {
    // The direction must have length 1, or the head is scaled with it. For (1, 0) and length 10,
    // the arms end 10 behind the tip and 10 to either side.
    const Vector2 back = direction * -length, aside = Vector2(direction.y, -direction.x) * length;
    return {tip + back + aside, tip, tip + back - aside};
}

/// Lowers the distances of the pixels that a pen on its way between two points touches.
static void Measure(std::vector<float>& distances, const Vector2& from, const Vector2& to) {
    // Half the pen plus one pixel, which leaves room for the soft edge.
    constexpr float reach = penWidth / 2 + pixel;
    const Vector2 low = (glm::min(from, to) - reach) / pixel, high = (glm::max(from, to) + reach) / pixel;
    const Vector2 way = to - from;
    for (int y = std::max(int(low.y), 0); y < std::min(int(high.y) + 1, size); ++y) {
        for (int x = std::max(int(low.x), 0); x < std::min(int(high.x) + 1, size); ++x) {
            const Vector2 point = pixel * (Vector2(x, y) + 0.5f) - from;
            // Clamping to the segment's ends is what makes the strokes' ends round.
            const float along = std::clamp(glm::dot(point, way) / SqrLength(way), 0.f, 1.f);
            float& nearest = distances[y * size + x];
            nearest = std::min(nearest, Length(point - way * along));
        }
    }
}

SpriteRef Draw(const std::vector<Line>& lines) {
    std::vector<float> distances(size * size, INFINITY);
    for (const Line& line : lines) {
        for (size_t i = 1; i < line.size(); ++i) Measure(distances, line[i - 1], line[i]);
    }
    const auto colorAt = [](float distance) {
        // Fades over one pixel across the pen's edge: alpha is 0.5 at a distance of exactly 4.5.
        return Color::White.WithAlpha(std::clamp((penWidth / 2 - distance) / pixel + 0.5f, 0.f, 1.f)).Packed();
    };
    const auto image = std::make_shared<Image>(Image{size, size, std::vector(distances.size(), colorAt(INFINITY))});
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const float distance = distances[y * size + x];
            // The image's rows start at the top while y counts from the bottom, hence the flip.
            // Pixels at 9 or more are already transparent.
            if (distance < penWidth) image->pixels[(size - 1 - y) * size + x] = colorAt(distance);
        }
    }
    return std::make_shared<Sprite>(Sprite{.image = image});
}

}  // namespace IconPen
