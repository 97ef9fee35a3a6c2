/*
 * Draws one triangle over the whole target and averages samples of the picture around each pixel.
 * The same program makes plain copies, with one sample and no reach. Depth test, culling and
 * blending are switched off and not restored.
 */
#include "engine/render/gl/Blur.h"

#include <epoxy/gl.h>

#include <algorithm>

namespace engine::gl {

namespace {

// Vertices 0, 1 and 2 get the corners (0, 0), (2, 0) and (0, 2), which is -1 to 3 in clip space,
// so the triangle covers the target without a vertex buffer. `place` is flipped because image rows
// run top-down.
constexpr const char* vertexSource = R"(
out vec2 place;
void main() {
    vec2 corner = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2);
    place = vec2(corner.x, 1.0 - corner.y);
    gl_Position = vec4(corner * 2.0 - 1.0, 0.0, 1.0);
})";

// The samples lie on a spiral that is rotated per pixel, which hides the low sample count.
constexpr const char* fragmentSource = R"(
in vec2 place;
uniform sampler2D picture;
uniform vec2 reach;
uniform int sampleCount;
out vec4 result;
void main() {
    float turn = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) * 6.2831853;
    vec4 sum = vec4(0.0);
    for (int i = 0; i < sampleCount; i++) {
        float angle = turn + float(i) * 2.3999632;
        float far = sqrt((float(i) + 0.5) / float(sampleCount));
        sum += texture(picture, place + vec2(cos(angle), sin(angle)) * far * reach);
    }
    result = sum / float(sampleCount);
})";

}  // namespace

Blur::Blur(Pictures& pictures) : _pictures(pictures), _program(vertexSource, fragmentSource) {
    glGenVertexArrays(1, &_layout);
}

void Blur::Draw(const std::shared_ptr<const Image>& picture, const Material& material, const Framebuffer& to) {
    static const Shader* blur = Shader::Find("Custom/StochasticBlur");
    static const int size = ShaderProperty("_BlurSize"), samples = ShaderProperty("_SampleCount");
    bool isBlurred = material.shader == blur;
    to.Bind();
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    _program.Use();
    // From pixels to texture coordinates: 8 pixels on a target 400 wide are 0.02.
    _program.Set("reach", isBlurred ? material.GetFloat(size) / Vector2(to.width, to.height) : Vector2(0));
    // At least 1, as the shader divides by it.
    _program.Set("sampleCount", isBlurred ? std::clamp(material.GetInt(samples), 1, 64) : 1);
    _pictures.Bind(picture, Pictures::Use::Flat);
    glBindVertexArray(_layout);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

}  // namespace engine::gl
