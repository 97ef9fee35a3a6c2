/*
 * Draws textured, tinted quads with fog from one shared vertex buffer. SetCorners uploads the
 * corners of all quads and an index list that splits each into two triangles; Draw then picks a
 * run of quads by number, so SetCorners comes first. The picture is read from texture unit 0,
 * where Pictures::Bind puts it, and blending, depth and culling stay as the caller set them.
 */
#include "engine/render/gl/Quads.h"

#include <epoxy/gl.h>

#include <cstddef>

namespace engine::gl {

namespace {

constexpr const char* vertexSource = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
uniform mat4 worldToClip;
out vec3 place;
out vec2 picturePlace;
out vec4 tint;
void main() {
    place = position;
    picturePlace = uv;
    tint = color;
    gl_Position = worldToClip * vec4(position, 1.0);
})";

// The fog colour is linear and gets its square root here, to match the output of the solids.
// fogRange holds the start and one over the length: with (10, 0.05), fog begins at a distance of
// 10 and is full at 30, since (30 - 10) * 0.05 = 1.
constexpr const char* fragmentSource = R"(
in vec3 place;
in vec2 picturePlace;
in vec4 tint;
uniform vec3 eye, fog;
uniform vec2 fogRange;
uniform sampler2D picture;
out vec4 result;
void main() {
    vec4 color = tint * texture(picture, picturePlace);
    float share = clamp((distance(place, eye) - fogRange.x) * fogRange.y, 0.0, 1.0);
    result = vec4(mix(color.rgb, sqrt(fog), share), color.a);
})";

}  // namespace

Quads::Quads() : _program(vertexSource, fragmentSource) {
    glGenVertexArrays(1, &_layout);
    glGenBuffers(2, _buffers);
    glBindVertexArray(_layout);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    // The vertex array remembers this binding, so SetCorners can fill the index buffer after
    // binding only the array.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffers[1]);
    auto member = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    constexpr int stride = sizeof(FlatVertex);
    glVertexAttribPointer(0, 3, GL_FLOAT, false, stride, member(offsetof(FlatVertex, position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, false, stride, member(offsetof(FlatVertex, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, stride, member(offsetof(FlatVertex, color)));
    for (int place = 0; place < 3; ++place) glEnableVertexAttribArray(place);
}

void Quads::SetCorners(const std::vector<FlatVertex>& corners) {
    std::vector<uint32_t> indices;
    // Corners come in fours, in order around the quad: the second quad, with first = 4, gives the
    // triangles 4, 5, 6 and 4, 6, 7.
    for (uint32_t first = 0; first < corners.size(); first += 4) {
        indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
    glBindVertexArray(_layout);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, corners.size() * sizeof(FlatVertex), corners.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof(uint32_t), indices.data(), GL_STREAM_DRAW);
}

void Quads::Draw(uint32_t firstQuad, uint32_t count, const Viewpoint& view, const SceneLight& light) {
    _program.Use();
    _program.Set("worldToClip", view.worldToClip);
    _program.Set("eye", view.position);
    _program.Set("fog", light.fog);
    _program.Set("fogRange", light.FogRange());
    glBindVertexArray(_layout);
    // The offset is in bytes: quad 2 starts at 2 * 6 * 4 = 48.
    glDrawElements(GL_TRIANGLES, static_cast<int>(count * 6), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(firstQuad * 6 * sizeof(uint32_t)));
}

}  // namespace engine::gl
