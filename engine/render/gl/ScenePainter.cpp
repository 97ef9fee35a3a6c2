#include "engine/render/gl/ScenePainter.h"

#include "engine/render/cameras/CameraShake.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <tuple>

namespace engine::gl {

namespace {

/// Groups meshes by kind, so that each kind is one draw call. The nearest come first, and hide the others.
template <class Kind>
std::vector<SolidBatch> Group(std::vector<const Solid*> solids, Kind kindOf, std::vector<SolidInstance>& instances) {
    std::ranges::sort(solids, {}, [&](const Solid* solid) { return std::pair(kindOf(*solid), solid->distance); });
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

/// In the order of the layers, so that neighbouring layers can share a draw call.
std::vector<uint32_t> TrianglesOfQuads(const SceneGeometry& scene) {
    std::vector<uint32_t> indices;
    indices.reserve(scene.quads.size() / 4 * 6);
    for (const Layer& layer : scene.layers) {
        for (uint32_t first = layer.firstQuad * 4; first < (layer.firstQuad + layer.quadCount) * 4; first += 4) {
            indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
        }
    }
    return indices;
}

void SetBlending(Surface surface) {
    if (surface == Surface::Additive) {
        glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
    } else {
        glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    }
}

void Clear(const Camera& camera) {
    const Color& color = camera.backgroundColor;
    glClearColor(color.r, color.g, color.b, 1);
    // The sky itself covers what was there.
    if (camera.clear == CameraClear::Color && !camera.isOverlay) glClear(GL_COLOR_BUFFER_BIT);
    if (camera.clear != CameraClear::Nothing) glClear(GL_DEPTH_BUFFER_BIT);
}

}  // namespace

void ScenePainter::Draw(const Camera& camera, const Framebuffer& target, const QualityLevel& quality) {
    Lens lens = camera.View().lens;
    lens.aspect = float(target.width) / float(std::max(target.height, 1));
    Viewpoint view(camera.Object().Position(), camera.Object().Rotation() * Euler(CameraShake::Degrees()), lens);

    SceneLight light = SceneLight::Gather(view, quality.pointLights);
    if (!camera.isOverlay) _shadowPixels = light.castsShadow ? quality.shadowPixels : 0;
    const bool drawsShadows = !camera.isOverlay && _shadowPixels > 0;
    if (drawsShadows) _sunView = light.SunView(view, quality.shadowDistance / 2, _shadowPixels);
    SceneGeometry scene(view, light, drawsShadows ? &_sunView : nullptr, camera.ShownLayers());

    std::vector<const Solid*> opaque, casters, occluders;
    for (const Solid& solid : scene.solids) {
        if (solid.castsShadow) casters.push_back(&solid);
        if (!solid.isSeen || solid.look.surface != Surface::Opaque) continue;
        opaque.push_back(&solid);
        if (solid.isLarge && !solid.look.isMirrored && !camera.isOverlay) occluders.push_back(&solid);
    }
    std::vector<SolidInstance> instances;
    auto form = [](const Solid& solid) { return std::pair(solid.mesh.get(), solid.part); };
    auto shadowBatches = Group(casters, form, instances);
    auto occluderBatches = Group(occluders, form, instances);
    auto kind = [&](const Solid& solid) {
        return std::tuple<const Look&, decltype(form(solid))>(solid.look, form(solid));
    };
    auto opaqueBatches = Group(opaque, kind, instances);
    // Transparent meshes keep their order; only neighbours of the same kind are batched.
    auto nextClear = static_cast<uint32_t>(instances.size());
    for (const Layer& layer : scene.layers) {
        if (layer.solid >= 0) instances.push_back(scene.solids[layer.solid].instance);
    }
    _solids.SetInstances(instances);

    glEnable(GL_DEPTH_TEST);
    glDepthMask(true);
    glDisable(GL_BLEND);
    glEnable(GL_CULL_FACE);
    glFrontFace(GL_CW);
    if (drawsShadows) _shadows.Draw(_solids, shadowBatches, _sunView, _shadowPixels);

    target.Bind();
    Clear(camera);
    const SolidView solidView{view, light, _sunView, _shadowPixels, quality.hasFineFilters ? 3 : 1};
    _pictures.SetTrilinear(quality.hasFineFilters);
    _program.Begin(solidView);
    DrawDepth(occluderBatches);
    for (size_t i = 0; i < opaqueBatches.size(); ++i) {
        // Without a GPU, the other cores then rasterise what there is while this thread transforms the next meshes.
        if (i % 16 == 0 && !camera.isOverlay) glFlush();
        DrawSolid(opaqueBatches[i]);
    }
    if (camera.clear == CameraClear::Sky && !camera.isOverlay) _sky.Draw(view, light);

    if (scene.layers.empty()) return;
    glEnable(GL_BLEND);
    glDepthMask(false);
    _triangles.Set(scene.quads, TrianglesOfQuads(scene));
    uint32_t nextQuad = 0;
    for (auto next = scene.layers.begin(); next != scene.layers.end();) {
        const Layer& layer = *next++;
        SetBlending(layer.look.surface);
        if (layer.solid >= 0) {
            SolidBatch batch{&scene.solids[layer.solid], nextClear, 1};
            auto isAlike = [&](const Layer& other) {
                return other.solid >= 0 && kind(scene.solids[other.solid]) == kind(*batch.kind);
            };
            for (; next != scene.layers.end() && isAlike(*next); ++next) ++batch.count;
            nextClear += batch.count;
            DrawSolid(batch);
        } else {
            uint32_t count = layer.quadCount;
            for (; next != scene.layers.end() && next->solid < 0 && next->look == layer.look; ++next)
                count += next->quadCount;
            glDisable(GL_CULL_FACE);
            _pictures.Bind(layer.look.image, Pictures::Use::Flat);
            _triangles.Use(view, light);
            _triangles.Draw(nextQuad * 6, count * 6);
            nextQuad += count;
        }
    }
    glDepthMask(true);
}

/// A depth pre-pass: no pixel behind these is shaded.
void ScenePainter::DrawDepth(const std::vector<SolidBatch>& occluders) {
    _program.SetDepthOnly();
    glColorMask(false, false, false, false);
    for (const SolidBatch& batch : occluders) _solids.Draw(batch);
    glColorMask(true, true, true, true);
}

void ScenePainter::DrawSolid(const SolidBatch& batch) {
    const Look& look = batch.kind->look;
    if (look.isTwoSided) {
        glDisable(GL_CULL_FACE);
    } else {
        glEnable(GL_CULL_FACE);
    }
    glFrontFace(look.isMirrored ? GL_CCW : GL_CW);
    _program.SetLook(look);
    _pictures.Bind(look.image, Pictures::Use::OnSolids);
    _solids.Draw(batch);
}

}  // namespace engine::gl
