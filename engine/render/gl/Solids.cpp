/*
 * Keeps one GL copy of each mesh and draws batches of instances from it. SetInstances fills a
 * single buffer shared by all batches, so it has to run before the Draw calls that index into it.
 * Draw gets the mesh's vertex array from CopyOf, which uploads on first use, and points the
 * per-instance attributes at the batch's slice. Copies hold their mesh weakly, and Tidy removes
 * those whose mesh is gone.
 */
#include "engine/render/gl/Solids.h"

#include <epoxy/gl.h>

#include <cstddef>

namespace engine::gl {

// The three rows form a 3x4 matrix: each dot product with (place, 1) gives one world coordinate,
// with the translation in w. The locations must match the attribute numbers in CopyOf and Draw.
const char* const Solids::VertexSource = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 vertexColor;
layout(location = 4) in vec4 row0;
layout(location = 5) in vec4 row1;
layout(location = 6) in vec4 row2;
layout(location = 7) in vec4 color;
layout(location = 8) in vec4 glow;
layout(location = 9) in vec4 window;

vec3 ToWorld(vec3 place) {
    return vec3(dot(row0, vec4(place, 1.0)), dot(row1, vec4(place, 1.0)), dot(row2, vec4(place, 1.0)));
}
)";

namespace {

// With a buffer bound, GL reads these pointer arguments as byte offsets.
const void* At(size_t offset) { return reinterpret_cast<const void*>(offset); }

}  // namespace

Solids::Solids() { glGenBuffers(1, &_instances); }

void Solids::SetInstances(const std::vector<SolidInstance>& instances) {
    glBindBuffer(GL_ARRAY_BUFFER, _instances);
    glBufferData(GL_ARRAY_BUFFER, instances.size() * sizeof(SolidInstance), instances.data(), GL_STREAM_DRAW);
}

const Solids::Copy& Solids::CopyOf(const MeshRef& mesh) {
    Copy& copy = _copies[mesh.get()];
    // A new entry has an empty weak pointer, which locks to null and so falls through to the
    // upload.
    if (copy.mesh.lock() == mesh) return copy;
    // This mesh may have reused a destroyed one's address.
    if (!copy.layout) {
        glGenVertexArrays(1, &copy.layout);
        glGenBuffers(2, copy.buffers);
    }
    copy.mesh = mesh;
    glBindVertexArray(copy.layout);
    glBindBuffer(GL_ARRAY_BUFFER, copy.buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, mesh->vertices.size() * sizeof(MeshVertex), mesh->vertices.data(), GL_STATIC_DRAW);
    // The vertex array records this binding, so it must be bound first.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, copy.buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, mesh->indices.size() * sizeof(uint32_t), mesh->indices.data(),
                 GL_STATIC_DRAW);

    constexpr int stride = sizeof(MeshVertex);
    glVertexAttribPointer(0, 3, GL_FLOAT, false, stride, At(offsetof(MeshVertex, position)));
    glVertexAttribPointer(1, 3, GL_FLOAT, false, stride, At(offsetof(MeshVertex, normal)));
    glVertexAttribPointer(2, 2, GL_FLOAT, false, stride, At(offsetof(MeshVertex, uv)));
    glVertexAttribPointer(3, 4, GL_UNSIGNED_BYTE, true, stride, At(offsetof(MeshVertex, color)));
    for (int place = 0; place < 10; ++place) glEnableVertexAttribArray(place);
    for (int place = 4; place < 10; ++place) glVertexAttribDivisor(place, 1);
    return copy;
}

void Solids::Draw(const SolidBatch& batch, bool isRough) {
    const MeshRef& whole = batch.kind->mesh;
    const MeshRef& mesh = isRough && whole->rough ? whole->rough : whole;
    glBindVertexArray(CopyOf(mesh).layout);
    glBindBuffer(GL_ARRAY_BUFFER, _instances);
    // The offset differs for each batch, so these pointers are set again on each draw.
    // SolidInstance has to begin with six Vector4, in the order of locations 4 to 9.
    for (int place = 0; place < 6; ++place) {
        glVertexAttribPointer(4 + place, 4, GL_FLOAT, false, sizeof(SolidInstance),
                              At(batch.firstInstance * sizeof(SolidInstance) + place * sizeof(Vector4)));
    }
    auto [first, count] = mesh->Part(batch.kind->part);
    glDrawElementsInstanced(GL_TRIANGLES, static_cast<int>(count), GL_UNSIGNED_INT, At(first * sizeof(uint32_t)),
                            static_cast<int>(batch.count));
}

void Solids::Tidy() {
    std::erase_if(_copies, [](auto& entry) {
        if (!entry.second.mesh.expired()) return false;
        glDeleteVertexArrays(1, &entry.second.layout);
        glDeleteBuffers(2, entry.second.buffers);
        return true;
    });
}

}  // namespace engine::gl
