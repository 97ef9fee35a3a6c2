// Draws what a camera and its overlays see: the sky, opaque meshes with sunlight and shadows, and what is transparent.
#pragma once

#include "engine/render/Quality.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/gl/Driver.h"
#include "engine/render/gl/FlatTriangles.h"
#include "engine/render/gl/Pictures.h"
#include "engine/render/gl/ShadowMap.h"
#include "engine/render/gl/Sky.h"
#include "engine/render/gl/SolidProgram.h"
#include "engine/render/gl/Target.h"

#include <functional>

namespace engine::gl {

class ScenePainter {
public:
    ScenePainter(Driver& driver, Pictures& pictures, FlatTriangles& triangles)
        : _driver(driver), _pictures(pictures), _triangles(triangles), _sky(pictures) {}

    /// The base camera comes first, and its overlays use its shadows. The widgets of each camera are drawn after its
    /// scene, within its slice of the depth buffer.
    void Draw(const std::vector<const Camera*>& stack, const Framebuffer& target, const QualityLevel& quality,
              const std::function<void(const Camera&)>& drawWidgets);
    void Tidy() { _solids.Tidy(); }

private:
    struct Shot;

    SolidView::Shadows ShadowsFor(const Camera& camera, const Viewpoint& view, const SceneLight& light,
                                  const QualityLevel& quality);
    void Begin(const Shot& shot);
    void DrawBackground(const Shot& base);
    void DrawOpaque(const Shot& shot);
    void DrawTransparent(const Shot& shot);
    void DrawSolid(const SolidBatch& batch);

    Driver& _driver;
    Pictures& _pictures;
    FlatTriangles& _triangles;
    Solids _solids;
    std::vector<SolidInstance> _instances;  ///< of the whole stack
    SolidProgram _program;
    ShadowMap _shadows;
    struct {
        const Camera* camera = nullptr;
        int64_t frame = 0;
        SolidView::Shadows shadows;
    } _lastMap;
    Sky _sky;
};

}  // namespace engine::gl
