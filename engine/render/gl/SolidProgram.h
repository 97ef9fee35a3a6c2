// The light on solids: sun and shadow, sky, lamps, and the air between them and the eye.
#pragma once

#include "engine/render/SceneGeometry.h"
#include "engine/render/SceneLight.h"
#include "engine/render/gl/Program.h"

namespace engine::gl {

class SolidProgram {
public:
    static constexpr int MaxPointLights = 16;

    SolidProgram();

    /// The shadow map is bound to the second texture unit; 0 pixels for none.
    void Use(const Viewpoint& view, const SceneLight& light, const Viewpoint& sunView, int shadowPixels);
    /// For what is drawn next.
    void SetLook(const Look& look);

private:
    Program _program;
};

}  // namespace engine::gl
