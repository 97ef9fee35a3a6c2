#include "engine/draw/Patterns.h"

#include "engine/draw/Color.h"
#include "engine/math/Vector.h"

#include <algorithm>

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

}  // namespace

const std::shared_ptr<const Image>& Patterns::SoftDot() {
    static const auto& image = *new std::shared_ptr<const Image>(Make(64, [](int x, int y) {
        float near = std::clamp(1 - Length(Vector2(x, y) - 31.5f) / 32, 0.f, 1.f);
        return Color::White.WithAlpha(near * near * (3 - 2 * near));
    }));
    return image;
}

const std::shared_ptr<const Image>& Patterns::Tile() {
    static const auto& image = *new std::shared_ptr<const Image>(Make(128, [](int x, int y) {
        int edge = std::min({x, y, 127 - x, 127 - y});
        // Two quarters are a little darker, which gives large floors a scale.
        float tone = edge < 1 ? 0.74f : edge < 2 ? 0.84f : x / 64 != y / 64 ? 0.96f : 1;
        return Color{tone, tone, tone};
    }));
    return image;
}

}  // namespace engine
