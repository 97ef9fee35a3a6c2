// The shop's weapon page. Keeps the weapon list, the preview, the stats and the skin list in sync.
#pragma once

#include "game/base/terms/WeaponId.h"
#include "game/shop/CataloguePage.h"

class PreviewStand;
class SpecificationsDisplayer;
class WeaponSkinSetter;
struct WeaponItem;
struct WeaponSkinData;

namespace Shop {

class SkinSelector;
class WeaponSelector;

class ShopWeaponController : public CataloguePage {
public:
    // Set by the scene
    engine::Ref<SpecificationsDisplayer> _specificationsDisplayer;
    engine::Ref<WeaponSelector> _weaponSelector;
    engine::Ref<SkinSelector> _skinSelector;
    engine::Ref<engine::SceneObject> _weaponMocelContainer;
    engine::Ref<PreviewStand> _stand;

    void Init();
    /// Selects that weapon and skin. May be called before the page is shown.
    void SelectWeapon(const WeaponId& id);

protected:
    bool IsCatalogueLoaded() const override;
    void Fill() override;

private:
    void OnSelectWeapon(WeaponKey key);
    void DisplayWeapon(const WeaponItem& item);
    void DisplaySkin(const WeaponSkinData& skin);

    engine::Ref<WeaponSkinSetter> _weaponModel;
    WeaponKey _displayedWeapon = WeaponKey::None;
    std::optional<WeaponId> _selectedWeapon;  ///< includes the focused skin; empty while the skins load
};

}  // namespace Shop
