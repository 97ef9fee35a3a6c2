// Stores where a map's renderers are in its lightmaps.
#pragma once

#include "engine/render/Renderer.h"

class MapLightmapBaker : public engine::Component {
public:
    struct RendererInfo {
        engine::Ref<engine::Renderer> renderer;  ///< may be missing
        int32_t lightmapIndex = -1;
        engine::Vector4 lightmapScaleOffset{1, 1, 0, 0};
    };

    // Set by the scene
    std::vector<RendererInfo> _renderers;

    void ApplyLightmaps() {
        for (const RendererInfo& info : _renderers) {
            if (info.renderer) info.renderer->lightmap = {info.lightmapIndex, info.lightmapScaleOffset};
        }
    }
};

/// The fabric of a canopy takes the light of the frame that it hangs on.
class CanopyFabricLightmap : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::MeshRenderer> _woodRenderer;
    engine::Ref<engine::MeshRenderer> _fabricRenderer;

    void Init(engine::Ref<engine::MeshRenderer> woodRenderer, engine::Ref<engine::MeshRenderer> fabricRenderer) {
        _woodRenderer = woodRenderer;
        _fabricRenderer = fabricRenderer;
        Apply();
    }
    void Apply() {
        if (!_woodRenderer || !_fabricRenderer) return;
        _fabricRenderer->lightmap = _woodRenderer->lightmap;
        _fabricRenderer->realtimeLightmap = _woodRenderer->realtimeLightmap;
    }

    void OnEnable() override { Apply(); }
    void OnStart() override { Apply(); }
};
