// What makes an object visible. A renderer's state is the same whether or not anything draws it.
#pragma once

#include "engine/render/Material.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/scene/SceneObject.h"

#include <map>

namespace engine {

class SceneGeometry;

/// A renderer's region of a baked lightmap.
struct LightmapWindow {
    int index = -1;
    Vector4 scaleOffset{1, 1, 0, 0};
};

class Renderer : public Component {
public:
    // Set by the scene
    std::vector<MaterialRef> sharedMaterials;  ///< one for each part of what is drawn
    bool castsShadow = true;
    int sortingOrder = 0;  ///< among transparent objects, higher is drawn later
    LightmapWindow lightmap;
    LightmapWindow realtimeLightmap;

    /// The first one; null when there is none.
    MaterialRef SharedMaterial() const { return sharedMaterials.empty() ? nullptr : sharedMaterials.front(); }
    void SetSharedMaterial(MaterialRef material);
    /// This renderer's own copy of its first material, created on first use.
    Material& OwnMaterial();

    /// Per-renderer overrides, for all its materials or for one. The per-material block wins.
    PropertyBlock& Properties() { return _properties; }
    PropertyBlock& Properties(size_t slot) { return _slotProperties[slot]; }

    void OnEnable() override;
    void OnDisable() override;
    /// All that are active and enabled, in no order.
    static const std::vector<Renderer*>& Running();

    /// Adds its geometry to the scene.
    virtual void Describe(SceneGeometry& scene) const = 0;

protected:
    friend class SceneGeometry;
    const PropertyBlock* SlotProperties(size_t slot) const;

private:
    PropertyBlock _properties;
    std::map<size_t, PropertyBlock> _slotProperties;
    MaterialRef _ownMaterial;
    size_t _place = 0;
};

class MeshRenderer : public Renderer {
public:
    // Set by the scene
    MeshRef mesh;

    void Describe(SceneGeometry& scene) const override;
};

/// A mesh with blend shapes. The weights are only stored; figures here are built from separate meshes.
class SkinnedMeshRenderer : public MeshRenderer {
public:
    // Set by the scene
    std::vector<std::string> blendShapes;

    /// 0 to 100.
    float BlendShapeWeight(int index) const;
    void SetBlendShapeWeight(int index, float weight);

private:
    std::vector<float> _weights;
};

}  // namespace engine
