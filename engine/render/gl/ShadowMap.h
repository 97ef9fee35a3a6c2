// The sun's depth map: whatever lies behind it is in shadow.
#pragma once

#include "engine/render/gl/Program.h"
#include "engine/render/gl/Solids.h"

namespace engine::gl {

class ShadowMap {
public:
    ShadowMap();

    /// Leaves the map bound to the second texture unit.
    void Draw(Solids& solids, const std::vector<SolidBatch>& batches, const Viewpoint& sunView, int pixels);

private:
    void Resize(int pixels);

    Program _program;
    unsigned _framebuffer = 0;
    unsigned _depth = 0;    ///< drawn into
    unsigned _texture = 0;  ///< its copy, for shaders
    int _pixels = 0;
};

}  // namespace engine::gl
