// The mesh shader program: sun and shadows, sky light, point lights and fog.
#pragma once

#include "engine/render/SceneGeometry.h"
#include "engine/render/SceneLight.h"
#include "engine/render/gl/Program.h"

#include <map>

namespace engine::gl {

/// The state shared by all meshes of one view. The shadow map is bound to the second texture unit.
struct SolidView {
    struct Shadows {
        Viewpoint view;
        int pixels = 0;      ///< 0 for no shadows
        int samples = 0;     ///< 1 or 3 for each pixel
        bool isDue = false;  ///< the map has yet to be drawn
    };

    Viewpoint view;
    SceneLight light;
    Shadows shadows;
};

class SolidProgram {
public:
    /// Each shader variant computes only what its look needs, which halves the time without a GPU.
    struct Features {
        bool isLit = false;
        bool hasPicture = false;
        bool isPerVertex = false;
        int lamps = 0;
        int shadowSamples = 0;

        friend auto operator<=>(const Features&, const Features&) = default;
    };

    SolidProgram();

    /// Before the first solid; the view must be there until the last.
    void Begin(const SolidView& view);
    /// For what is drawn next.
    void SetLook(const Look& look);
    /// In place of a look: the same triangles, without any shading, and a little farther away so that the
    /// shaded ones pass the depth test.
    void SetDepthOnly();

private:
    struct Variant {
        explicit Variant(const Features& features);
        Program program;
        bool isPrepared = false;  ///< for this view
    };

    Program _depthOnly;
    std::map<Features, Variant> _variants;
    const SolidView* _view = nullptr;
};

}  // namespace engine::gl
