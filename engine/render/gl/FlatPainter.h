// Draws the flat triangles of widgets and debug windows.
#pragma once

#include "engine/draw/DrawList.h"
#include "engine/render/gl/FlatTriangles.h"
#include "engine/render/gl/Pictures.h"
#include "engine/render/gl/Target.h"

namespace engine::gl {

class FlatPainter {
public:
    FlatPainter(Pictures& pictures, FlatTriangles& triangles) : _pictures(pictures), _triangles(triangles) {}

    /// The list was made for a picture of that size, and is stretched to the target.
    void Draw(const DrawList& list, const Vector2& size, const Framebuffer& target);

private:
    Pictures& _pictures;
    FlatTriangles& _triangles;
    std::vector<FlatVertex> _vertices;
};

}  // namespace engine::gl
