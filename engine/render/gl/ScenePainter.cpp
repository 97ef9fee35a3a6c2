#include "engine/render/gl/ScenePainter.h"

#include "engine/frame/Time.h"
#include "engine/render/CameraShake.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <optional>
#include <tuple>

namespace engine::gl {

namespace {

constexpr int maxPointLights = 16;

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
    vec3 light = isLit ? Lit(color.rgb, place, normalize(outwards)) : color.rgb;
    result = vec4(Shown(InAir(light + shine, place)), color.a);
})";

const std::string shadowVertexSource = std::string(Solids::VertexSource) + R"(
uniform mat4 worldToClip;
void main() { gl_Position = worldToClip * vec4(WorldPosition(Scale()), 1.0); })";

constexpr const char* skyVertexSource = R"(
uniform vec3 right, up, forward;
out vec3 direction;
void main() {
    vec2 corner = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2) * 2.0 - 1.0;
    direction = forward + right * corner.x + up * corner.y;
    gl_Position = vec4(corner, 1.0, 1.0);
})";

constexpr const char* skyFragmentSource = R"(
in vec3 direction;
uniform vec3 top, horizon, ground, toSun, sun;
uniform float drift;
out vec4 result;

float Chance(vec2 p) { return fract(sin(dot(p, vec2(12.9898, 78.233))) * 43758.5453); }
float Cloud(vec2 p) {
    vec2 cell = floor(p), t = fract(p);
    t = t * t * (3.0 - 2.0 * t);
    return mix(mix(Chance(cell), Chance(cell + vec2(1.0, 0.0)), t.x),
               mix(Chance(cell + vec2(0.0, 1.0)), Chance(cell + vec2(1.0, 1.0)), t.x), t.y);
}

void main() {
    vec3 d = normalize(direction);
    float near = max(dot(d, toSun), 0.0);
    float glow = near * near; glow *= glow; glow *= glow;
    vec3 light = mix(horizon, ground, min(sqrt(max(-d.y, 0.0)) * 3.0, 1.0));
    if (d.y > 0.0) {
        light = mix(horizon, top, min(sqrt(d.y) * 1.15, 1.0));
        vec2 p = d.xz / (d.y + 0.12) * 1.6 + drift;
        float cover = Cloud(p) * 0.6 + Cloud(p * 2.7 + 5.0) * 0.28 + Cloud(p * 6.1) * 0.12;
        cover = smoothstep(0.48, 0.85, cover) * smoothstep(0.02, 0.3, d.y);
        light = mix(light, vec3(0.9) + sun * (0.1 + glow * 0.3), cover * 0.75);
    }
    light += sun * (glow * 0.1 + smoothstep(0.9992, 0.9996, near));
    result = vec4(sqrt(min(light, 1.0)), 1.0);
})";

constexpr const char* flatVertexSource = R"(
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

constexpr const char* flatFragmentSource = R"(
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

/// Lays solids of one kind side by side, so that each kind is drawn at once.
template <class Kind>
std::vector<SolidBatch> Group(std::vector<const Solid*> solids, Kind kindOf, std::vector<SolidInstance>& instances) {
    std::ranges::sort(solids, [&](const Solid* a, const Solid* b) { return kindOf(*a) < kindOf(*b); });
    std::vector<SolidBatch> batches;
    for (const Solid* solid : solids) {
        if (batches.empty() || kindOf(*batches.back().kind) != kindOf(*solid)) {
            batches.push_back({solid, static_cast<uint32_t>(instances.size()), 0});
        }
        instances.push_back(solid->instance);
        ++batches.back().count;
    }
    return batches;
}

void SetBlending(Surface surface) {
    if (surface == Surface::Additive) {
        glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
    } else {
        glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    }
}

}  // namespace

struct ScenePainter::Pass {
    const Viewpoint& view;
    const Viewpoint* sunView;
    const SceneGeometry& scene;
    const SceneLight& light;
    int shadowPixels;
};

ScenePainter::ScenePainter(Pictures& pictures)
    : _pictures(pictures),
      _solid(solidVertexSource, solidFragmentSource),
      _shadow(shadowVertexSource, "void main() {}"),
      _sky(skyVertexSource, skyFragmentSource),
      _flat(flatVertexSource, flatFragmentSource) {
    glGenVertexArrays(1, &_flatLayout);
    glGenBuffers(2, _flatBuffers);
    glBindVertexArray(_flatLayout);
    glBindBuffer(GL_ARRAY_BUFFER, _flatBuffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _flatBuffers[1]);
    auto member = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    constexpr int stride = sizeof(FlatVertex);
    glVertexAttribPointer(0, 3, GL_FLOAT, false, stride, member(offsetof(FlatVertex, position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, false, stride, member(offsetof(FlatVertex, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, stride, member(offsetof(FlatVertex, color)));
    for (int place = 0; place < 3; ++place) glEnableVertexAttribArray(place);
}

void ScenePainter::Draw(const Camera& camera, const Framebuffer& target, const QualityLevel& quality) {
    Lens lens = camera.View().lens;
    lens.aspect = float(target.width) / float(std::max(target.height, 1));
    Viewpoint view(camera.Object().Position(), camera.Object().Rotation() * Euler(CameraShake::Degrees()), lens);

    SceneLight light = SceneLight::Gather(view, std::min(quality.pointLights, maxPointLights));
    std::optional<Viewpoint> sunView;
    if (light.castsShadow && quality.shadowPixels > 0) {
        sunView = light.SunView(view, quality.shadowDistance / 2, quality.shadowPixels);
    }
    SceneGeometry scene(view, sunView ? &*sunView : nullptr, camera.layers);

    std::vector<const Solid*> opaque, casters, clear;
    for (const Solid& solid : scene.solids) {
        if (solid.castsShadow) casters.push_back(&solid);
        if (solid.isSeen && solid.look.surface == engine::Surface::Opaque) opaque.push_back(&solid);
    }
    for (const Layer& layer : scene.layers) {
        if (layer.solid >= 0) clear.push_back(&scene.solids[layer.solid]);
    }
    std::vector<SolidInstance> instances;
    auto form = [](const Solid& solid) { return std::pair(solid.mesh.get(), solid.part); };
    auto shadowBatches = Group(casters, form, instances);
    auto opaqueBatches =
        Group(opaque, [&](const Solid& solid) { return std::tuple(solid.look, form(solid)); }, instances);
    // These keep their order, each for itself.
    std::vector<SolidBatch> clearBatches;
    for (const Solid* solid : clear) {
        clearBatches.push_back({solid, static_cast<uint32_t>(instances.size()), 1});
        instances.push_back(solid->instance);
    }
    _solids.SetInstances(instances);

    Pass pass{view, sunView ? &*sunView : nullptr, scene, light, quality.shadowPixels};
    glEnable(GL_DEPTH_TEST);
    glDepthMask(true);
    glDisable(GL_BLEND);
    glFrontFace(GL_CW);
    glEnable(GL_CULL_FACE);
    if (sunView) DrawShadows(shadowBatches, *sunView, quality.shadowPixels);

    target.Bind();
    Vector3 color(camera.backgroundColor.r, camera.backgroundColor.g, camera.backgroundColor.b);
    glClearColor(color.r, color.g, color.b, 1);
    if (camera.clear == CameraClear::Color) glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    if (camera.clear == CameraClear::Depth || camera.clear == CameraClear::Sky) glClear(GL_DEPTH_BUFFER_BIT);
    DrawSolids(pass, opaqueBatches);
    if (camera.clear == CameraClear::Sky) DrawSky(pass);
    DrawLayers(pass, clearBatches);
}

void ScenePainter::DrawShadows(const std::vector<SolidBatch>& batches, const Viewpoint& sunView, int pixels) {
    glActiveTexture(GL_TEXTURE1);
    if (!_shadowTarget) {
        glGenFramebuffers(1, &_shadowTarget);
        glGenTextures(1, &_shadowMap);
    }
    glBindTexture(GL_TEXTURE_2D, _shadowMap);
    glBindFramebuffer(GL_FRAMEBUFFER, _shadowTarget);
    if (_shadowPixels != pixels) {
        _shadowPixels = pixels;
        glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT16, pixels, pixels, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                     nullptr);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        // All is in the sun outside the map.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_BORDER);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_BORDER);
        const float sunny[] = {1, 1, 1, 1};
        glTexParameterfv(GL_TEXTURE_2D, GL_TEXTURE_BORDER_COLOR, sunny);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, _shadowMap, 0);
        glDrawBuffer(GL_NONE);
        glReadBuffer(GL_NONE);
    }
    glViewport(0, 0, pixels, pixels);
    glClear(GL_DEPTH_BUFFER_BIT);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 2);
    _shadow.Use();
    _shadow.Set("worldToClip", sunView.worldToClip);
    for (const SolidBatch& batch : batches) _solids.Draw(batch, true);
    glDisable(GL_POLYGON_OFFSET_FILL);
}

void ScenePainter::SetLight(Program& program, const Pass& pass) {
    const SceneLight& light = pass.light;
    program.Use();
    program.Set("worldToClip", pass.view.worldToClip);
    program.Set("eye", pass.view.position);
    program.Set("fog", light.fog);
    float fogDepth = light.fogEnd - light.fogStart;
    program.Set("fogRange", Vector2(light.fogStart, fogDepth > 0 ? 1 / fogDepth : 0));
    program.Set("picture", 0);
}

void ScenePainter::DrawSolids(const Pass& pass, const std::vector<SolidBatch>& batches) {
    const SceneLight& light = pass.light;
    SetLight(_solid, pass);
    _solid.Set("toSun", light.toSun);
    _solid.Set("sun", light.sun);
    _solid.Set("sunInShadow", light.shadow);
    _solid.Set("above", light.above);
    _solid.Set("around", light.around);
    _solid.Set("below", light.below);
    _solid.Set("points", light.points);
    _solid.Set("pointCount", static_cast<int>(light.points.size() / 2));
    _solid.Set("shadowMap", 1);
    _solid.Set("shadowPixel", pass.sunView ? 1.f / float(pass.shadowPixels) : 0);
    if (pass.sunView) _solid.Set("worldToShadow", pass.sunView->worldToClip);

    for (const SolidBatch& batch : batches) {
        const Look& look = batch.kind->look;
        _solid.Set("isLit", look.isLit);
        _solid.Set("tilesByMetre", look.tilesByMetre);
        _solid.Set("hasPicture", look.image != nullptr);
        _pictures.Bind(look.image, Pictures::Use::OnSolids);
        _solids.Draw(batch);
    }
}

void ScenePainter::DrawSky(const Pass& pass) {
    const Viewpoint& view = pass.view;
    Vector2 half = view.HalfSizeAt(1);
    _sky.Use();
    _sky.Set("right", view.right * half.x);
    _sky.Set("up", view.up * half.y);
    _sky.Set("forward", view.forward);
    _sky.Set("top", pass.light.skyTop);
    _sky.Set("horizon", pass.light.skyHorizon);
    _sky.Set("ground", pass.light.skyGround);
    _sky.Set("toSun", pass.light.toSun);
    _sky.Set("sun", pass.light.sun);
    _sky.Set("drift", static_cast<float>(std::fmod(Time::Now() * 0.01, 1000)));
    glDisable(GL_CULL_FACE);
    glDepthFunc(GL_LEQUAL);
    glBindVertexArray(_flatLayout);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glDepthFunc(GL_LESS);
}

void ScenePainter::DrawLayers(const Pass& pass, const std::vector<SolidBatch>& clearSolids) {
    const SceneGeometry& scene = pass.scene;
    if (scene.layers.empty()) return;
    glEnable(GL_BLEND);
    glDepthMask(false);

    glBindVertexArray(_flatLayout);
    glBindBuffer(GL_ARRAY_BUFFER, _flatBuffers[0]);
    glBufferData(GL_ARRAY_BUFFER, scene.quads.size() * sizeof(FlatVertex), scene.quads.data(), GL_STREAM_DRAW);
    std::vector<uint32_t> indices;
    for (uint32_t first = 0; first < scene.quads.size(); first += 4) {
        indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof(uint32_t), indices.data(), GL_STREAM_DRAW);

    auto nextSolid = clearSolids.begin();
    for (const Layer& layer : scene.layers) {
        SetBlending(layer.look.surface);
        if (layer.solid >= 0) {
            glEnable(GL_CULL_FACE);
            DrawSolids(pass, {*nextSolid++});
            continue;
        }
        glDisable(GL_CULL_FACE);
        SetLight(_flat, pass);
        _pictures.Bind(layer.look.image, Pictures::Use::Flat);
        glBindVertexArray(_flatLayout);
        glDrawElements(GL_TRIANGLES, static_cast<int>(layer.quadCount * 6), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(layer.firstQuad * 6 * sizeof(uint32_t)));
    }
    glDepthMask(true);
}

}  // namespace engine::gl
