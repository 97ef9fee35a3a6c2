// Draws the 2D triangles of widgets and debug windows.
#pragma once

#include "engine/draw/DrawList.h"
#include "engine/render/gl/FlatTriangles.h"
#include "engine/render/gl/Pictures.h"
#include "engine/render/gl/Target.h"

namespace engine::gl {

class FlatPainter {
public:
    /// Where a list lies in the depth buffer.
    enum class Depth { AboveAll, Nearest, OfVertices };

    FlatPainter(Pictures& pictures, FlatTriangles& triangles) : _pictures(pictures), _triangles(triangles) {}

    /// The list was built for a screen of `size`, and is stretched to the target.
    void Draw(const DrawList& list, const Vector2& size, const Framebuffer& target, Depth depth);

private:
    Pictures& _pictures;
    FlatTriangles& _triangles;
    std::vector<FlatVertex> _vertices;
};

}  // namespace engine::gl
