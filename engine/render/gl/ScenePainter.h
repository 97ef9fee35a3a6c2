// Draws what a camera sees: solids in sunlight and shadow, the sky behind them, and at last what lets light through.
#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/render/gl/Pictures.h"
#include "engine/render/gl/Quads.h"
#include "engine/render/gl/ShadowMap.h"
#include "engine/render/gl/Sky.h"
#include "engine/render/gl/SolidProgram.h"
#include "engine/render/gl/Target.h"

namespace engine::gl {

class ScenePainter {
public:
    explicit ScenePainter(Pictures& pictures) : _pictures(pictures), _sky(pictures) {}

    void Draw(const Camera& camera, const Framebuffer& target, const QualityLevel& quality);
    void Tidy() { _solids.Tidy(); }

private:
    void DrawSolid(const SolidBatch& batch);

    Pictures& _pictures;
    Solids _solids;
    SolidProgram _program;
    ShadowMap _shadows;
    Sky _sky;
    Quads _quads;
};

}  // namespace engine::gl
