#include "engine/render/gl/ScenePainter.h"

#include "engine/render/cameras/CameraShake.h"

#include <epoxy/gl.h>

#include <algorithm>

namespace engine::gl {

namespace {

/// Without a GPU, fewer cost more in hand-overs between the cores, and more leave the cores idle.
constexpr size_t batchesPerHandOver = 16;

Viewpoint ViewOf(const Camera& camera, const Framebuffer& target) {
    Lens lens = camera.View().lens;
    lens.aspect = float(target.width) / float(std::max(target.height, 1));
    return {camera.Object().Position(), camera.Object().Rotation() * Euler(CameraShake::Degrees()), lens};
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
    const Viewpoint view = ViewOf(camera, target);
    const SceneLight light = SceneLight::Gather(view, quality.pointLights);
    if (!camera.isOverlay) _shadowPixels = light.castsShadow ? quality.shadowPixels : 0;
    const bool drawsShadows = !camera.isOverlay && _shadowPixels > 0;
    if (drawsShadows) _sunView = light.SunView(view, quality.shadowDistance / 2, _shadowPixels);

    const SceneGeometry scene(view, light, drawsShadows ? &_sunView : nullptr, camera.ShownLayers());
    const Batches batches(scene);
    _solids.SetInstances(batches.instances);

    glEnable(GL_DEPTH_TEST);
    glDepthMask(true);
    glDisable(GL_BLEND);
    glEnable(GL_CULL_FACE);
    glFrontFace(GL_CW);
    if (drawsShadows) _shadows.Draw(_solids, batches.casters, _sunView, _shadowPixels);

    target.Bind();
    Clear(camera);
    const SolidView solidView{view, light, _sunView, _shadowPixels, quality.hasFineFilters ? 3 : 1};
    _program.Begin(solidView);
    if (camera.isOverlay) {
        for (const SolidBatch& batch : batches.opaque) DrawSolid(batch);
    } else {
        DrawDepth(batches.large);
        DrawOpaque(batches.opaque);
        if (camera.clear == CameraClear::Sky) _sky.Draw(view, light);
        // What is left of the frame is many small triangles, and the start of the next one draws nothing.
        _driver.StartRasterising();
    }
    DrawTransparent(batches, scene, light);
}

/// A depth pre-pass: no pixel behind these is shaded.
void ScenePainter::DrawDepth(const std::vector<SolidBatch>& batches) {
    _program.SetDepthOnly();
    glColorMask(false, false, false, false);
    for (const SolidBatch& batch : batches) _solids.Draw(batch);
    glColorMask(true, true, true, true);
}

void ScenePainter::DrawOpaque(const std::vector<SolidBatch>& batches) {
    for (size_t i = 0; i < batches.size(); ++i) {
        if (i % batchesPerHandOver == 0) _driver.StartRasterising();
        DrawSolid(batches[i]);
    }
}

void ScenePainter::DrawTransparent(const Batches& batches, const SceneGeometry& scene, const SceneLight& light) {
    if (batches.transparent.empty()) return;
    glEnable(GL_BLEND);
    glDepthMask(false);
    _triangles.Set(scene.quads, batches.indices);
    for (const auto& batch : batches.transparent) {
        if (const auto* solids = std::get_if<SolidBatch>(&batch)) {
            SetBlending(solids->kind->look.surface);
            DrawSolid(*solids);
        } else {
            const auto& [look, firstIndex, count] = std::get<QuadBatch>(batch);
            SetBlending(look->surface);
            glDisable(GL_CULL_FACE);
            _pictures.Bind(look->image, Pictures::Use::Flat);
            _triangles.Use(scene.view, light);
            _triangles.Draw(firstIndex, count);
        }
    }
    glDepthMask(true);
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
