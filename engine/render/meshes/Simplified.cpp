/*
 * Thins out a mesh by merging nearby vertices and dropping the triangles that collapse. The mesh
 * must have been measured, since the grid's cell size comes from halfSize and may not be 0.
 */
#include "engine/render/meshes/Simplified.h"

#include <array>
#include <map>

namespace engine {

MeshRef Simplified(const Mesh& mesh) {
    // Vertex clustering: all vertices in one cell of a grid move to the first of them.
    const float cell = Length(mesh.halfSize) / 16;
    // The copy keeps every vertex, even those no longer used, so the old indices stay valid.
    auto rough = std::make_shared<Mesh>(mesh);
    std::map<std::array<int, 3>, Vector3> clusters;
    for (MeshVertex& vertex : rough->vertices) {
        // Rounding towards zero instead would make the cells around the origin twice as wide.
        const glm::ivec3 at = glm::floor(vertex.position / cell);
        vertex.position = clusters.try_emplace({at.x, at.y, at.z}, vertex.position).first->second;
    }

    rough->indices.clear();
    rough->parts.clear();
    const auto corner = [&](uint32_t index) { return rough->vertices[mesh.indices[index]].position; };
    for (size_t part = 0; part < mesh.PartCount(); ++part) {
        // Added even if no triangle of the part survives, so that part numbers still match the
        // full mesh.
        rough->parts.push_back(static_cast<uint32_t>(rough->indices.size()));
        const auto [first, count] = mesh.Part(part);
        for (uint32_t i = first; i < first + count; i += 3) {
            if (corner(i) == corner(i + 1) || corner(i) == corner(i + 2) || corner(i + 1) == corner(i + 2)) continue;
            rough->indices.insert(rough->indices.end(), &mesh.indices[i], &mesh.indices[i] + 3);
        }
    }
    return rough;
}

}  // namespace engine
