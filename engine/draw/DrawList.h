// 2D triangles in screen pixels, with the origin at the bottom left. Widgets and debug windows write them and the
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
    Vector2 uv;      ///< from the texture's top left corner
    uint32_t color;  ///< 0xAABBGGRR
    /// For depth testing: from -1 at the camera's near plane to 1.
    float depth = 0;
};

/// A run of triangles with one texture (white when null) and a clip rectangle.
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
    /// Depth-tested against the scene instead of drawn on top of it.
    bool isAmongSolids = false;
};

}  // namespace engine
