/*
 * Passes a weapon choice on to the model, the stats and the skin list. Clicks in the weapon list
 * arrive through OnSelectWeapon, requests from elsewhere through SelectWeapon, which also moves
 * the list. Both call DisplayWeapon and then the skin selector, whose focus event brings
 * DisplaySkin to dress the model.
 */
#include "game/shop/weapons/ShopWeaponController.h"

#include "engine/scene/Template.h"
#include "game/profile/DataBase.h"
#include "game/shop/ShopPreview.h"
#include "game/shop/weapons/ShopWeaponSelector.h"
#include "game/shop/weapons/SkinSelector.h"
#include "game/shop/weapons/SpecificationsDisplayer.h"
#include "game/skins/WeaponSkinSetter.h"
#include "game/weapons/core/WeaponStorege.h"

namespace Shop {

using namespace engine;

static const WeaponStorege& Catalogue() { return *DataBase::StaticData().weaponStorege; }

void ShopWeaponController::Init() {
    _weaponSelector->Init();
    _weaponSelector->OnSelect.Subscribe(*this, [this](WeaponKey key) { OnSelectWeapon(key); });
    _skinSelector->OnFocusedSkinEvent.Subscribe(*this, [this](const WeaponSkinData& skin) { DisplaySkin(skin); });
}

bool ShopWeaponController::IsCatalogueLoaded() const { return Catalogue().IsLoaded(); }

void ShopWeaponController::Fill() {
    // Applies until a weapon has been displayed. Show without a key clicks the first button, which
    // comes back through OnSelectWeapon; an earlier SelectWeapon is kept.
    if (_displayedWeapon == WeaponKey::None) _weaponSelector->Show(WeaponCategory::Main, {});
    _skinSelector->UpdateAllWeaponButtons();
}

void ShopWeaponController::OnSelectWeapon(WeaponKey key) {
    if (key == _displayedWeapon) return;
    const auto item = Catalogue().GetWeaponItem(key);
    if (!item) return;
    DisplayWeapon(*item);
    _skinSelector->ShowWeapon(item, {});
}

void ShopWeaponController::SelectWeapon(const WeaponId& id) {
    if (_selectedWeapon == id) return;
    const auto item = Catalogue().GetWeaponItem(id.weaponKey);
    if (!item) return;
    // Given a key, Show highlights without raising OnSelect, so the weapon is not displayed twice.
    _weaponSelector->Show(Catalogue().GetCategoryType(id.weaponKey), id.weaponKey);
    // Must precede ShowWeapon, since DisplaySkin needs the new model when a skin gets the focus.
    DisplayWeapon(*item);
    _skinSelector->ShowWeapon(item, id.skinKey);
}

void ShopWeaponController::DisplayWeapon(const WeaponItem& item) {
    if (_weaponModel) _weaponModel->Object().Destroy();
    SceneObject& model = item.modelTemplates.base->Instantiate(_weaponMocelContainer.Get());
    _stand->Fit(model);
    _weaponModel = model.Get<WeaponSkinSetter>();
    _displayedWeapon = item.key;
    _selectedWeapon.reset();
    _specificationsDisplayer->Display(item.key);
}

void ShopWeaponController::DisplaySkin(const WeaponSkinData& skin) {
    _selectedWeapon = skin.Id();
    _weaponModel->SetSkin(skin);
}

}  // namespace Shop
