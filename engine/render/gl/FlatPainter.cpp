#include "engine/render/gl/FlatPainter.h"

#include <epoxy/gl.h>

#include <cmath>
#include <cstddef>

namespace engine::gl {

namespace {

constexpr const char* vertexSource = R"(
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
uniform vec2 size;
out vec2 place;
out vec4 tint;
void main() {
    place = uv;
    tint = color;
    gl_Position = vec4(position / size * 2.0 - 1.0, 0.0, 1.0);
})";

constexpr const char* fragmentSource = R"(
in vec2 place;
in vec4 tint;
uniform sampler2D picture;
out vec4 result;
void main() { result = tint * texture(picture, place); })";

}  // namespace

FlatPainter::FlatPainter(Pictures& pictures) : _pictures(pictures), _program(vertexSource, fragmentSource) {
    glGenVertexArrays(1, &_layout);
    glGenBuffers(2, _buffers);
    glBindVertexArray(_layout);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffers[1]);
    auto member = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    constexpr int stride = sizeof(DrawVertex);
    glVertexAttribPointer(0, 2, GL_FLOAT, false, stride, member(offsetof(DrawVertex, position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, false, stride, member(offsetof(DrawVertex, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, stride, member(offsetof(DrawVertex, color)));
    for (int place = 0; place < 3; ++place) glEnableVertexAttribArray(place);
}

void FlatPainter::Draw(const DrawList& list, const Framebuffer& target) {
    if (list.commands.empty()) return;
    target.Bind();
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glEnable(GL_SCISSOR_TEST);

    _program.Use();
    _program.Set("size", Vector2(target.width, target.height));
    glBindVertexArray(_layout);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, list.vertices.size() * sizeof(DrawVertex), list.vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, list.indices.size() * sizeof(uint32_t), list.indices.data(), GL_STREAM_DRAW);

    for (const DrawCommand& command : list.commands) {
        int left = std::max(static_cast<int>(std::floor(command.clip.x)), 0);
        int bottom = std::max(static_cast<int>(std::floor(command.clip.y)), 0);
        int width = static_cast<int>(std::ceil(std::min(command.clip.z, float(target.width)))) - left;
        int height = static_cast<int>(std::ceil(std::min(command.clip.w, float(target.height)))) - bottom;
        if (width <= 0 || height <= 0) continue;
        glScissor(left, bottom, width, height);
        _pictures.Bind(command.image, Pictures::Use::Flat);
        glDrawElements(GL_TRIANGLES, static_cast<int>(command.indexCount), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(command.firstIndex * sizeof(uint32_t)));
    }
    glDisable(GL_SCISSOR_TEST);
}

}  // namespace engine::gl
