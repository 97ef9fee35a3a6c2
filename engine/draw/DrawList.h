// Flat triangles in screen pixels, with the origin at the bottom left. Widgets and debug windows write them and the
// renderer draws them, so neither knows the other.
#pragma once

#include "engine/draw/Image.h"
#include "engine/math/Vector.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

struct DrawVertex {
    Vector2 position;
    Vector2 uv;      ///< from the picture's top left corner
    uint32_t color;  ///< 0xAABBGGRR
    /// Among solids: from -1, the nearest that the camera sees, to 1.
    float depth = 0;
};

/// A run of triangles with one picture (white when null), cut at a rectangle.
struct DrawCommand {
    std::shared_ptr<const Image> image;
    Vector4 clip;  ///< left, bottom, right, top
    uint32_t firstIndex;
    uint32_t indexCount;
};

struct DrawList {
    std::vector<DrawVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<DrawCommand> commands;
    /// Hidden by what stands before it, in place of lying over everything.
    bool isAmongSolids = false;
};

}  // namespace engine
