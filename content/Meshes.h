// Puts a mesh on an object.
#pragma once

#include "engine/render/Renderer.h"

namespace Content {

/// One material per part of the mesh.
inline engine::MeshRenderer& AddRenderer(engine::SceneObject& object, engine::MeshRef mesh,
                                         std::vector<engine::MaterialRef> materials) {
    return object.Add<engine::MeshRenderer>([&](engine::MeshRenderer& renderer) {
        renderer.mesh = std::move(mesh);
        renderer.sharedMaterials = std::move(materials);
    });
}

}  // namespace Content
