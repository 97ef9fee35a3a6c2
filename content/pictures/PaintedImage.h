// Images computed pixel by pixel.
#pragma once

#include "engine/draw/Color.h"
#include "engine/draw/Image.h"
#include "engine/math/Vector.h"

#include <memory>

namespace Content {

/// A square image. `colorAt` gets the centre of each pixel, in pixels from the lower left corner.
template <class ColorAt>
std::shared_ptr<const engine::Image> PaintImage(int size, ColorAt colorAt) {
    auto image = std::make_shared<engine::Image>(engine::Image{size, size, {}, 0});
    for (int y = size - 1; y >= 0; --y) {
        for (int x = 0; x < size; ++x) image->pixels.push_back(colorAt(engine::Vector2(x, y) + 0.5f).Packed());
    }
    return image;
}

/// The same with coordinates from -1 to 1.
template <class ColorAt>
std::shared_ptr<const engine::Image> PaintCentered(int size, ColorAt colorAt) {
    return PaintImage(size, [&](engine::Vector2 pixel) { return colorAt(pixel * (2.f / float(size)) - 1.f); });
}

}  // namespace Content
