// What a camera sees, sorted into draw calls for each pass.
#pragma once

#include "engine/render/SceneGeometry.h"

#include <variant>

namespace engine::gl {

/// Meshes that differ only in their instance data.
struct SolidBatch {
    const Solid* kind;
    uint32_t firstInstance;
    uint32_t count;
};

struct QuadBatch {
    const Look* look;
    uint32_t firstIndex;
    uint32_t count;
};

struct Batches {
    /// The scene must outlive them. Their instances are added to those of other scenes.
    Batches(const SceneGeometry& scene, std::vector<SolidInstance>& instances);

    std::vector<SolidBatch> casters;
    std::vector<SolidBatch> large;  ///< the opaque meshes that are worth a depth pre-pass
    std::vector<SolidBatch> opaque;
    std::vector<std::variant<SolidBatch, QuadBatch>> transparent;  ///< the farthest first

    std::vector<uint32_t> indices;  ///< into the scene's quads
};

}  // namespace engine::gl
