// A triangle mesh. Immutable once in use, and shared between renderers.
#pragma once

#include "engine/draw/Color.h"
#include "engine/math/Vector.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

struct MeshVertex {
    Vector3 position;
    Vector3 normal;
    Vector2 uv{0};
    uint32_t color = 0xFFFFFFFF;  ///< 0xAABBGGRR, multiplied with the material's
};

struct Mesh {
    std::string name;
    std::vector<MeshVertex> vertices;
    std::vector<uint32_t> indices;  ///< triangles, clockwise as seen from outside
    std::vector<uint32_t> parts;    ///< where each material's triangles begin; empty stands for one part
    /// A box whose edges are rounded by the same width at any size.
    bool hasSoftEdges = false;
    Vector3 center{0};
    Vector3 halfSize{0};
    /// Low-detail version, used when the mesh is small on screen and for shadows. May be null.
    std::shared_ptr<const Mesh> rough;

    size_t PartCount() const { return parts.empty() ? 1 : parts.size(); }
    /// First index and number of indices.
    std::pair<uint32_t, uint32_t> Part(size_t part) const;
    void MeasureSize();
    /// A face with three or four corners, clockwise as seen from outside, from the lower left one.
    void AddFlat(std::initializer_list<Vector3> corners, uint32_t color = 0xFFFFFFFF);
};

using MeshRef = std::shared_ptr<const Mesh>;

/// Merges meshes into one, so that a weapon or a piece of furniture is drawn in one go. Their parts stay apart.
class MeshBuilder {
public:
    explicit MeshBuilder(std::string name) { _mesh.name = std::move(name); }

    MeshBuilder& Add(const Mesh& solid, const Vector3& position, const Vector3& size, const Color& color = Color::White,
                     const Quaternion& rotation = Identity);
    /// The same for what nobody misses from afar and in shadows.
    MeshBuilder& AddDetail(const Mesh& solid, const Vector3& position, const Vector3& size,
                           const Color& color = Color::White, const Quaternion& rotation = Identity);
    /// What is added from here on belongs to the renderer's next material.
    MeshBuilder& NextPart();
    MeshRef Build();

private:
    Mesh _mesh;
    Mesh _rough;
};

}  // namespace engine
