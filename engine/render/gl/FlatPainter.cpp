/*
 * Draws a list's commands in order, blended and cut to their clip rectangles. A matrix takes
 * positions from the list's screen size to clip space, while `stretch` takes the rectangles to
 * target pixels. Vertices and indices are uploaded once, and the commands pick ranges of them.
 */
#include "engine/render/gl/FlatPainter.h"

#include <epoxy/gl.h>

#include <glm/ext/matrix_transform.hpp>

#include <cmath>

namespace engine::gl {

void FlatPainter::Draw(const DrawList& list, const Vector2& size, const Framebuffer& target, Depth depth) {
    if (list.commands.empty()) return;
    target.Bind();
    if (depth == Depth::AboveAll) {
        glDisable(GL_DEPTH_TEST);
    } else {
        glEnable(GL_DEPTH_TEST);
    }
    glDepthMask(false);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    // Alpha has its own factors so that coverage adds up: 0.5 over 0.5 gives 0.75.
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glEnable(GL_SCISSOR_TEST);

    _vertices.clear();
    for (const DrawVertex& vertex : list.vertices) {
        // -1 is the near plane, as the matrix below leaves z alone.
        const float z = depth == Depth::OfVertices ? vertex.depth : -1;
        _vertices.push_back({Vector3(vertex.position, z), vertex.uv, vertex.color});
    }
    _triangles.Set(_vertices, list.indices);
    _triangles.Use(glm::scale(glm::translate(glm::mat4(1), {-1, -1, 0}), {2 / size.x, 2 / size.y, 1}));

    const Vector2 stretch = Vector2(target.width, target.height) / size;
    for (const DrawCommand& command : list.commands) {
        // Rounds outwards to keep partly covered pixels: 10.4 to 20.2 with a stretch of 1.5 is
        // 15.6 to 30.3, which becomes 15 to 31.
        int left = std::max(static_cast<int>(std::floor(command.clip.x * stretch.x)), 0);
        int bottom = std::max(static_cast<int>(std::floor(command.clip.y * stretch.y)), 0);
        int width = std::min(static_cast<int>(std::ceil(command.clip.z * stretch.x)), target.width) - left;
        int height = std::min(static_cast<int>(std::ceil(command.clip.w * stretch.y)), target.height) - bottom;
        if (width <= 0 || height <= 0) continue;
        glScissor(left, bottom, width, height);
        _pictures.Bind(command.image, Pictures::Use::Flat);
        _triangles.Draw(command.firstIndex, command.indexCount);
    }
    // The scissor and the depth mask would also restrict a later glClear.
    glDisable(GL_SCISSOR_TEST);
    glDepthMask(true);
}

}  // namespace engine::gl
