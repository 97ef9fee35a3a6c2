#include "engine/render/gl/ScenePainter.h"

#include "engine/frame/Time.h"
#include "engine/render/cameras/CameraShake.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <list>
#include <ranges>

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
    if (camera.clear == CameraClear::Color) glClear(GL_COLOR_BUFFER_BIT);
    if (camera.clear != CameraClear::Nothing) glClear(GL_DEPTH_BUFFER_BIT);
}

/// Each camera of a stack has its own slice of the depth buffer, nearer than that of the camera before it.
Vector2 DepthSlice(size_t index, size_t count) {
    constexpr float overlayShare = 0.05f;
    const float near = float(count - 1 - index) * overlayShare;
    return {near, index == 0 ? 1 : near + overlayShare};
}

}  // namespace

/// What one camera of the stack sees.
struct ScenePainter::Shot {
    Shot(const Camera& camera, const Viewpoint& view, const SceneLight& light, const SolidView::Shadows& shadows,
         const Vector2& depthSlice, std::vector<SolidInstance>& instances)
        : camera(camera),
          solidView{view, light, shadows},
          scene(solidView.view, solidView.light, camera.isOverlay || !shadows.isDue ? nullptr : &shadows.view,
                camera.ShownLayers()),
          batches(scene, instances),
          depthSlice(depthSlice) {}

    const Camera& camera;
    SolidView solidView;
    SceneGeometry scene;
    Batches batches;
    Vector2 depthSlice;
};

void ScenePainter::Draw(const std::vector<const Camera*>& stack, const Framebuffer& target, const QualityLevel& quality,
                        const std::function<void(const Camera&)>& drawWidgets) {
    std::list<Shot> shots;
    _instances.clear();
    SolidView::Shadows shadows;
    for (const Camera* camera : stack) {
        const Viewpoint view = ViewOf(*camera, target);
        const SceneLight light = SceneLight::Gather(view, quality.pointLights);
        if (shots.empty()) shadows = ShadowsFor(*camera, view, light, quality);
        shots.emplace_back(*camera, view, light, shadows, DepthSlice(shots.size(), stack.size()), _instances);
    }
    _solids.SetInstances(_instances);
    const Shot& base = shots.front();

    // First what needs no shadows: without a GPU, the other cores rasterise it while this one transforms the casters.
    target.Bind();
    DrawBackground(base);
    if (shadows.isDue) {
        _driver.StartRasterising();
        _shadows.Draw(_solids, base.batches.casters, shadows.view, shadows.pixels);
        _driver.StartRasterising();
        target.Bind();
    }

    // Overlays before their base, so that no pixel behind the weapon in the hand is shaded.
    for (const Shot& shot : shots | std::views::reverse) DrawOpaque(shot);
    // Little is left to draw in this frame, and the next one begins with the game's update.
    _driver.StartRasterising();

    for (const Shot& shot : shots) {
        DrawTransparent(shot);
        drawWidgets(shot.camera);
    }
    glDepthRange(0, 1);
}

/// Every other frame keeps the map of the one before, unless the eye has moved on: nobody sees that a shadow is a frame
/// late, and a map of twice the resolution costs no more.
SolidView::Shadows ScenePainter::ShadowsFor(const Camera& camera, const Viewpoint& view, const SceneLight& light,
                                            const QualityLevel& quality) {
    if (!light.castsShadow || quality.shadowPixels == 0) return {};
    const SolidView::Shadows due{light.SunView(view, quality.shadowDistance / 2, quality.shadowPixels),
                                 quality.shadowPixels, quality.hasFineFilters ? 3 : 1, true};
    constexpr float farthest = 2;
    const auto last = std::exchange(_lastMap, {&camera, Time::FrameCount(), due});
    if (last.camera != &camera || last.frame + 1 != Time::FrameCount() || last.shadows.pixels != due.pixels ||
        Distance(last.shadows.view.position, due.view.position) > farthest) {
        return due;
    }
    _lastMap = {};
    SolidView::Shadows kept = last.shadows;
    kept.isDue = false;
    return kept;
}

void ScenePainter::Begin(const Shot& shot) {
    glEnable(GL_DEPTH_TEST);
    glDepthRange(shot.depthSlice.x, shot.depthSlice.y);
    _program.Begin(shot.solidView);
}

/// The depth of the large solids, so that no pixel behind them is shaded, and the sky around them.
void ScenePainter::DrawBackground(const Shot& base) {
    Begin(base);
    glDepthMask(true);
    glDisable(GL_BLEND);
    Clear(base.camera);

    _program.SetDepthOnly();
    glEnable(GL_CULL_FACE);
    glFrontFace(GL_CW);
    glColorMask(false, false, false, false);
    for (const SolidBatch& batch : base.batches.large) _solids.Draw(batch);
    glColorMask(true, true, true, true);
    if (base.camera.clear == CameraClear::Sky) _sky.Draw(base.solidView.view, base.solidView.light);
}

void ScenePainter::DrawOpaque(const Shot& shot) {
    Begin(shot);
    for (size_t i = 0; const SolidBatch& batch : shot.batches.opaque) {
        if (!shot.camera.isOverlay && i++ % batchesPerHandOver == 0) _driver.StartRasterising();
        DrawSolid(batch);
    }
}

void ScenePainter::DrawTransparent(const Shot& shot) {
    Begin(shot);  // also for the widgets that follow
    if (shot.batches.transparent.empty()) return;
    glEnable(GL_BLEND);
    glDepthMask(false);
    _triangles.Set(shot.scene.quads, shot.batches.indices);
    for (const auto& batch : shot.batches.transparent) {
        if (const auto* solids = std::get_if<SolidBatch>(&batch)) {
            SetBlending(solids->kind->look.surface);
            DrawSolid(*solids);
        } else {
            const auto& [look, firstIndex, count] = std::get<QuadBatch>(batch);
            SetBlending(look->surface);
            glDisable(GL_CULL_FACE);
            _pictures.Bind(look->image, Pictures::Use::Flat);
            _triangles.Use(shot.solidView.view, shot.solidView.light);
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
