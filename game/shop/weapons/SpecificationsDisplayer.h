// The stat list of the displayed weapon.
#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "game/base/terms/WeaponKey.h"
#include "game/localisation/LocalizationSubscription.h"

struct SpecificationsItemData;

/// One row. It grows when its name takes several lines.
class SpecificationsItem : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _name;  ///< Set picks its font size, within its style's range
    engine::Ref<engine::Label> _value;

    void Set(const SpecificationsItemData& data);

private:
    void FitName();

    float _minimumHeight = 0;
};

class SpecificationsDisplayer : public engine::Component {
public:
    // Set by the scene
    const engine::Template* _specificationsItemPrefab = nullptr;
    engine::Ref<engine::SceneObject> _itemsContainer;

    void Display(WeaponKey key);
    void RefreshLanguage();

    void OnCreate() override;
    void OnEnable() override { RefreshLanguage(); }

private:
    std::vector<engine::Ref<SpecificationsItem>> _items;
    WeaponKey _weaponKey = WeaponKey::None;
    LocalizationSubscription _languageSubscription;
};
