// Draws the loose quads of a scene: pictures, lines, particles.
#pragma once

#include "engine/render/SceneGeometry.h"
#include "engine/render/SceneLight.h"
#include "engine/render/gl/Program.h"

namespace engine::gl {

class Quads {
public:
    Quads();

    /// The corners that the following runs speak of.
    void SetCorners(const std::vector<FlatVertex>& corners);
    void Draw(uint32_t firstQuad, uint32_t count, const Viewpoint& view, const SceneLight& light);

private:
    Program _program;
    unsigned _layout = 0;
    unsigned _buffers[2] = {};
};

}  // namespace engine::gl
