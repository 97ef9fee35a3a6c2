/*
 * Measures meshes, adds flat faces and merges transformed meshes at two levels of detail.
 * MeshBuilder grows a full and a rough mesh side by side, and Build moves both out, so a builder
 * serves for one mesh.
 */
#include "engine/render/meshes/Mesh.h"

#include "engine/render/meshes/Shapes.h"

#include <glm/common.hpp>

namespace engine {

// A part ends where the next begins, the last one at the end of the indices: parts {0, 36} with 60
// indices give {36, 24} for part 1. Unless the list is empty, the part must be below PartCount.
std::pair<uint32_t, uint32_t> Mesh::Part(size_t part) const {
    if (parts.empty()) return {0, static_cast<uint32_t>(indices.size())};
    uint32_t end = part + 1 < parts.size() ? parts[part + 1] : static_cast<uint32_t>(indices.size());
    return {parts[part], end - parts[part]};
}

void Mesh::MeasureSize() {
    if (vertices.empty()) return;
    Vector3 low = vertices[0].position, high = low;
    for (const MeshVertex& vertex : vertices) {
        low = glm::min(low, vertex.position);
        high = glm::max(high, vertex.position);
    }
    center = (low + high) * 0.5f;
    halfSize = (high - low) * 0.5f;
}

// Takes the normal from the first three corners and fans the triangles out from the first: 0 1 2,
// then 0 2 3. There are only four uvs, so four corners are the limit.
void Mesh::AddFlat(std::initializer_list<Vector3> corners, uint32_t color) {
    const Vector3* c = corners.begin();
    Vector3 normal = Normalized(glm::cross(c[1] - c[0], c[2] - c[0]));
    const Vector2 uvs[] = {{0, 1}, {0, 0}, {1, 0}, {1, 1}};
    auto first = static_cast<uint32_t>(vertices.size());
    for (size_t i = 0; i < corners.size(); ++i) vertices.push_back({c[i], normal, uvs[i], color});
    for (uint32_t i = 2; i < corners.size(); ++i) indices.insert(indices.end(), {first, first + i - 1, first + i});
}

namespace {

void BeginPart(Mesh& mesh) {
    // The empty list stood for one part, which now needs its start written down: after 36 indices
    // the list becomes {0, 36}.
    if (mesh.parts.empty()) mesh.parts.push_back(0);
    mesh.parts.push_back(static_cast<uint32_t>(mesh.indices.size()));
}

void Append(Mesh& mesh, const Mesh& solid, const Vector3& position, const Vector3& size, const Color& color,
            const Quaternion& rotation) {
    auto first = static_cast<uint32_t>(mesh.vertices.size());
    for (MeshVertex vertex : solid.vertices) {
        Vector3 place = vertex.position * size;
        if (solid.hasSoftEdges) {
            // Bakes the bevel into the vertices, as the shader does for standalone boxes.
            Vector3 edge = glm::min(Vector3(Shapes::EdgeWidth), glm::abs(size) * 0.25f);
            // The factor is 0 along the normal and 1 across it, so a vertex moves only within its
            // face: in a 1 m box from 0.5 to 0.475. A side of 0.04 m limits the inset to 0.01.
            place -= glm::sign(place) * (1.0f - glm::abs(vertex.normal)) * edge;
        }
        vertex.position = position + rotation * place;
        // Dividing by the size keeps normals perpendicular to stretched surfaces; no component of
        // the size may be 0.
        vertex.normal = Normalized(rotation * (vertex.normal / size));
        vertex.color = (Color::FromPacked(vertex.color) * color).Packed();
        mesh.vertices.push_back(vertex);
    }
    for (size_t part = 0; part < solid.PartCount(); ++part) {
        // The solid's first part continues the mesh's current one.
        if (part > 0) BeginPart(mesh);
        const auto [start, count] = solid.Part(part);
        for (uint32_t i = start; i < start + count; ++i) mesh.indices.push_back(first + solid.indices[i]);
    }
}

}  // namespace

MeshBuilder& MeshBuilder::Add(const Mesh& solid, const Vector3& position, const Vector3& size, const Color& color,
                              const Quaternion& rotation) {
    Append(_mesh, solid, position, size, color, rotation);
    Append(_rough, solid.rough ? *solid.rough : solid, position, size, color, rotation);
    return *this;
}

MeshBuilder& MeshBuilder::AddDetail(const Mesh& solid, const Vector3& position, const Vector3& size, const Color& color,
                                    const Quaternion& rotation) {
    Append(_mesh, solid, position, size, color, rotation);
    return *this;
}

MeshBuilder& MeshBuilder::NextPart() {
    // Both meshes get the new part, even if the rough one stays empty there, so that one part
    // number fits both.
    BeginPart(_mesh);
    BeginPart(_rough);
    return *this;
}

MeshRef MeshBuilder::Build() {
    _mesh.MeasureSize();
    _rough.MeasureSize();
    _mesh.rough = std::make_shared<Mesh>(std::move(_rough));
    return std::make_shared<Mesh>(std::move(_mesh));
}

}  // namespace engine
