/*
 * Shades meshes with sun, shadow, lamps and fog, using one GLSL program per combination of
 * features, compiled when first needed. Begin takes the view and light for the draws that follow;
 * SetLook then picks or builds the program for a look, and loads the view's uniforms into it only
 * on its first use since Begin. SetDepthOnly selects a program that writes no colour, for laying
 * down depth beforehand. Both need an earlier Begin. The shading code goes into both stages, so a
 * look can be shaded per vertex or per pixel.
 */
#include "engine/render/gl/SolidProgram.h"

#include "engine/render/gl/Solids.h"

#include <bit>

namespace engine::gl {

namespace {

// Prelude defines VARYING as out for the vertex stage and in for the fragment stage, so that both
// declare the same set. The flat ones are not interpolated: each triangle takes them from one
// corner.
constexpr const char* varyingSource = R"(
VARYING vec3 place;
VARYING vec3 outwards;
VARYING vec3 shadowPlace;
VARYING vec2 picturePlace;
flat VARYING vec4 tint;
flat VARYING vec3 shine;
VARYING vec4 shaded;
)";

// For either stage. Lighting is computed in linear space; the output is its square root.
constexpr const char* shadingSource = R"(
uniform vec3 eye;
uniform vec3 toSun, sun, sunInShadow;
uniform vec3 above, around, below;
uniform vec3 fog;
uniform vec2 fogRange;
uniform sampler2DShadow shadowMap;
uniform float shadowPixel;
#if LAMPS > 0
uniform vec4 lamps[LAMPS * 2];
#endif

float SunShare() {
#if SHADOW_SAMPLES == 0
    return 1.0;
#elif SHADOW_SAMPLES == 1
    float share = textureLod(shadowMap, shadowPlace, 0.0);
#else
    float d = shadowPixel * 0.8;
    float share = textureLod(shadowMap, shadowPlace + vec3(d * 0.26, d * 0.97, 0.0), 0.0) +
                  textureLod(shadowMap, shadowPlace + vec3(d * 0.71, d * -0.71, 0.0), 0.0) +
                  textureLod(shadowMap, shadowPlace + vec3(d * -0.97, d * -0.26, 0.0), 0.0);
    share /= 3.0;
#endif
#if SHADOW_SAMPLES > 0
    // Shadows fade out where the map ends.
    vec2 fromMiddle = abs(shadowPlace.xy - 0.5);
    return mix(share, 1.0, clamp(max(fromMiddle.x, fromMiddle.y) * 20.0 - 9.0, 0.0, 1.0));
#endif
}

vec3 Lit(vec3 color, vec3 normal, vec3 toEye) {
    vec3 light = mix(around, normal.y > 0.0 ? above : below, abs(normal.y));
    float facing = dot(normal, toSun);
    vec3 direct = mix(sunInShadow, vec3(1.0), SunShare()) * sun;
    float glance = max(dot(2.0 * facing * normal - toSun, toEye), 0.0);
    glance *= glance; glance *= glance; glance *= glance;
    light += direct * max(facing, 0.0);
#if LAMPS > 0
    for (int i = 0; i < LAMPS; i++) {
        vec4 lamp = lamps[i * 2];
        vec3 way = lamp.xyz - place;
        float square = dot(way, way);
        float fade = max(1.0 - square * lamp.w, 0.0);
        light += lamps[i * 2 + 1].rgb * (fade * fade * max(dot(normal, way) * inversesqrt(square), 0.0));
    }
#endif
    return color * light + (facing > 0.0 ? direct * glance * 0.12 : vec3(0.0));
}

// Strong light loses its colour little by little, as on film, instead of being cut off.
vec3 Shown(vec3 light) {
    light *= 0.85;
    return sqrt(clamp(light * (2.51 * light + 0.03) / (light * (2.43 * light + 0.59) + 0.14), 0.0, 1.0));
}

vec4 Shade(vec4 color, vec3 normal) {
    vec3 toEye = eye - place;
    float square = dot(toEye, toEye), near = inversesqrt(square);
    vec3 light = color.rgb;
#if IS_LIT
    light = Lit(light, normalize(normal), toEye * near);
#endif
    float share = clamp((square * near - fogRange.x) * fogRange.y, 0.0, 1.0);
    return vec4(Shown(mix(light + shine, fog, share)), color.a);
}
)";

// The columns of the matrix in row0 to row2 have the solid's scale as their lengths. Dividing the
// normal by the squared scale before applying the matrix leaves a division by the scale, which
// keeps normals perpendicular on stretched solids: with a scale of (2, 1, 1), a normal's x is
// divided by 4 and multiplied by 2. Vertex colours are squared to make them linear.
constexpr const char* solidVertexSource = R"(
uniform mat4 worldToClip;
uniform mat4 worldToShadow;
uniform bool tilesByMetre;
uniform bool isPolished;

void main() {
    vec3 scale = vec3(length(vec3(row0.x, row1.x, row2.x)), length(vec3(row0.y, row1.y, row2.y)),
                      length(vec3(row0.z, row1.z, row2.z)));
    // A soft edge moves each corner inwards along its face, by the same width whatever the size.
    place = ToWorld(position - sign(position) * (1.0 - abs(normal)) * glow.w / scale);
    vec3 n = normal / (scale * scale);
    outwards = normalize(vec3(dot(row0.xyz, n), dot(row1.xyz, n), dot(row2.xyz, n)));
    // Away from the surface a little, or it would shade itself.
    shadowPlace = (worldToShadow * vec4(place + outwards * 0.04, 1.0)).xyz * 0.5 + 0.5;
    vec2 at = uv;
    if (tilesByMetre) {
        // Counted from the middle of the world along the solid's own axes, so that the pieces of a wall continue each
        // other. Both upright sides are shifted alike, or a round solid would have squeezed strips between them.
        vec3 p = position * scale;
        vec3 start = (row0.xyz * row0.w + row1.xyz * row1.w + row2.xyz * row2.w) / scale;
        vec3 flat_ = abs(normal);
        at = flat_.y > 0.7 ? p.xz + start.xz : (flat_.x > 0.7 ? p.zy : p.xy) + vec2(start.x + start.z, start.y);
    }
    if (isPolished) at += reflect(normalize(place - eye), outwards).xz * 0.4;
    picturePlace = at * window.xy + window.zw;
    tint = vec4(color.rgb * vertexColor.rgb * vertexColor.rgb, color.a * vertexColor.a);
    shine = glow.rgb;
    gl_Position = worldToClip * vec4(place, 1.0);
    shaded = PER_VERTEX == 1 ? Shade(tint, outwards) : vec4(0.0);
})";

// The picture is squared to make it linear, as Shown takes the root at the end. With per-vertex
// shading it is not sampled at all. A back face gets the turned normal, so that two-sided solids
// are lit on the side that is seen.
constexpr const char* solidFragmentSource = R"(
uniform sampler2D picture;
out vec4 result;

void main() {
#if PER_VERTEX
    result = shaded;
#else
    vec4 color = tint;
#if HAS_PICTURE
    vec4 p = texture(picture, picturePlace);
    color *= vec4(p.rgb * p.rgb, p.a);
#endif
    result = Shade(color, gl_FrontFacing ? outwards : -outwards);
#endif
})";

std::string Prelude(const SolidProgram::Features& features, const char* varying) {
    // The {:d} prints a bool as 0 or 1, which #if can evaluate, where {} would print true or
    // false. The sources go in as arguments, so their own braces are not taken for placeholders.
    return fmt::format(
        "#define VARYING {}\n#define IS_LIT {:d}\n#define HAS_PICTURE {:d}\n#define PER_VERTEX {:d}\n"
        "#define LAMPS {}\n#define SHADOW_SAMPLES {}\n{}{}",
        varying, features.isLit, features.hasPicture, features.isPerVertex, features.lamps, features.shadowSamples,
        varyingSource, shadingSource);
}

std::string VertexShader(const SolidProgram::Features& features) {
    // Solids::VertexSource must precede the main function, which calls its ToWorld.
    return Prelude(features, "out") + Solids::VertexSource + solidVertexSource;
}

}  // namespace

SolidProgram::Variant::Variant(const Features& features)
    : program(VertexShader(features), Prelude(features, "in") + solidFragmentSource) {}

// Runs the same vertex code as the shaded programs, so that soft edges are moved alike in both.
SolidProgram::SolidProgram() : _depthOnly(VertexShader({}), "void main() {}") {}

void SolidProgram::SetDepthOnly() {
    _depthOnly.Use();
    // With glPolygonOffset, walls that faced the camera squarely stayed black in a window.
    const Viewpoint& view = _view->view;
    // Added to the translation column, the push moves clip z by a constant, so that the same
    // surfaces pass GL_LESS when they are shaded later. In perspective the division by w follows,
    // while an orthographic w stays 1, hence the fixed amount. At a distance of 10, the
    // perspective push comes to about 0.05.
    glm::mat4 pushedBack = view.worldToClip;
    pushedBack[3].z += view.lens.isOrthographic ? 1e-4f : view.lens.near * 0.01f;  // by 0.5 % of the distance
    _depthOnly.Set("worldToClip", pushedBack);
}

void SolidProgram::Begin(const SolidView& view) {
    // Only the address is kept, so the view must outlive the draws that follow.
    _view = &view;
    for (auto& [features, variant] : _variants) variant.isPrepared = false;
}

void SolidProgram::SetLook(const Look& look) {
    const auto& [view, light, shadows] = *_view;
    // Only a few light counts, since each needs its own program.
    const int lamps = look.hasLamps ? static_cast<int>(std::bit_ceil(light.points.size() / 2)) : 0;
    const bool takesShadows = look.isLit && !look.isShadedPerVertex && shadows.pixels > 0;
    const Features features{look.isLit, look.image != nullptr, look.isShadedPerVertex, lamps,
                            takesShadows ? shadows.samples : 0};
    // Compiles and links only when this combination is new, which can throw.
    Variant& variant = _variants.try_emplace(features, features).first->second;
    Program& program = variant.program;
    program.Use();
    program.Set("tilesByMetre", look.tilesByMetre);
    program.Set("isPolished", look.isPolished);
    // The two uniforms above depend on the look and are set each time; the rest hold until the
    // next Begin.
    if (std::exchange(variant.isPrepared, true)) return;

    program.Set("worldToClip", view.worldToClip);
    program.Set("eye", view.position);
    program.Set("fog", light.fog);
    program.Set("fogRange", light.FogRange());
    program.Set("toSun", light.toSun);
    program.Set("sun", light.sun);
    program.Set("sunInShadow", light.shadow);
    program.Set("above", light.above);
    program.Set("around", light.around);
    program.Set("below", light.below);
    // Each lamp takes two vectors: three lamps are 6 vectors, rounded up to LAMPS 4 and padded to
    // 8. With no lamps near, bit_ceil(0) is 1, so a single padding light is sent.
    if (lamps > 0) {
        std::vector<Vector4> slots = light.points;
        slots.resize(size_t(lamps) * 2, Vector4(0, 0, 0, 1e9f));  // padding lights with no effect
        program.Set("lamps", slots);
    }
    if (!takesShadows) return;
    // ShadowMap::Draw leaves the map on unit 1, as unit 0 holds the picture.
    program.Set("shadowMap", 1);
    program.Set("shadowPixel", 1.f / float(shadows.pixels));
    program.Set("worldToShadow", shadows.view.worldToClip);
}

}  // namespace engine::gl
