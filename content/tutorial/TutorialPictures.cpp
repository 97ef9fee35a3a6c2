/*
 * Paints the tutorial's pictures from geometry instead of loading them. Filled pictures are lists
 * of rounded shapes: for each pixel the signed distance to every shape decides the colour, and the
 * smallest of these distances decides the alpha, which also yields the outline. The line pictures
 * go through IconPen instead. Both kinds use the same coordinates, from 0 to 100.
 */
#include "content/tutorial/TutorialPictures.h"

#include "content/pictures/IconPen.h"
#include "content/pictures/PaintedImage.h"
#include "content/style/Style.h"

using namespace engine;
using IconPen::Arc;
using IconPen::Line;

namespace {

/// The area inside the corners, grown by the radius: two corners make a capsule. A picture is 100 wide and high.
struct Shape {
    // Closed: the last corner is joined to the first. At least two different corners are needed,
    // because DistanceTo starts from the last one and divides by the length of each side.
    Line corners;
    float radius;
    Color color = Color::White;

    /// Negative inside.
    float DistanceTo(const Vector2& point) const {
        // Takes the distance to the nearest side and flips isInside at each side that a ray
        // towards positive x crosses. With two corners the same side is walked there and back, so
        // the flips cancel out and only the radius gives the shape its area.
        float nearest = INFINITY;
        bool isInside = false;
        for (Vector2 from = corners.back(); const Vector2& to : corners) {
            const Vector2 way = to - from, offset = point - from;
            const float along = std::clamp(glm::dot(offset, way) / SqrLength(way), 0.f, 1.f);
            nearest = std::min(nearest, Length(offset - way * along));
            if ((from.y > point.y) != (to.y > point.y) && offset.x < way.x * offset.y / way.y) isInside = !isInside;
            from = to;
        }
        return (isInside ? -nearest : nearest) - radius;
    }
};

constexpr Color ink = Style::Panel;

/// One over the other, with an outline around them all.
SpriteRef Paint(const std::vector<Shape>& shapes) {
    constexpr int size = 128;
    constexpr float pixel = 100.f / size, outline = 3.5f;
    // Softens an edge over one pixel, which is 0.78 units: half a pixel inside gives 1, on the
    // edge 0.5, half a pixel outside 0.
    const auto cover = [](float distance) { return std::clamp(0.5f - distance / pixel, 0.f, 1.f); };
    const auto image = Content::PaintImage(size, [&](Vector2 center) {
        const Vector2 point = pixel * center;
        Color color = ink;
        float nearest = INFINITY;
        for (const Shape& shape : shapes) {
            const float distance = shape.DistanceTo(point);
            // Later shapes cover earlier ones, so the order in a list matters.
            color = Lerp(color, shape.color, cover(distance));
            nearest = std::min(nearest, distance);
        }
        // Alpha reaches 3.5 units beyond the nearest shape. No shape colours that band, so it
        // keeps the ink it started with.
        return color.WithAlpha(cover(nearest - outline));
    });
    return std::make_shared<Sprite>(Sprite{.image = image});
}

// The first capsule is the pointing finger; Fingertip, at (40, 90) in these units, lies inside its
// rounded end. The three thin ink lines part the fingers and must follow the palm, which would
// cover them.
std::vector<Shape> Hand() {
    return {{{{40, 87}, {40, 40}}, 7.5f},
            {{{54, 58}, {54, 40}}, 7},
            {{{67, 54}, {67, 40}}, 7},
            {{{79, 48}, {79, 36}}, 6.5f},
            {{{19, 44}, {42, 18}}, 7},
            {{{42, 40}, {77, 38}, {70, 14}, {46, 14}}, 8},
            {{{47.3f, 62}, {47.3f, 48}}, 1.1f, ink},
            {{{60.5f, 58}, {60.5f, 46}}, 1.1f, ink},
            {{{73.3f, 53}, {73.3f, 43}}, 1.1f, ink}};
}

std::vector<Shape> Mouse(const Color& leftButton) {
    // Shares the centre and the radius of 29 with the body's upper end, so the button stays flush
    // with the body.
    Line button = Arc({50, 65}, 29, -90, 0);
    button.insert(button.end(), {{50, 54}, {21, 54}});
    return {{{{50, 65}, {50, 35}}, 29},
            {button, 0, leftButton},
            {{{22, 54}, {78, 54}}, 1.5f, ink},
            {{{50, 54}, {50, 93}}, 1.5f, ink},
            {{{50, 68}, {50, 79}}, 4.5f, ink}};
}

Line StarCorners() {
    Line corners;
    for (int i = 0; i < 10; ++i) {
        const float angle = glm::radians(36.f * float(i));
        // Even corners lie 42 from the centre and odd ones 19, so corner 0 is a point at (50, 89).
        corners.push_back(Vector2(50, 47) + Vector2(std::sin(angle), std::cos(angle)) * (i % 2 ? 19.f : 42.f));
    }
    return corners;
}

}  // namespace

SpriteRef Tutorial::SpriteOf(Cutout cutout) {
    switch (cutout) {
        case Cutout::Finger: return Paint(Hand());
        case Cutout::Mouse: return Paint(Mouse(Color::White));
        case Cutout::MouseLeftButton: return Paint(Mouse(Style::Selected));
        case Cutout::Pointer: return Paint({{{{14, 76}, {50, 62}, {86, 76}, {50, 12}}, 6, Style::Selected}});
        case Cutout::Arrow:
            return Paint(
                {{{{50, 88}, {84, 50}, {62, 50}, {62, 12}, {38, 12}, {38, 50}, {16, 50}}, 6, Style::Selected}});
        case Cutout::Star: return Paint({{StarCorners(), 3, Style::Selected}});
    }
    return nullptr;
}

SpriteRef Tutorial::CircleLine() {
    // Drawn once and shared by all callers. It is never deleted, so no destructor runs at exit
    // while something may still use it.
    static const auto& circle = *new SpriteRef(IconPen::Draw({Arc({50, 50}, 45)}));
    return circle;
}

SpriteRef Tutorial::RunIcon() {
    return IconPen::Draw({Arc({64, 86}, 5),
                          {{56, 68}, {44, 42}, {62, 28}, {56, 7}},
                          {{44, 42}, {34, 24}, {12, 22}},
                          {{22, 56}, {34, 70}, {56, 68}, {68, 54}, {86, 56}}});
}
