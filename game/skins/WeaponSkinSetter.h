// Dresses a weapon's model in a skin.
#pragma once

#include "engine/render/Renderer.h"
#include "game/skins/WeaponSkinData.h"

class WeaponSkinSetter : public engine::Component {
public:
    /// Renderers that share the same materials.
    struct RendererSet {
        std::vector<engine::Ref<engine::Renderer>> renderers;
    };

    // Set by the scene
    std::vector<RendererSet> renderersSet;  ///< each uses the skin's materials at the same index

    /// A skin that doesn't fit the model changes nothing.
    void SetSkin(const WeaponSkinData& skin);
};
