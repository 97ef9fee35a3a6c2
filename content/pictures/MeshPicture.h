// Pictures of meshes, rendered in software without a GPU: icons of weapons, skins and badges.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/render/meshes/Mesh.h"

#include <span>

struct MeshView {
    int width = 128;
    int height = 128;
    engine::Quaternion rotation = engine::Identity;  ///< of the solid, which is seen along z
    bool isShaded = true;                            ///< otherwise a white silhouette
    bool isForCard = false;                          ///< lighter, and without room around the solid
};

/// A weapon that points to the right, seen a little from above and ahead.
inline const MeshView WeaponIconView{192, 96, engine::Euler(-12, 0, 0) * engine::Euler(0, 68, 0), true, true};

/// The same as a small silhouette.
inline const MeshView KillFeedView{96, 48, engine::Euler(0, 90, 0), false, true};

/// Scaled to fit, on a transparent background. The mesh's parts take these colours in turn, and the first one also the
/// texture.
engine::SpriteRef DrawMesh(std::string name, const engine::Mesh& mesh, std::span<const engine::Color> colors,
                           const MeshView& view, const engine::Image* texture = nullptr);
