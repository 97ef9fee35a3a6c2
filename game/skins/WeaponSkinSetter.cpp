/*
 * Puts a skin's materials on a weapon's renderers, one set at a time.
 */
#include "game/skins/WeaponSkinSetter.h"

void WeaponSkinSetter::SetSkin(const WeaponSkinData& skin) {
    // Checked before any change, because the loop indexes both lists with the same `i`.
    if (skin.skinRenderMaterials.size() != renderersSet.size()) {
        engine::Log::Error("[WeaponSkinSetter] The skin data {}|{} does not match the weapon {}", skin.weaponKey,
                           skin.key, Object().name);
        return;
    }
    for (size_t i = 0; i < renderersSet.size(); ++i) {
        for (auto& renderer : renderersSet[i].renderers) {
            renderer->sharedMaterials = skin.skinRenderMaterials[i].materials;
        }
    }
}
