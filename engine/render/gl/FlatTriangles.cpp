/*
 * Keeps one vertex array, two buffers and a program for textured triangles without lighting. Set()
 * replaces the contents, Use() picks the projection and the fog, and Draw() then draws ranges of
 * the indices. Whoever holds this object shares its buffers, so finish the draws of one Set()
 * before the next.
 */
#include "engine/render/gl/FlatTriangles.h"

#include <epoxy/gl.h>

#include <cstddef>

namespace engine::gl {

namespace {

// fogRange holds the distance where the fog starts and its growth per unit of distance: with (50,
// 0.01) a point 100 away gets a share of 0.5.
constexpr const char* flatVertexSource = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
uniform mat4 toClip;
uniform vec3 eye;
uniform vec2 fogRange;
out vec2 place;
out vec4 tint;
out float fogShare;
void main() {
    place = uv;
    tint = color;
    fogShare = clamp((distance(position, eye) - fogRange.x) * fogRange.y, 0.0, 1.0);
    gl_Position = toClip * vec4(position, 1.0);
})";

// The fog changes the colour but not the alpha, so transparent parts stay transparent.
constexpr const char* flatFragmentSource = R"(
in vec2 place;
in vec4 tint;
in float fogShare;
uniform vec3 fog;
uniform sampler2D picture;
out vec4 result;
void main() {
    vec4 color = tint * texture(picture, place);
    result = vec4(mix(color.rgb, fog, fogShare), color.a);
})";

}  // namespace

FlatTriangles::FlatTriangles() : _program(flatVertexSource, flatFragmentSource) {
    glGenVertexArrays(1, &_layout);
    glGenBuffers(2, _buffers);
    glBindVertexArray(_layout);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    // The vertex array remembers this binding but not that of GL_ARRAY_BUFFER, which is why Set()
    // binds only the latter again.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffers[1]);
    auto member = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    constexpr int stride = sizeof(FlatVertex);
    glVertexAttribPointer(0, 3, GL_FLOAT, false, stride, member(offsetof(FlatVertex, position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, false, stride, member(offsetof(FlatVertex, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, stride, member(offsetof(FlatVertex, color)));
    for (int place = 0; place < 3; ++place) glEnableVertexAttribArray(place);
}

void FlatTriangles::Set(const std::vector<FlatVertex>& vertices, const std::vector<uint32_t>& indices) {
    glBindVertexArray(_layout);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, vertices.size() * sizeof(FlatVertex), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof(uint32_t), indices.data(), GL_STREAM_DRAW);
}

void FlatTriangles::Use(const glm::mat4& toClip) {
    _program.Use();
    _program.Set("toClip", toClip);
    // The program keeps its uniforms, so the fog of an earlier world draw has to be switched off.
    _program.Set("fogRange", Vector2(0));
}

void FlatTriangles::Use(const Viewpoint& view, const SceneLight& light) {
    // Comes first, because it resets the fog range that is set below.
    Use(view.worldToClip);
    _program.Set("eye", view.position);
    _program.Set("fog", glm::sqrt(light.fog));
    _program.Set("fogRange", light.FogRange());
}

void FlatTriangles::Draw(uint32_t firstIndex, uint32_t count) const {
    glBindVertexArray(_layout);
    // The offset is in bytes: index 6 is at 24.
    glDrawElements(GL_TRIANGLES, static_cast<int>(count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(firstIndex * sizeof(uint32_t)));
}

}  // namespace engine::gl
