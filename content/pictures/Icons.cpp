#include "content/pictures/Icons.h"

#include "engine/draw/Color.h"
#include "engine/math/Vector.h"

#include <algorithm>
#include <cmath>
#include <map>

using namespace engine;

namespace {

constexpr int size = 128;
constexpr float penWidth = 9;  // an icon is 100 wide and high, with the origin at its lower left corner

using Line = std::vector<Vector2>;

/// Clockwise from the top, in degrees.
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

std::vector<Line> Gear() {
    std::vector<Line> lines{Arc({50, 50}, 13, 0, 360), Arc({50, 50}, 29, 0, 360)};
    for (int tooth = 0; tooth < 8; ++tooth) {
        const float angle = glm::radians(45 * float(tooth));
        const Vector2 outwards{std::sin(angle), std::cos(angle)};
        lines.push_back({Vector2(50) + outwards * 33.f, Vector2(50) + outwards * 42.f});
    }
    return lines;
}

std::vector<Line> LinesOf(Icon icon) {
    switch (icon) {
        case Icon::Jump: return {{{50, 24}, {50, 88}}, ArrowHead({50, 88}, {0, 1}, 27), {{22, 8}, {78, 8}}};
        case Icon::Crouch: return {{{50, 92}, {50, 26}}, ArrowHead({50, 26}, {0, -1}, 27), {{22, 8}, {78, 8}}};
        case Icon::Attack:
            return {{{50, 92}, {38, 78}, {34, 60}, {34, 22}, {66, 22}, {66, 60}, {62, 78}, {50, 92}},
                    {{34, 40}, {66, 40}},
                    {{30, 10}, {70, 10}}};
        case Icon::Aim:
            return {Arc({50, 50}, 30, 0, 360),
                    {{50, 92}, {50, 62}},
                    {{50, 8}, {50, 38}},
                    {{8, 50}, {38, 50}},
                    {{92, 50}, {62, 50}}};
        case Icon::Reload: return {Arc({50, 44}, 34, 50, 355), ArrowHead({52, 78}, {1, 0}, 16)};
        case Icon::Menu: return {{{16, 76}, {84, 76}}, {{16, 50}, {84, 50}}, {{16, 24}, {84, 24}}};
        case Icon::Close: return {{{22, 22}, {78, 78}}, {{22, 78}, {78, 22}}};
        case Icon::Plus: return {{{50, 18}, {50, 82}}, {{18, 50}, {82, 50}}};
        case Icon::Minus: return {{{18, 50}, {82, 50}}};
        case Icon::Play: return {{{30, 20}, {80, 50}, {30, 80}, {30, 20}}};
        case Icon::Settings: return Gear();
    }
    return {};
}

float DistanceTo(const Line& line, const Vector2& point) {
    float nearest = INFINITY;
    for (size_t i = 1; i < line.size(); ++i) {
        const Vector2 way = line[i] - line[i - 1];
        const float along = std::clamp(glm::dot(point - line[i - 1], way) / SqrLength(way), 0.f, 1.f);
        nearest = std::min(nearest, Length(point - line[i - 1] - way * along));
    }
    return nearest;
}

SpriteRef Draw(Icon icon) {
    const auto lines = LinesOf(icon);
    constexpr float pixel = 100.f / size;
    auto image = std::make_shared<Image>(Image{size, size, {}, 0});
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const Vector2 point = pixel * Vector2(float(x) + 0.5f, float(size - y) - 0.5f);
            float nearest = INFINITY;
            for (const Line& line : lines) nearest = std::min(nearest, DistanceTo(line, point));
            const float cover = std::clamp((penWidth / 2 - nearest) / pixel + 0.5f, 0.f, 1.f);
            image->pixels.push_back(Color::White.WithAlpha(cover).Packed());
        }
    }
    return std::make_shared<Sprite>(Sprite{.image = image});
}

}  // namespace

const SpriteRef& SpriteOf(Icon icon) {
    static auto& drawn = *new std::map<Icon, SpriteRef>;
    SpriteRef& sprite = drawn[icon];
    if (!sprite) sprite = Draw(icon);
    return sprite;
}
