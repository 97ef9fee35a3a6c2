// Draws meshes with instancing.
#pragma once

#include "engine/render/gl/Batches.h"

#include <unordered_map>

namespace engine::gl {

class Solids {
public:
    Solids();

    /// The instances that the following batches refer to.
    void SetInstances(const std::vector<SolidInstance>& instances);
    /// Shadows use the low-detail mesh.
    void Draw(const SolidBatch& batch, bool isRough = false);

    /// Frees the buffers of destroyed meshes.
    void Tidy();

    /// GLSL for the vertex shader: transforms an instance's vertex to world space.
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
