/*
 * Keeps one category tab on at a time and binds catalogue skins to cards. A tapped tab switches
 * itself on and raises OnSwitchEvent; the group then switches the others off and raises
 * OnChangeCategoryEvent. The methods named WithoutNotify raise nothing, which lets a tab be set
 * from code without starting that chain again.
 */
#include "game/shop/characters/CharacterSkinButtons.h"

#include "game/localisation/LocalizedTextBinding.h"
#include "game/profile/DataBase.h"

namespace Shop {

using namespace engine;

void ToggleCSkins::OnCreate() {
    Object().Get<PushButton>()->clicked.Subscribe(*this, [this] { SetOn(); });
    UpdateColor();
}

void ToggleCSkins::Init(CSkinCategoryType category) {
    _category = category;
    LocalizedTextBinding::SetText(_textName, EnumName(category));
    _icon->sprite = DataBase::StaticData().characterSkinsStorage->GetCategorySprite(category);
}

// Does not test _isOn, so a tap on the current tab raises the event again.
void ToggleCSkins::SetOn() {
    SetOnWithoutNotify(true);
    OnSwitchEvent.Raise(_category);
}

void ToggleCSkins::SetOnWithoutNotify(bool enabled) {
    _isOn = enabled;
    UpdateColor();
}

void ToggleGroopCSkins::Init() {
    for (const CSkinCategoryType category : DataBase::StaticData().characterSkinsStorage->GetAllCategories()) {
        const Ref toggle = _togglePrefab->Instantiate(_toggleContainer.Get()).Get<ToggleCSkins>();
        toggle->Init(category);
        toggle->OnSwitchEvent.Subscribe(*this, [this](CSkinCategoryType chosen) { OnSwitchCategory(chosen); });
        _toggles.push_back(toggle);
    }
    // Marks Color as current but loads no cards, since no event is raised.
    SetCategoryWithoutNotify(CSkinCategoryType::Color);
}

void ToggleGroopCSkins::SetCategoryWithoutNotify(CSkinCategoryType category) {
    _currentCategory = category;
    for (const auto& toggle : _toggles) toggle->SetOnWithoutNotify(toggle->Category() == category);
}

void ToggleGroopCSkins::OnSwitchCategory(CSkinCategoryType category) {
    SetCategoryWithoutNotify(category);
    OnChangeCategoryEvent.Raise(category);
}

void CharacterSkinButton::Init(AddrUsageHandle<CharacterSkinData> skinHandle) {
    // Stored first, because Data() and Key() read through it.
    _skinHandle = std::move(skinHandle);
    CatalogueCard::Init(Data().sprite, Key());
    _button->clicked.Subscribe(*this, [this] { ButtonClick(); });
}

}  // namespace Shop
