/*
 * Runs the category tabs and the weapon buttons below them. A tab click goes from ToggleShop
 * through ToggleGroupShop, which turns the other tabs off and raises the index, to
 * WeaponSelector::Show, which rebuilds the list. A weapon click highlights its button and raises
 * WeaponSelector::OnSelect for the page. The variants without notification change the looks alone,
 * which keeps these steps from triggering each other.
 */
#include "game/shop/weapons/ShopWeaponSelector.h"

#include "game/shop/Purchases.h"
#include "game/weapons/core/WeaponStorege.h"

namespace Shop {

using namespace engine;

void ToggleShop::OnCreate() {
    Object().Get<PushButton>()->clicked.Subscribe(*this, [this] { SetOn(); });
    SetOnWithoutNotify(_isOn);  // the page may have been filled while inactive
}

void ToggleShop::SetOn() {
    SetOnWithoutNotify(true);
    OnSwitchEvent.Raise(true);
}

void ToggleShop::SetOnWithoutNotify(bool isOn) {
    _isOn = isOn;
    _activeIndicator->SetActive(isOn);
    _bg->color.a = isOn ? 1 : _alphaOff;
}

void ToggleGroupShop::OnCreate() {
    for (int32_t index = 0; index < std::ssize(_toggles); ++index) {
        _toggles[index]->OnSwitchEvent.Subscribe(*this, [this, index](bool isOn) {
            if (isOn) Switch(index, false);
        });
    }
}

void ToggleGroupShop::OnStart() {
    if (_toggles.empty()) Log::Warning("No toggles found in the group. At least one toggle is required");
}

void ToggleGroupShop::Switch(int32_t index, bool isSetOnWithoutNotify) {
    // Uses the silent setter, as SetOn would raise the event that leads back here.
    for (int32_t i = 0; i < std::ssize(_toggles); ++i) _toggles[i]->SetOnWithoutNotify(i == index);
    if (!isSetOnWithoutNotify) OnSelect.Raise(index);
}

void WeaponButton::Init(const WeaponItem& item) {
    _key = item.key;
    CatalogueCard::Init(item.sprite, EnumName(_key));
    // Meant for one call per button, as each call subscribes to the click again.
    _button->clicked.Subscribe(*this, [this] { ButtonClick(); });
}

void WeaponButton::SetActive(bool selected) {
    SetFocuse(selected);
    SetSelect(selected);
}

void WeaponSelector::Init() {
    _toggleGroupShop->OnSelect.Subscribe(*this, [this](int32_t index) { Show(WeaponCategory(index), {}); });
}

void WeaponSelector::OnEnable() {
    // The subscription lasts while the component is enabled, so unlocks made in between are picked
    // up by the refresh below.
    _ownedChanged = Progress().weaponUnlockedStorage.OnUpdateData.Subscribe([this] { UpdateButtons(); });
    UpdateButtons();  // ads can unlock weapons while the shop is closed
}

void WeaponSelector::Show(WeaponCategory category, std::optional<WeaponKey> weaponKey) {
    CreateCategory(category);
    // Passing true keeps OnSelect silent; raising it would call Show again for the same category,
    // without end.
    _toggleGroupShop->Switch(int32_t(category), true);
    if (weaponKey) {
        Highlight(*weaponKey);
    } else if (!_buttons.empty()) {
        // Takes the same path as a real click, through Select, so listeners of OnSelect hear of
        // the weapon. A category without buttons selects nothing.
        _buttons.front()->ButtonClick();
    }
    // The buttons were just created and have no lock state yet.
    UpdateButtons();
    // The list has new content, so the scroll offset of the previous category no longer applies.
    _scrollRect->SetNormalizedPosition({0, 1});
}

void WeaponSelector::CreateCategory(WeaponCategory category) {
    DestroyAll(_buttons);
    const WeaponItems* items = DataBase::StaticData().weaponStorege->GetCategory(category);
    if (!items) return;
    for (const auto& item : *items) {
        // Hidden weapons get no button, so a key passed to Show for one of them highlights
        // nothing.
        if (!item->showInShop) continue;
        const Ref button = _buttonPrefab->Instantiate(_buttonContainer.Get()).Get<WeaponButton>();
        button->Init(*item);
        button->OnClick.Subscribe(*this, [this](WeaponKey key) { Select(key); });
        _buttons.push_back(button);
    }
}

void WeaponSelector::UpdateButtons() {
    for (const auto& button : _buttons) button->SetLock(!Progress().weaponUnlockedStorage.HaveWeapon(button->Key()));
}

void WeaponSelector::Highlight(WeaponKey key) {
    for (const auto& button : _buttons) button->SetActive(button->Key() == key);
}

void WeaponSelector::Select(WeaponKey key) {
    Highlight(key);
    OnSelect.Raise(key);
}

}  // namespace Shop
