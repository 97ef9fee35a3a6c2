// Draws what a camera sees: opaque meshes with sunlight and shadows, then the sky, then everything transparent.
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

namespace engine::gl {

class ScenePainter {
public:
    ScenePainter(const Driver& driver, Pictures& pictures, FlatTriangles& triangles)
        : _driver(driver), _pictures(pictures), _triangles(triangles), _sky(pictures) {}

    void Draw(const Camera& camera, const Framebuffer& target, const QualityLevel& quality);
    void Tidy() { _solids.Tidy(); }

private:
    void DrawDepth(const std::vector<SolidBatch>& batches);
    void DrawOpaque(const std::vector<SolidBatch>& batches);
    void DrawTransparent(const Batches& batches, const SceneGeometry& scene, const SceneLight& light);
    void DrawSolid(const SolidBatch& batch);

    const Driver& _driver;
    Pictures& _pictures;
    FlatTriangles& _triangles;
    Solids _solids;
    SolidProgram _program;
    ShadowMap _shadows;
    Sky _sky;
    // From the last base camera: its overlay cameras reuse its shadows
    Viewpoint _sunView;
    int _shadowPixels = 0;
};

}  // namespace engine::gl
