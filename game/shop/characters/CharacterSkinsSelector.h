// The shop's character page: skins by category, a preview of the focused skin, and the buy and wear buttons.
#pragma once

#include "engine/render/ParticleSystem.h"
#include "engine/ui/controls/ScrollView.h"
#include "game/shop/Purchases.h"
#include "game/shop/characters/CharacterSkinButtons.h"

class CharacterSkinSetterTPS;

namespace Shop {

// Works around two buttons, the focused one and the one of the worn skin, which need not be the
// same. A category is shown by a coroutine: the public calls only start it through
// StartShowingCategory and return, so the category's buttons may not exist yet when they do.
class CharacterSkinsSelector : public CataloguePage {
public:
    // Set by the scene
    engine::Ref<ToggleGroopCSkins> _toggleGroup;
    const engine::Template* _buttonPrefab = nullptr;
    engine::Ref<engine::SceneObject> _buttonContainer;
    engine::Ref<engine::ScrollView> _buttonsScrollRect;
    engine::Ref<CharacterSkinSetterTPS> _skinSetter;
    engine::Ref<engine::SceneObject> _skinModel;
    engine::Ref<engine::SceneObject> _buyPanel;
    engine::Ref<engine::PushButton> _buttonBuyWeapon;
    engine::Ref<engine::Label> _textWeaponPrice;
    engine::Ref<engine::Label> _textSkinNmae;
    engine::Ref<engine::PushButton> _buttonSelect;
    engine::Ref<engine::SceneObject> _inscription;
    engine::Ref<engine::Label> _textInscription;
    engine::Ref<engine::ParticleSystem> _confetti;  ///< played with every purchase

    void Init();
    void Show() override;
    // Passes an empty skin key, since the caller asks for the category and not for one skin in it.
    void ShowCategory(CSkinCategoryType category) { StartShowingCategory(category, {}); }
    void ShowSkin(const std::string& skinKey);

    void SelectFocusedSkin();
    /// Does not equip the skin.
    void BuyFocusedSkin();

    void OnEnable() override;
    void OnDisable() override;

protected:
    bool IsCatalogueLoaded() const override;
    // The page opens on the Color category.
    void Fill() override { ShowCategory(CSkinCategoryType::Color); }

private:
    using Button = engine::Ref<CharacterSkinButton>;

    void StartShowingCategory(CSkinCategoryType category, const std::string& skin);
    // The key is taken by value on purpose: the coroutine may resume after the caller's string is
    // gone, and a reference would then dangle.
    engine::Task<> ShowCategoryAndSkin(CSkinCategoryType category, std::string skin, engine::CancellationToken token);
    engine::Task<> CreateCategoryButtons(CSkinCategoryType category, engine::CancellationToken token);
    Button ButtonOf(const std::string& skinKey) const;
    void FocusOrFirst(const std::string& skinKey);
    void SetFocusedButton(const Button& button);
    void SetSelectedButton(const Button& button);
    void UpdateMeedle();
    MeedleType FillMeedle();
    void UpdateButtonsLock();

    std::vector<Button> _buttons;
    Button _skinFocusedButton;
    Button _skinSelectedButton;  ///< of the skin that is worn
    // Requests can overlap, because filling a category takes time. The token passed to the
    // coroutines lets an outdated one be abandoned.
    engine::CancellationSource _ctsCategory;
    engine::Subscription _ownedChanged, _balanceChanged;
};

}  // namespace Shop
