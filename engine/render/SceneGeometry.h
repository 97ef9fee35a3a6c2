// What one camera sees: mesh instances, and quads for everything flat. Renderers write it, the painter draws it.
#pragma once

#include "engine/render/Occluder.h"
#include "engine/render/Renderer.h"
#include "engine/render/SceneLight.h"
#include "engine/render/cameras/Viewpoint.h"

#include <compare>

namespace engine {

/// The state that must match for draws to be batched.
struct Look {
    std::shared_ptr<const Image> image;
    Surface surface = Surface::Opaque;
    bool isLit = true;
    bool isShadedPerVertex = false;  ///< far cheaper, but without shadows and textures
    bool hasLamps = false;           ///< point lights reach it
    bool tilesByMetre = false;
    bool isPolished = false;
    bool isTwoSided = false;
    bool isMirrored = false;  ///< by a negative scale, which flips the winding

    friend auto operator<=>(const Look&, const Look&) = default;
};

/// Per-instance shader data for one part of a mesh.
struct SolidInstance {
    Vector4 rows[3];  ///< from the mesh's own space to the world
    Vector4 color;
    Vector4 glow;    ///< w holds the width of soft edges
    Vector4 window;  ///< texture scale and offset
};

struct Solid {
    MeshRef mesh;
    uint32_t part;
    Look look;
    bool isSeen;  ///< by the camera; a culled mesh may still cast a visible shadow
    bool castsShadow;
    bool isLarge;    ///< in the picture, so that it may hide much
    float distance;  ///< of its middle from the eye
    SolidInstance instance;
};

struct FlatVertex {
    Vector3 position;
    Vector2 uv;
    uint32_t color;
};

/// A transparent mesh or run of quads, drawn after whatever is behind it.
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
    /// The shadow view covers the shadow distance; null without shadows.
    SceneGeometry(const Viewpoint& view, const SceneLight& light, const Viewpoint* shadowView, uint32_t layers);

    /// Whether any part of a sphere may be in the picture: in the frustum, and behind no occluder.
    bool Sees(const Vector3& center, float radius) const;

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
    std::vector<Occlusion> _occlusions;
    Color _quadTint;
};

}  // namespace engine
