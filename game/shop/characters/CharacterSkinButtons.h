// The character page's tabs, one for each category of the catalogue, and the cards of its list.
#pragma once

#include "engine/scene/Template.h"
#include "game/shop/CataloguePage.h"
#include "game/skins/CharacterSkinsStorage.h"

namespace Shop {

/// A category tab. Needs a PushButton on the same object.
class ToggleCSkins : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _textName;
    engine::Ref<engine::Picture> _icon;
    engine::Ref<engine::Picture> _bg;
    engine::Color _unselectColor, _selectColor;

    void Init(CSkinCategoryType category);
    CSkinCategoryType Category() const { return _category; }
    bool IsOn() const { return _isOn; }
    void SetOn();
    void SetOnWithoutNotify(bool enabled);

    engine::Event<CSkinCategoryType> OnSwitchEvent;

    void OnCreate() override;

private:
    void UpdateColor() { _bg->color = _isOn ? _selectColor : _unselectColor; }

    CSkinCategoryType _category{};
    bool _isOn = false;
};

class ToggleGroopCSkins : public engine::Component {
public:
    // Set by the scene
    const engine::Template* _togglePrefab = nullptr;
    engine::Ref<engine::SceneObject> _toggleContainer;

    void Init();
    CSkinCategoryType CurrentCategory() const { return _currentCategory; }
    void SetCategoryWithoutNotify(CSkinCategoryType category);
    void OnSwitchCategory(CSkinCategoryType category);

    engine::Event<CSkinCategoryType> OnChangeCategoryEvent;

private:
    std::vector<engine::Ref<ToggleCSkins>> _toggles;
    CSkinCategoryType _currentCategory{};
};

class CharacterSkinButton : public CatalogueCard {
public:
    void Init(AddrUsageHandle<CharacterSkinData> skinHandle);
    const CharacterSkinData& Data() const { return *_skinHandle; }
    const std::string& Key() const { return Data().key; }
    void ButtonClick() { OnClick.Raise(Key()); }

    engine::Event<const std::string&> OnClick;

private:
    AddrUsageHandle<CharacterSkinData> _skinHandle;
};

}  // namespace Shop
