// A colour gradient over 0..1, with colour keys and alpha keys.
#pragma once

#include "engine/draw/Color.h"

#include <vector>

namespace engine {

struct Gradient {
    struct ColorKey {
        float time;
        Vector3 color;
    };
    struct AlphaKey {
        float time;
        float alpha;
    };

    /// White throughout.
    Gradient() = default;
    /// From one colour to another.
    Gradient(const Color& start, const Color& end)
        : colors{{0, {start.r, start.g, start.b}}, {1, {end.r, end.g, end.b}}}, alphas{{0, start.a}, {1, end.a}} {}
    Gradient(std::vector<ColorKey> colors, std::vector<AlphaKey> alphas)
        : colors(std::move(colors)), alphas(std::move(alphas)) {}

    Color Evaluate(float time) const;

    std::vector<ColorKey> colors{{0, Vector3(1)}};  ///< sorted by time
    std::vector<AlphaKey> alphas{{0, 1}};           ///< sorted by time
};

}  // namespace engine
