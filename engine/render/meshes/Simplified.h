// Makes the low-detail version of any mesh.
#pragma once

#include "engine/render/meshes/Mesh.h"

namespace engine {

/// For Mesh::rough: without the triangles that are about a pixel wide when the mesh is small on screen.
MeshRef Simplified(const Mesh& mesh);

}  // namespace engine
