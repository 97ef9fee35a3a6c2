// The weapon page's tabs, one for each category, and the list of that category's weapons.
#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/controls/ScrollView.h"
#include "game/base/terms/WeaponKey.h"
#include "game/shop/CataloguePage.h"

struct WeaponItem;

namespace Shop {

/// A category tab. Needs a PushButton on the same object.
class ToggleShop : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _bg;
    float _alphaOff = 0.15f;
    engine::Ref<engine::SceneObject> _activeIndicator;

    bool IsOn() const { return _isOn; }
    void SetOn();
    void SetOnWithoutNotify(bool isOn);

    engine::Event<bool> OnSwitchEvent;

    void OnCreate() override;

private:
    bool _isOn = false;
};

class ToggleGroupShop : public engine::Component {
public:
    // Set by the scene
    std::vector<engine::Ref<ToggleShop>> _toggles;

    void Switch(int32_t index, bool isSetOnWithoutNotify);

    engine::Event<int32_t> OnSelect;

    void OnCreate() override;
    void OnStart() override;
};

class WeaponButton : public CatalogueCard {
public:
    void Init(const WeaponItem& item);
    WeaponKey Key() const { return _key; }
    void SetActive(bool selected);
    void ButtonClick() { OnClick.Raise(_key); }

    engine::Event<WeaponKey> OnClick;

private:
    WeaponKey _key = WeaponKey::None;
};

class WeaponSelector : public engine::Component {
public:
    // Set by the scene
    engine::Ref<ToggleGroupShop> _toggleGroupShop;  ///< in the order of WeaponCategory
    const engine::Template* _buttonPrefab = nullptr;
    engine::Ref<engine::SceneObject> _buttonContainer;
    engine::Ref<engine::ScrollView> _scrollRect;

    void Init();
    /// Highlights the weapon without raising OnSelect. Without a key, selects the first weapon as if clicked.
    void Show(WeaponCategory category, std::optional<WeaponKey> weaponKey);

    engine::Event<WeaponKey> OnSelect;

    void OnEnable() override;
    void OnDisable() override { _ownedChanged.End(); }

private:
    void CreateCategory(WeaponCategory category);
    void UpdateButtons();
    void Highlight(WeaponKey key);
    void Select(WeaponKey key);

    std::vector<engine::Ref<WeaponButton>> _buttons;
    engine::Subscription _ownedChanged;
};

}  // namespace Shop
