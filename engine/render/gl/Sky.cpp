/*
 * Fills the background with a gradient, clouds and the sun, computed per pixel from the view
 * direction. Draw scales the view's axes to the edges of the screen, hands over the light's
 * colours and draws one triangle at the far depth. Solids whose depth is already written stay in
 * front of it. Culling is left off and the depth test at GL_LESS.
 */
#include "engine/render/gl/Sky.h"

#include "engine/draw/Patterns.h"
#include "engine/frame/Time.h"

#include <epoxy/gl.h>

#include <cmath>

namespace engine::gl {

namespace {

// Without vertex data, the numbers 0, 1 and 2 become the corners (-1, -1), (3, -1) and (-1, 3),
// one triangle that covers the whole screen.
constexpr const char* skyVertexSource = R"(
uniform vec3 right, up, forward;
out vec3 direction;
void main() {
    vec2 corner = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2) * 2.0 - 1.0;
    direction = forward + right * corner.x + up * corner.y;
    gl_Position = vec4(corner, 1.0, 1.0);
})";

// The cosine in near makes the sun's disc full within about 1.6 degrees and gone beyond 2.3.
// Adding 0.12 to d.y keeps the cloud coordinates finite at the horizon.
constexpr const char* skyFragmentSource = R"(
in vec3 direction;
uniform vec3 top, horizon, ground, toSun, sun;
uniform float drift;
uniform sampler2D clouds;
out vec4 result;

void main() {
    vec3 d = normalize(direction);
    float near = max(dot(d, toSun), 0.0);
    float glow = near * near; glow *= glow; glow *= glow;
    vec3 light = mix(horizon, ground, min(sqrt(max(-d.y, 0.0)) * 3.0, 1.0));
    if (d.y > 0.0) {
        light = mix(horizon, top, min(sqrt(d.y) * 1.15, 1.0));
        float cover = texture(clouds, d.xz / (d.y + 0.12) * 0.2 + drift).r;
        cover = smoothstep(0.48, 0.85, cover) * smoothstep(0.02, 0.3, d.y);
        light = mix(light, vec3(0.9) + sun * (0.1 + glow * 0.3), cover * 0.75);
    }
    light += sun * (glow * 0.1 + smoothstep(0.9992, 0.9996, near));
    result = vec4(sqrt(min(light, 1.0)), 1.0);
})";

}  // namespace

Sky::Sky(Pictures& pictures) : _pictures(pictures), _program(skyVertexSource, skyFragmentSource) {
    glGenVertexArrays(1, &_layout);
}

void Sky::Draw(const Viewpoint& view, const SceneLight& light) {
    Vector2 half = view.HalfSizeAt(1);
    _program.Use();
    _program.Set("right", view.right * half.x);
    _program.Set("up", view.up * half.y);
    _program.Set("forward", view.forward);
    _program.Set("top", light.skyTop);
    _program.Set("horizon", light.skyHorizon);
    _program.Set("ground", light.skyGround);
    _program.Set("toSun", light.toSun);
    _program.Set("sun", light.sun);
    // Wrapping at 1 is a full repeat of the texture, so the jump is unseen and the float stays
    // precise.
    _program.Set("drift", static_cast<float>(std::fmod(Time::Now() * 0.00125, 1)));
    _pictures.Bind(Patterns::Clouds(), Pictures::Use::OnSolids);
    glDisable(GL_CULL_FACE);
    // The triangle's depth equals the cleared depth, which GL_LESS would reject.
    glDepthFunc(GL_LEQUAL);
    glBindVertexArray(_layout);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glDepthFunc(GL_LESS);
}

}  // namespace engine::gl
