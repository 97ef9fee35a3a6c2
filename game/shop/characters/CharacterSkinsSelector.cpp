/*
 * Shows the character skins of one category, previews the focused one, and lets the player equip
 * or buy it. StartShowingCategory cancels a load in progress and starts ShowCategoryAndSkin, which
 * builds the cards, marks the equipped skin and focuses a card. Focus is the card being previewed
 * and selection is the equipped skin; the two move separately. UpdateMeedle derives the action
 * panel from both, and from ownership and balance, so it has to run after they change.
 */
#include "game/shop/characters/CharacterSkinsSelector.h"

#include "engine/text/Unicode.h"
#include "game/analytics/FirstTimeAnalytics.h"
#include "game/character/OwnerController.h"
#include "game/character/PlayerComponents.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/skins/CharacterSkinSetter.h"

namespace Shop {

using namespace engine;
using Project::Scripts::Analytics::Facades::FirstTimeAnalytics;

static CharacterSkinsStorage& Catalogue() { return *DataBase::StaticData().characterSkinsStorage; }
static CharacterSkinsData& Wardrobe() { return Progress().characterSkins; }

void CharacterSkinsSelector::Init() {
    _buttonSelect->clicked.Subscribe(*this, [this] { SelectFocusedSkin(); });
    _buttonBuyWeapon->clicked.Subscribe(*this, [this] { BuyFocusedSkin(); });
    _toggleGroup->Init();
    _toggleGroup->OnChangeCategoryEvent.Subscribe(*this, [this](CSkinCategoryType chosen) { ShowCategory(chosen); });
}

void CharacterSkinsSelector::Show() {
    // Hides the last preview while the catalogue loads; SetFocusedButton shows the model again.
    _skinModel->SetActive(false);
    CataloguePage::Show();
}

bool CharacterSkinsSelector::IsCatalogueLoaded() const { return Catalogue().IsLoaded(); }

// Ownership refreshes the locks and the balance refreshes the panel, but only while the page is
// enabled.
void CharacterSkinsSelector::OnEnable() {
    _ownedChanged = Wardrobe().OnUpdateData.Subscribe([this] { UpdateButtonsLock(); });
    _balanceChanged = Progress().resource.OnResourcesChangedEvent.Subscribe([this] { UpdateMeedle(); });
}

void CharacterSkinsSelector::OnDisable() {
    _ownedChanged.End();
    _balanceChanged.End();
    _ctsCategory.Cancel();
}

void CharacterSkinsSelector::StartShowingCategory(CSkinCategoryType category, const std::string& skin) {
    ShowCategoryAndSkin(category, skin, Restart(_ctsCategory, *this)).Forget();
}

// The skin is taken by value because the coroutine can run on after its caller has returned, when
// a reference could dangle.
Task<> CharacterSkinsSelector::ShowCategoryAndSkin(CSkinCategoryType category, std::string skin,
                                                   CancellationToken token) {
    // Set before the wait, so the tab changes at once and ShowSkin compares with the category
    // being loaded.
    _toggleGroup->SetCategoryWithoutNotify(category);
    co_await CreateCategoryButtons(category, token);
    // The button is null, which clears the mark, when the equipped skin belongs to another
    // category.
    SetSelectedButton(ButtonOf(Wardrobe().selectSkinKey));
    FocusOrFirst(IsBlank(skin) ? Wardrobe().selectSkinKey : skin);
}

Task<> CharacterSkinsSelector::CreateCategoryButtons(CSkinCategoryType category, CancellationToken token) {
    const auto skins = co_await Catalogue().GetSkinsAsync(category, token);
    // A newer request may have cancelled this one during the wait; stopping here leaves the list
    // to that request.
    token.ThrowIfCancelled();
    DestroyAll(_buttons);
    for (const auto& skin : skins) {
        const Button button = _buttonPrefab->Instantiate(_buttonContainer.Get()).Get<CharacterSkinButton>();
        button->Init(skin);
        button->OnClick.Subscribe(*this, [this](const std::string& key) { ShowSkin(key); });
        _buttons.push_back(button);
    }
    // New cards start out unlocked until this compares them with the wardrobe.
    UpdateButtonsLock();
    _buttonsScrollRect->SetNormalizedPosition({0, 1});
}

void CharacterSkinsSelector::ShowSkin(const std::string& skinKey) {
    const CSkinCategoryType category = Catalogue().GetCategoryType(skinKey);
    if (category != _toggleGroup->CurrentCategory()) return StartShowingCategory(category, skinKey);
    FocusOrFirst(skinKey);
}

CharacterSkinsSelector::Button CharacterSkinsSelector::ButtonOf(const std::string& skinKey) const {
    const auto found = std::ranges::find(_buttons, skinKey, &CharacterSkinButton::Key);
    return found == _buttons.end() ? nullptr : *found;
}

// A key without a card falls back to the first card. An empty list gives no focus, which hides the
// model and the panels.
void CharacterSkinsSelector::FocusOrFirst(const std::string& skinKey) {
    const Button button = ButtonOf(skinKey);
    SetFocusedButton(button || _buttons.empty() ? button : _buttons.front());
    UpdateMeedle();
}

void CharacterSkinsSelector::SetFocusedButton(const Button& button) {
    // Off before on, so that focusing the same card again leaves it highlighted.
    if (_skinFocusedButton) _skinFocusedButton->SetFocuse(false);
    _skinFocusedButton = button;
    _skinModel->SetActive(bool(button));
    if (!button) return;
    button->SetFocuse(true);
    _skinSetter->SetSkin(button->Key());
    LocalizedTextBinding::SetText(_textSkinNmae, button->Key());
}

void CharacterSkinsSelector::SetSelectedButton(const Button& button) {
    if (_skinSelectedButton) _skinSelectedButton->SetSelect(false);
    _skinSelectedButton = button;
    if (button) button->SetSelect(true);
}

void CharacterSkinsSelector::UpdateMeedle() {
    // Comes before the panels are switched because it also fills in their texts and the state of
    // the buy button.
    const MeedleType type = FillMeedle();
    _buyPanel->SetActive(type == MeedleType::Buy);
    _buttonSelect->Object().SetActive(type == MeedleType::Select);
    _inscription->SetActive(type == MeedleType::Locked);
}

// The first match wins: None for no focus or the equipped skin, Select for an owned one, Buy for
// one on sale, Locked for one with an inscription, and None for the rest.
MeedleType CharacterSkinsSelector::FillMeedle() {
    if (!_skinFocusedButton || _skinFocusedButton == _skinSelectedButton) return MeedleType::None;
    const CharacterSkinData& skin = _skinFocusedButton->Data();
    if (Wardrobe().HaveSkin(skin.key)) return MeedleType::Select;
    if (skin.unlockType == SkinUnlockType::Purchase) {
        _buttonBuyWeapon->SetInteractable(CanPressBuy(skin.price));
        _textWeaponPrice->SetText(skin.price.ToView(PriceSpriteSize));
        return MeedleType::Buy;
    }
    if (IsBlank(skin.inscription)) return MeedleType::None;
    _textInscription->SetText(skin.inscription);
    return MeedleType::Locked;
}

void CharacterSkinsSelector::UpdateButtonsLock() {
    for (const Button& button : _buttons) button->SetLock(!Wardrobe().HaveSkin(button->Key()));
}

void CharacterSkinsSelector::SelectFocusedSkin() {
    if (!_skinFocusedButton || !Wardrobe().HaveSkin(_skinFocusedButton->Key())) return;
    Wardrobe().selectSkinKey = _skinFocusedButton->Key();
    Progress().Save();
    // Without a player the choice is only stored.
    if (const auto player = PlayerComponents::Instance()) player->_ownerController->SetSkin(Wardrobe().selectSkinKey);
    SetSelectedButton(_skinFocusedButton);
    UpdateMeedle();
}

void CharacterSkinsSelector::BuyFocusedSkin() {
    if (!_skinFocusedButton) return Log::Error(NoFocusError);
    const CharacterSkinData& skin = _skinFocusedButton->Data();
    // Checked before payment, so that an owned skin is not paid for twice.
    if (Wardrobe().HaveSkin(skin.key)) {
        return Log::Error("Attempted to purchase character skin '{}', but it has already been acquired", skin.key);
    }
    // On false the currency page has been opened instead and nothing is unlocked.
    if (!PayOrShowExchange(skin.price)) return;
    Wardrobe().AddSkin(skin.key);
    Progress().Save();
    UpdateButtonsLock();
    // The skin is now owned but not equipped, so the panel changes from Buy to Select.
    UpdateMeedle();
    _confetti->Play();
    Announce("Shop.NewSkin", {skin.key});
    ReportPurchase(skin.price, skin.key, skin.key);
    ReportFirst("PURCHASE_CHARACTER_SKIN", FirstTimeAnalytics::PurchaseCompleted);
}

}  // namespace Shop
