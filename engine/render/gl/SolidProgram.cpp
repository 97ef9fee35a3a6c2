#include "engine/render/gl/SolidProgram.h"

#include "engine/render/gl/Solids.h"

namespace engine::gl {

namespace {

// Colours are worked out as light, which adds up; the root of it is what the screen takes.
const std::string lightSource = R"(
uniform vec3 eye;
uniform vec3 toSun, sun, sunInShadow;
uniform vec3 above, around, below;
uniform vec3 fog;
uniform vec2 fogRange;
uniform vec4 points[32];
uniform int pointCount;
uniform sampler2DShadow shadowMap;
uniform mat4 worldToShadow;
uniform float shadowPixel;

float SunShare(vec3 place, vec3 normal) {
    if (shadowPixel == 0.0) return 1.0;
    vec3 p = (worldToShadow * vec4(place + normal * 0.04, 1.0)).xyz * 0.5 + 0.5;
    float d = shadowPixel * 0.75;
    return 0.25 * (texture(shadowMap, p + vec3(-d, -d * 0.4, 0.0)) + texture(shadowMap, p + vec3(d * 0.4, -d, 0.0)) +
                   texture(shadowMap, p + vec3(d, d * 0.4, 0.0)) + texture(shadowMap, p + vec3(-d * 0.4, d, 0.0)));
}

vec3 Lit(vec3 color, vec3 place, vec3 normal) {
    vec3 side = normal.y > 0.0 ? above : below;
    vec3 light = mix(around, side, abs(normal.y));
    vec3 toEye = normalize(eye - place);
    float facing = dot(normal, toSun);
    vec3 shine = vec3(0.0);
    if (facing > 0.0) {
        vec3 direct = mix(sunInShadow * sun, sun, SunShare(place, normal));
        float glance = max(dot(normal, normalize(toSun + toEye)), 0.0);
        glance *= glance; glance *= glance; glance *= glance; glance *= glance; glance *= glance;
        light += direct * facing;
        shine = direct * glance * 0.12;
    }
    for (int i = 0; i < pointCount; i++) {
        vec4 point = points[i * 2];
        vec3 way = point.xyz - place;
        float square = dot(way, way);
        float fade = max(1.0 - square * point.w, 0.0);
        light += points[i * 2 + 1].rgb * (fade * fade * max(dot(normal, way) * inversesqrt(square), 0.0));
    }
    return color * light + shine;
}

vec3 InAir(vec3 light, vec3 place) {
    float share = clamp((distance(place, eye) - fogRange.x) * fogRange.y, 0.0, 1.0);
    return mix(light, fog, share);
}

// Strong light loses its colour little by little, as on film, instead of being cut off.
vec3 Shown(vec3 light) {
    light *= 0.85;
    return sqrt(clamp(light * (2.51 * light + 0.03) / (light * (2.43 * light + 0.59) + 0.14), 0.0, 1.0));
}
)";

const std::string solidVertexSource = std::string(Solids::VertexSource) + R"(
uniform mat4 worldToClip;
uniform bool tilesByMetre;
out vec3 place;
out vec3 outwards;
out vec2 picturePlace;
out vec4 tint;
out vec3 shine;

void main() {
    vec3 scale = Scale();
    place = WorldPosition(scale);
    vec3 n = normal / (scale * scale);
    outwards = vec3(dot(row0.xyz, n), dot(row1.xyz, n), dot(row2.xyz, n));
    vec2 at = uv;
    if (tilesByMetre) {
        vec3 p = position * scale;
        vec3 flat_ = abs(normal);
        at = flat_.x > 0.7 ? p.zy : flat_.y > 0.7 ? p.xz : p.xy;
    }
    picturePlace = at * window.xy + window.zw;
    tint = vec4(color.rgb * vertexColor.rgb * vertexColor.rgb, color.a * vertexColor.a);
    shine = glow.rgb;
    gl_Position = worldToClip * vec4(place, 1.0);
})";

const std::string solidFragmentSource = lightSource + R"(
in vec3 place;
in vec3 outwards;
in vec2 picturePlace;
in vec4 tint;
in vec3 shine;
uniform bool isLit;
uniform bool hasPicture;
uniform sampler2D picture;
out vec4 result;

void main() {
    vec4 color = tint;
    if (hasPicture) {
        vec4 p = texture(picture, picturePlace);
        color *= vec4(p.rgb * p.rgb, p.a);
    }
    vec3 light = isLit ? Lit(color.rgb, place, normalize(gl_FrontFacing ? outwards : -outwards)) : color.rgb;
    result = vec4(Shown(InAir(light + shine, place)), color.a);
})";

}  // namespace

SolidProgram::SolidProgram() : _program(solidVertexSource, solidFragmentSource) {}

void SolidProgram::Use(const Viewpoint& view, const SceneLight& light, const Viewpoint& sunView, int shadowPixels) {
    _program.Use();
    _program.Set("worldToClip", view.worldToClip);
    _program.Set("eye", view.position);
    _program.Set("fog", light.fog);
    _program.Set("fogRange", light.FogRange());
    _program.Set("toSun", light.toSun);
    _program.Set("sun", light.sun);
    _program.Set("sunInShadow", light.shadow);
    _program.Set("above", light.above);
    _program.Set("around", light.around);
    _program.Set("below", light.below);
    _program.Set("points", light.points);
    _program.Set("pointCount", static_cast<int>(light.points.size() / 2));
    _program.Set("shadowMap", 1);
    _program.Set("shadowPixel", shadowPixels > 0 ? 1.f / float(shadowPixels) : 0);
    _program.Set("worldToShadow", sunView.worldToClip);
}

void SolidProgram::SetLook(const Look& look) {
    _program.Set("isLit", look.isLit);
    _program.Set("tilesByMetre", look.tilesByMetre);
    _program.Set("hasPicture", look.image != nullptr);
}

}  // namespace engine::gl
