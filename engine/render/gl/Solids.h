// Draws solids, many of one kind at once.
#pragma once

#include "engine/render/SceneGeometry.h"

#include <unordered_map>

namespace engine::gl {

/// Solids that differ only in what an instance holds.
struct SolidBatch {
    const Solid* kind;
    uint32_t firstInstance;
    uint32_t count;
};

class Solids {
public:
    Solids();

    /// The instances that the following batches speak of.
    void SetInstances(const std::vector<SolidInstance>& instances);
    /// Shadows make do with the rough form of a mesh.
    void Draw(const SolidBatch& batch, bool isRough = false);

    /// Drops the meshes that nobody holds any more.
    void Tidy();

    /// GLSL for the vertex shader: what an instance's vertex looks like in the world.
    static const char* const VertexSource;

private:
    struct Copy {
        std::weak_ptr<const Mesh> mesh;
        unsigned layout = 0;
        unsigned buffers[2] = {};
    };

    const Copy& CopyOf(const MeshRef& mesh);

    std::unordered_map<const Mesh*, Copy> _copies;
    unsigned _instances = 0;
};

}  // namespace engine::gl
