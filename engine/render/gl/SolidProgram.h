// The light on solids: sun and shadow, sky, lamps, and the air between them and the eye.
#pragma once

#include "engine/render/SceneGeometry.h"
#include "engine/render/SceneLight.h"
#include "engine/render/gl/Program.h"

#include <map>

namespace engine::gl {

/// What is the same for all solids of one picture. The shadow map is bound to the second texture unit.
struct SolidView {
    const Viewpoint& view;
    const SceneLight& light;
    const Viewpoint& sunView;
    int shadowPixels;  ///< 0 for no shadows
};

class SolidProgram {
public:
    /// Before the first solid; the view must be there until the last.
    void Begin(const SolidView& view);
    /// For what is drawn next.
    void SetLook(const Look& look);

private:
    /// Only what a look needs is worked out for each pixel: without a card that saves half of the time.
    struct Variant {
        Variant(bool isLit, bool hasPicture, int lamps);
        Program program;
        bool isPrepared = false;  ///< for this picture
    };

    std::map<std::tuple<bool, bool, int>, Variant> _variants;
    const SolidView* _view = nullptr;
};

}  // namespace engine::gl
