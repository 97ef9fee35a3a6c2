// Unlit coloured triangles, for widgets, lines and particles.
#pragma once

#include "engine/render/SceneGeometry.h"
#include "engine/render/gl/Program.h"

namespace engine::gl {

class FlatTriangles {
public:
    FlatTriangles();

    /// Sets the vertices and indices that the following draws refer to.
    void Set(const std::vector<FlatVertex>& vertices, const std::vector<uint32_t>& indices);
    void Use(const glm::mat4& toClip);
    /// For geometry in the world.
    void Use(const Viewpoint& view, const SceneLight& light);
    void Draw(uint32_t firstIndex, uint32_t count) const;

private:
    Program _program;
    unsigned _layout = 0;
    unsigned _buffers[2] = {};
};

}  // namespace engine::gl
