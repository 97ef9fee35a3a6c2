// The skin list of the displayed weapon, and the actions for the focused skin: equip, buy, or earn by ads.
// A weapon is bought by buying its first skin.
#pragma once

#include "engine/render/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "game/base/inhouse/AddrUsageHandle.h"
#include "game/shop/CataloguePage.h"
#include "game/shop/Purchases.h"
#include "game/skins/WeaponSkinData.h"

struct WeaponItem;

namespace Shop {

/// Needs a PushButton on the same object.
class WeaponSkinButton : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _imageIcon;
    engine::Ref<engine::SceneObject> _lockIcon;
    engine::Ref<engine::SceneObject> _selectIndicator;
    engine::Ref<engine::Picture> _bg;
    engine::Ref<engine::Picture> _frame;
    engine::Ref<engine::Label> _textName;
    engine::MaterialRef _saturationMaterial;

    void Init(AddrUsageHandle<WeaponSkinData> skinHandle);
    const WeaponSkinData& Data() const { return *_skinHandle; }

    void SetLock(bool locked);
    void SetSelect(bool equipped) { _selectIndicator->SetActive(equipped); }
    void SetActive(bool focused);
    void SetIcon(engine::SpriteRef sprite) { _imageIcon->sprite = std::move(sprite); }
    void SetName(std::string name) { _textName->SetText(std::move(name)); }

    engine::Event<WeaponSkinButton&> OnClickEvent;

    void OnCreate() override;

private:
    AddrUsageHandle<WeaponSkinData> _skinHandle;
};

class SkinSelector : public engine::Component {
public:
    // Set by the scene
    const engine::Template* _skinButtonPrefab = nullptr;
    engine::Ref<engine::SceneObject> _skinButtonContainer;
    engine::Ref<engine::SceneObject> _loadIndicator;
    engine::Ref<engine::Label> _textWeaponCurrent;
    engine::Ref<engine::SceneObject> _buyInsctiption;  ///< shown while no skin of the weapon is owned
    engine::Ref<engine::Label> _lentNote;              ///< shown while the player only borrows the weapon
    engine::Ref<engine::SceneObject> _buyPanel;
    engine::Ref<engine::PushButton> _buttonBuyWeapon;
    engine::Ref<engine::Label> _textWeaponPrice;
    engine::Ref<engine::SceneObject> _adPanel;
    engine::Ref<engine::PushButton> _buttonRewardAd;
    engine::Ref<engine::SceneObject> _lockPanel;  ///< replaces the ad button when today's views are used up
    engine::Ref<engine::Label> _textCountAd;
    engine::Ref<engine::Label> _textUnlockTimer;
    engine::Ref<engine::PushButton> _buttonSelect;
    engine::Ref<engine::SceneObject> _inscription;
    engine::Ref<engine::Label> _textInscription;
    engine::Ref<engine::ParticleSystem> _confetti;  ///< played with every purchase

    /// With an empty target, a new weapon focuses its equipped skin and the current weapon keeps its focus.
    void ShowWeapon(std::shared_ptr<WeaponItem> weaponItem, const std::string& focusSkinTarget);
    /// Refreshes the locks, the equipped mark and the action panel from the profile.
    void UpdateAllWeaponButtons();

    void SelectWeaponFocusedButton();
    void BuyFocusedSkin();
    void StartSkinReward();

    engine::Event<const WeaponSkinData&> OnFocusedSkinEvent;

    void OnCreate() override;
    void OnStart() override;

private:
    void MoveFocus(const std::string& skinKey);
    engine::Task<> LoadSkins(std::string target, engine::CancellationToken token);
    void FocusWeaponButton(WeaponSkinButton& button);
    void UpdateMeedle();
    MeedleType FillMeedle();

    std::vector<engine::Ref<WeaponSkinButton>> _buttons;
    engine::Ref<WeaponSkinButton> _weaponFocusedButton;
    engine::Ref<WeaponSkinButton> _weaponSelectedButton;  ///< of the equipped skin
    std::shared_ptr<WeaponItem> _weaponItem;
    engine::CancellationSource _ctsShowSkins;
};

}  // namespace Shop
