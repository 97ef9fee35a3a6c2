#include "content/pictures/IconPen.h"

#include "content/pictures/PaintedImage.h"
#include "engine/draw/Color.h"

#include <algorithm>
#include <cmath>

namespace IconPen {

using namespace engine;

constexpr int size = 128;
constexpr float penWidth = 9;

Line Arc(const Vector2& center, float radius, float from, float to) {
    Line line;
    const int steps = std::max(int(std::abs(to - from) / 12), 1);
    for (int i = 0; i <= steps; ++i) {
        const float angle = glm::radians(Lerp(from, to, float(i) / float(steps)));
        line.push_back(center + radius * Vector2(std::sin(angle), std::cos(angle)));
    }
    return line;
}

Line ArrowHead(const Vector2& tip, const Vector2& direction, float length) {
    const Vector2 back = direction * -length, aside = Vector2(direction.y, -direction.x) * length;
    return {tip + back + aside, tip, tip + back - aside};
}

static float DistanceTo(const Line& line, const Vector2& point) {
    float nearest = INFINITY;
    for (size_t i = 1; i < line.size(); ++i) {
        const Vector2 way = line[i] - line[i - 1];
        const float along = std::clamp(glm::dot(point - line[i - 1], way) / SqrLength(way), 0.f, 1.f);
        nearest = std::min(nearest, Length(point - line[i - 1] - way * along));
    }
    return nearest;
}

SpriteRef Draw(const std::vector<Line>& lines) {
    constexpr float pixel = 100.f / size;
    const auto image = Content::PaintImage(size, [&](Vector2 center) {
        const Vector2 point = pixel * center;
        float nearest = INFINITY;
        for (const Line& line : lines) nearest = std::min(nearest, DistanceTo(line, point));
        const float cover = std::clamp((penWidth / 2 - nearest) / pixel + 0.5f, 0.f, 1.f);
        return Color::White.WithAlpha(cover);
    });
    return std::make_shared<Sprite>(Sprite{.image = image});
}

}  // namespace IconPen
