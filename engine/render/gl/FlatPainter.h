// Draws the flat triangles of widgets and debug windows.
#pragma once

#include "engine/draw/DrawList.h"
#include "engine/render/gl/Pictures.h"
#include "engine/render/gl/Program.h"
#include "engine/render/gl/Target.h"

namespace engine::gl {

class FlatPainter {
public:
    explicit FlatPainter(Pictures& pictures);

    void Draw(const DrawList& list, const Framebuffer& target);

private:
    Pictures& _pictures;
    Program _program;
    unsigned _layout = 0;
    unsigned _buffers[2] = {};
};

}  // namespace engine::gl
