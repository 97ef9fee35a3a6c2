// What one camera sees of the scene: solids, and loose quads for everything flat. Renderers write it, the painter
// draws it.
#pragma once

#include "engine/render/Renderer.h"
#include "engine/render/SceneLight.h"
#include "engine/render/Viewpoint.h"

#include <compare>

namespace engine {

/// What must be the same for things to be drawn together.
struct Look {
    std::shared_ptr<const Image> image;
    Surface surface = Surface::Opaque;
    bool isLit = true;
    bool hasLamps = false;  ///< whose light reaches it
    bool tilesByMetre = false;
    bool isTwoSided = false;
    bool isMirrored = false;  ///< by a negative scale, which turns the triangles over

    friend auto operator<=>(const Look&, const Look&) = default;
};

/// A part of a mesh at its place, as the shaders take it.
struct SolidInstance {
    Vector4 rows[3];  ///< from the mesh's own space to the world
    Vector4 color;
    Vector4 glow;    ///< and, last, the width of soft edges
    Vector4 window;  ///< of the picture: scale, offset
};

struct Solid {
    MeshRef mesh;
    uint32_t part;
    Look look;
    bool isSeen;  ///< by the camera; what it doesn't see may still throw a shadow into the picture
    bool castsShadow;
    SolidInstance instance;
};

struct FlatVertex {
    Vector3 position;
    Vector2 uv;
    uint32_t color;
};

/// What lets light through, and so is drawn after what lies behind it: a solid or a run of quads.
struct Layer {
    int sortingOrder;
    float distance;
    Look look;
    int solid = -1;
    uint32_t firstQuad = 0;
    uint32_t quadCount = 0;
};

class SceneGeometry {
public:
    /// The shadow's view reaches as far as shadows are drawn; null when there are none.
    SceneGeometry(const Viewpoint& view, const SceneLight& light, const Viewpoint* shadowView, uint32_t layers);

    void AddSolid(const Renderer& renderer, const MeshRef& mesh);
    /// The quads that follow are drawn together, in the light of the renderer's first material. A base colour
    /// among the renderer's own properties tints them.
    void BeginQuads(const Renderer& renderer, const Vector3& middle, std::shared_ptr<const Image> image = nullptr);
    void AddQuad(const FlatVertex (&corners)[4]);

    const Viewpoint& view;
    std::vector<Solid> solids;
    std::vector<Layer> layers;  ///< the farthest first
    std::vector<FlatVertex> quads;

private:
    const SceneLight& _light;
    const Viewpoint* _shadowView;
    Color _quadTint;
};

}  // namespace engine
