/*
 * Runs the skin list of one weapon. ShowWeapon starts LoadSkins, which waits for the skins and
 * creates one button for each, and a click then moves the focus. The focused skin, which the
 * panels act on, is separate from the equipped one. Equipping and buying change and save the
 * profile, then call UpdateAllWeaponButtons, which reads the locks and the equipped mark back from
 * it. That ends in UpdateMeedle, where FillMeedle chooses the panel for the focused skin.
 */
#include "game/shop/weapons/SkinSelector.h"

#include "engine/text/Unicode.h"
#include "game/analytics/FirstTimeAnalytics.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/shop/offers/RewardSkins.h"
#include "game/weapons/core/WeaponItem.h"
#include "game/weapons/core/loadout/NewPlayerBonusManager.h"

namespace Shop {

using namespace engine;
using Project::Scripts::Analytics::Facades::FirstTimeAnalytics;

static WeaponUnlockedStorageData& Owned() { return Progress().weaponUnlockedStorage; }

void WeaponSkinButton::OnCreate() {
    Object().Get<PushButton>()->clicked.Subscribe(*this, [this] { OnClickEvent.Raise(*this); });
}

void WeaponSkinButton::Init(AddrUsageHandle<WeaponSkinData> skinHandle) {
    _skinHandle = std::move(skinHandle);
    SetIcon(Data().sprite);
    LocalizedTextBinding::SetText(_textName, Data().key);
}

void WeaponSkinButton::SetLock(bool locked) {
    _lockIcon->SetActive(locked);
    _imageIcon->material = locked ? _saturationMaterial : nullptr;
}

void WeaponSkinButton::SetActive(bool focused) {
    _bg->color = focused ? Color::White : Color{0.7f, 0.7f, 0.7f, 0.7f};
    _frame->Object().SetActive(focused);
}

void SkinSelector::OnCreate() {
    _buttonSelect->clicked.Subscribe(*this, [this] { SelectWeaponFocusedButton(); });
    _buttonBuyWeapon->clicked.Subscribe(*this, [this] { BuyFocusedSkin(); });
    _buttonRewardAd->clicked.Subscribe(*this, [this] { StartSkinReward(); });
    // Whether the buy button can be pressed is worked out in FillMeedle, so a change of resources
    // has to run it again.
    Progress().resource.OnResourcesChangedEvent.Subscribe(*this, [this] { UpdateMeedle(); });
}

void SkinSelector::OnStart() {
    Timer* refill = RewardSkins::Timer();
    if (!refill) return;
    refill->OnTimerTickEvent.Subscribe(*this, [this](Timer& timer) { _textUnlockTimer->SetText(timer.TimeString()); });
    // FillMeedle asks HasViewsLeft again here, so the ad button can return without a new click.
    refill->OnTimeoutEvent.Subscribe(*this, [this] { UpdateAllWeaponButtons(); });
}

void SkinSelector::ShowWeapon(std::shared_ptr<WeaponItem> weaponItem, const std::string& focusSkinTarget) {
    if (weaponItem == _weaponItem) {
        if (focusSkinTarget.empty()) return;
        // Without buttons the list is still loading, so the code falls through and loads again
        // with the new target.
        if (!_buttons.empty()) return MoveFocus(focusSkinTarget);
    }
    _weaponItem = std::move(weaponItem);
    DestroyAll(_buttons);
    LocalizedTextBinding::SetText(_textWeaponCurrent, EnumName(_weaponItem->key));
    // With no focus, the UpdateMeedle below hides all four panels until the new skins have loaded.
    _weaponFocusedButton = _weaponSelectedButton = nullptr;
    UpdateMeedle();
    _loadIndicator->SetActive(true);
    LoadSkins(focusSkinTarget, Restart(_ctsShowSkins, *this)).Forget();
}

void SkinSelector::MoveFocus(const std::string& skinKey) {
    const auto found = std::ranges::find(_buttons, skinKey, [](const auto& button) { return button->Data().key; });
    if (found == _buttons.end()) return Log::Error("Failed to find button with skin {} for selection", skinKey);
    FocusWeaponButton(**found);
}

// The target is taken by value because it is still needed after the wait, when the caller's string
// may be gone.
Task<> SkinSelector::LoadSkins(std::string target, CancellationToken token) {
    if (IsBlank(target)) target = Progress().weaponSelectStorage.CurrentSkin(_weaponItem->key);
    const auto skins = co_await _weaponItem->GetAllSkinsAsync();
    // A later ShowWeapon may have replaced this load during the wait; stopping here keeps its
    // buttons out of the new list.
    token.ThrowIfCancelled();
    for (const auto& skin : skins) {
        const Ref button = _skinButtonPrefab->Instantiate(_skinButtonContainer.Get()).Get<WeaponSkinButton>();
        button->OnClickEvent.Subscribe(*this, [this](WeaponSkinButton& clicked) { FocusWeaponButton(clicked); });
        button->Init(skin);
        button->SetActive(skin->key == target);
        if (skin->key == target) _weaponFocusedButton = button;
        _buttons.push_back(button);
        RewardSkins::CatchUp(*skin);
    }
    UpdateAllWeaponButtons();
    _loadIndicator->SetActive(false);
    // The loop sets the focus without FocusWeaponButton, so the event is raised here, once the
    // list is complete. If no skin matches the target, nothing is focused and no event is raised.
    if (_weaponFocusedButton) OnFocusedSkinEvent.Raise(_weaponFocusedButton->Data());
}

void SkinSelector::FocusWeaponButton(WeaponSkinButton& button) {
    // A click on the focused skin does nothing, so listeners hear of real changes of focus only.
    if (_weaponFocusedButton == &button) return;
    if (_weaponFocusedButton) _weaponFocusedButton->SetActive(false);
    _weaponFocusedButton = button;
    button.SetActive(true);
    OnFocusedSkinEvent.Raise(button.Data());
    UpdateMeedle();
}

void SkinSelector::UpdateAllWeaponButtons() {
    // The reward timer can call this before a weapon is shown; buttons exist only after
    // _weaponItem is set, so this check also protects its use below.
    if (_buttons.empty()) return;
    const std::string equipped = Progress().weaponSelectStorage.CurrentSkin(_weaponItem->key);
    _weaponSelectedButton = nullptr;
    for (const auto& button : _buttons) {
        const bool isOwned = Owned().HaveWeapon(button->Data().Id());
        // The stored skin counts as equipped only if it is owned; otherwise no button is marked
        // and _weaponSelectedButton stays null.
        if (isOwned && button->Data().key == equipped) _weaponSelectedButton = button;
        button->SetLock(!isOwned);
        button->SetSelect(button == _weaponSelectedButton);
    }
    UpdateMeedle();
}

void SkinSelector::UpdateMeedle() {
    // Resource changes can arrive before the first ShowWeapon, when there is no weapon yet.
    if (_weaponItem) {
        _buyInsctiption->SetActive(!Owned().HaveWeapon(_weaponItem->key));
        const bool isLent = NewPlayerBonusManager::IsOnlyLent(_weaponItem->key);
        _lentNote->Object().SetActive(isLent);
        if (isLent) NewPlayerBonusManager::ShowEnd(*_lentNote, "Shop.LentUntil");
    }
    // FillMeedle also writes the texts of the panel it chooses, so it runs before the panel
    // appears. None hides all four.
    const MeedleType type = FillMeedle();
    _buyPanel->SetActive(type == MeedleType::Buy);
    _adPanel->SetActive(type == MeedleType::Reward);
    _buttonSelect->Object().SetActive(type == MeedleType::Select);
    _inscription->SetActive(type == MeedleType::Locked);
}

MeedleType SkinSelector::FillMeedle() {
    if (!_weaponFocusedButton) return MeedleType::None;
    const WeaponSkinData& skin = _weaponFocusedButton->Data();
    // Ownership is tested before the unlock type, so an owned skin is never offered for sale or
    // for ads. The skin in use needs no action and gives None.
    if (Owned().HaveWeapon(skin.Id())) {
        return Progress().weaponSelectStorage.IsUsingSkin(skin.Id()) ? MeedleType::None : MeedleType::Select;
    }
    if (skin.unlockType == SkinUnlockType::Reward) {
        _textCountAd->SetText(RewardSkins::CountText(RewardSkins::GetInfo(skin.Id()).count, skin.rewardCount));
        _buttonRewardAd->Object().SetActive(RewardSkins::HasViewsLeft());
        _lockPanel->SetActive(!RewardSkins::HasViewsLeft());
        // The type is Reward even with no views left, so the count stays visible while the lock
        // panel stands in for the button.
        return MeedleType::Reward;
    }
    if (skin.unlockType == SkinUnlockType::Purchase) {
        _buttonBuyWeapon->SetInteractable(CanPressBuy(skin.price));
        _textWeaponPrice->SetText(skin.price.ToView(PriceSpriteSize));
        return MeedleType::Buy;
    }
    if (IsBlank(skin.inscription)) return MeedleType::None;
    LocalizedTextBinding::SetText(_textInscription, skin.inscription);
    return MeedleType::Locked;
}

void SkinSelector::SelectWeaponFocusedButton() {
    // Ownership is not tested here: FillMeedle offers the select button only for owned skins, and
    // other callers must keep to that.
    if (!_weaponFocusedButton || _weaponFocusedButton == _weaponSelectedButton) return;
    Progress().weaponSelectStorage.SetSelectSkin(_weaponFocusedButton->Data().Id());
    Progress().Save();
    UpdateAllWeaponButtons();
}

void SkinSelector::BuyFocusedSkin() {
    if (!_weaponFocusedButton) return Log::Error(NoFocusError);
    const WeaponSkinData& skin = _weaponFocusedButton->Data();
    const WeaponId id = skin.Id();
    // This comes before the payment, so that a skin already owned is not paid for again.
    if (Owned().HaveWeapon(id)) {
        return Log::Error("Attempted to purchase weapon '{0}', but it has already been acquired", id.ToString());
    }
    if (!PayOrShowExchange(skin.price)) return;
    GiveSkin(id);
    // Saving has to follow GiveSkin, or the new skin would not be part of the saved profile.
    Progress().Save();
    UpdateAllWeaponButtons();
    _confetti->Play();
    ReportPurchase(skin.price, ProductId(id), id.skinKey);
    ReportFirst("PURCHASE_WEAPON", FirstTimeAnalytics::PurchaseCompleted);
}

void SkinSelector::StartSkinReward() {
    if (!_weaponFocusedButton) return;
    // The callback may run after the selector is gone, so it holds a Ref and tests it instead of
    // capturing this.
    RewardSkins::TryEarn(_weaponFocusedButton->Data(), [self = Ref(*this)] {
        if (self) self->UpdateAllWeaponButtons();
    });
}

}  // namespace Shop
