/*
 * Paints four textures pixel by pixel, each on its first request, and keeps them until the process
 * ends. Make turns a function from pixel to colour into a square image. Courses and Clouds draw
 * all their random values before painting starts, so a pixel's colour doesn't depend on the order
 * of painting.
 */
#include "engine/draw/Patterns.h"

#include "engine/draw/Color.h"
#include "engine/math/Random.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

template <class Paint>
std::shared_ptr<const Image> Make(int size, Paint paint) {
    auto image = std::make_shared<Image>(Image{size, size, {}, 0});
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) image->pixels.push_back(paint(x, y).Packed());
    }
    return image;
}

/// Tileable value noise on a grid.
class Hills {
public:
    Hills(int columns, Random& chance) : _columns(columns) {
        for (int i = 0; i < columns * columns; ++i) _heights.push_back(chance.Range(0.f, 1.f));
    }
    float At(float x, float y) const {
        // Truncation equals rounding down only because x and y are never negative here.
        const int column = int(x), row = int(y);
        const float right = Ease(x - float(column)), up = Ease(y - float(row));
        return std::lerp(std::lerp(Height(column, row), Height(column + 1, row), right),
                         std::lerp(Height(column, row + 1), Height(column + 1, row + 1), right), up);
    }

private:
    // Flat at 0 and 1, so the slopes of neighbouring cells meet without a crease at the grid
    // lines. Ease(0.25) is about 0.16.
    static float Ease(float t) { return t * t * (3 - 2 * t); }
    // Wraps around, so in a grid of 8 column 8 reads column 0 and the right edge runs on into the
    // left.
    float Height(int column, int row) const { return _heights[row % _columns * _columns + column % _columns]; }

    int _columns;
    std::vector<float> _heights;
};

}  // namespace

const std::shared_ptr<const Image>& Patterns::SoftDot() {
    static const auto& image = *new std::shared_ptr<const Image>(Make(64, [](int x, int y) {
        // The middle lies between pixels 31 and 32, which keeps the 64 pixels symmetric. Corners
        // are farther away than 32 and clamp to 0.
        float near = std::clamp(1 - Length(Vector2(x, y) - 31.5f) / 32, 0.f, 1.f);
        return Color::White.WithAlpha(near * near * (3 - 2 * near));
    }));
    return image;
}

const std::shared_ptr<const Image>& Patterns::Tile() {
    static const auto& image = *new std::shared_ptr<const Image>(Make(512, [](int x, int y) {
        // Distance to the nearest border. The darkest joint is 4 pixels wide on each side, so it
        // shows as 8 between repeated tiles.
        int edge = std::min({x, y, 511 - x, 511 - y});
        // Two quarters are a little darker, which gives large floors a scale.
        float tone = edge < 4 ? 0.74f : edge < 8 ? 0.84f : x / 256 != y / 256 ? 0.96f : 1;
        return Color{tone, tone, tone};
    }));
    return image;
}

const std::shared_ptr<const Image>& Patterns::Courses() {
    static const auto& image = *new std::shared_ptr<const Image>([] {
        constexpr int length = 512 / PiecesInCourse, height = 512 / CourseCount;
        Random chance(11);
        float tones[CourseCount][PiecesInCourse];
        for (auto& course : tones) {
            for (float& tone : course) tone = chance.Range(0.87f, 1.f);
        }
        return Make(512, [&](int x, int y) {
            // Pieces are 128 by 64 pixels, and odd courses shift by 1 * 128 / 2 = 64. The
            // remainder by 512 joins the piece cut at the right edge to its other half at the
            // left, in the same tone.
            const int course = y / height, along = (x + course % 2 * length / 2) % 512;
            const int end = std::min(along % length, length - 1 - along % length);
            const int side = std::min(y % height, height - 1 - y % height);
            // Thinner at the ends, since pieces are longer than they are high, and stretch the picture.
            const float tone = side < 1 || end < 1 ? 0.7f : side < 2 ? 0.8f : tones[course][along / length];
            return Color{tone, tone, tone};
        });
    }());
    return image;
}

const std::shared_ptr<const Image>& Patterns::Clouds() {
    static const auto& image = *new std::shared_ptr<const Image>([] {
        constexpr int size = 256;
        Random chance(7);
        // All three grids draw from one generator, so changing their order or sizes changes the
        // picture.
        const Hills large(8, chance), middle(24, chance), small(48, chance);
        return Make(size, [&](int x, int y) {
            auto at = [&](const Hills& hills, float columns) {
                return hills.At(float(x) * columns / size, float(y) * columns / size);
            };
            // The column counts must match those of the grids, or the edges no longer meet: at x =
            // 255 the large grid is read at 7.97, just before it wraps. The weights add up to 1,
            // which keeps the density within 0..1.
            const float density = at(large, 8) * 0.6f + at(middle, 24) * 0.28f + at(small, 48) * 0.12f;
            return Color{density, density, density};
        });
    }());
    return image;
}

}  // namespace engine
