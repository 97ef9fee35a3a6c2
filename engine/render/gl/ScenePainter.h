// Draws what a camera sees: solids in sunlight and shadow, the sky behind them, and at last what lets light through.
#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/render/SceneLight.h"
#include "engine/render/gl/Pictures.h"
#include "engine/render/gl/Program.h"
#include "engine/render/gl/Solids.h"
#include "engine/render/gl/Target.h"

namespace engine::gl {

class ScenePainter {
public:
    explicit ScenePainter(Pictures& pictures);

    void Draw(const Camera& camera, const Framebuffer& target, const QualityLevel& quality);
    void Tidy() { _solids.Tidy(); }

private:
    struct Pass;

    void DrawShadows(const std::vector<SolidBatch>& batches, const Viewpoint& sunView, int pixels);
    void DrawSolids(const Pass& pass, const std::vector<SolidBatch>& batches);
    void DrawSky(const Pass& pass);
    void DrawLayers(const Pass& pass, const std::vector<SolidBatch>& clearSolids);
    void SetLight(Program& program, const Pass& pass);

    Pictures& _pictures;
    Solids _solids;
    Program _solid;
    Program _shadow;
    Program _sky;
    Program _flat;
    unsigned _flatLayout = 0;
    unsigned _flatBuffers[2] = {};
    unsigned _shadowTarget = 0;
    unsigned _shadowMap = 0;
    int _shadowPixels = 0;
};

}  // namespace engine::gl
