// The mesh shader program: sun and shadows, sky light, point lights and fog.
#pragma once

#include "engine/render/SceneGeometry.h"
#include "engine/render/SceneLight.h"
#include "engine/render/gl/Program.h"

#include <map>

namespace engine::gl {

/// The state shared by all meshes of one view. The shadow map is bound to the second texture unit.
struct SolidView {
    const Viewpoint& view;
    const SceneLight& light;
    const Viewpoint& sunView;
    int shadowPixels;   ///< 0 for no shadows
    int shadowSamples;  ///< 1 or 3 for each pixel
};

class SolidProgram {
public:
    SolidProgram();

    /// Before the first solid; the view must be there until the last.
    void Begin(const SolidView& view);
    /// For what is drawn next.
    void SetLook(const Look& look);
    /// In place of a look: the same triangles, without any shading, and a little farther away so that the
    /// shaded ones pass the depth test.
    void SetDepthOnly();

private:
    /// Each variant computes only what its look needs per pixel, which halves the time without a GPU.
    struct Variant {
        Variant(bool isLit, bool hasPicture, int lamps, int shadowSamples);
        Program program;
        bool isPrepared = false;  ///< for this view
    };

    Program _depthOnly;
    std::map<std::tuple<bool, bool, int, int>, Variant> _variants;
    const SolidView* _view = nullptr;
};

}  // namespace engine::gl
