// The cells of the loadout window: the four slots, and the weapons to choose from for one of them.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "game/base/terms/WeaponKey.h"
#include "game/hud/loadout/ItemCell.h"

namespace WeaponUi {

using Item = std::shared_ptr<::WeaponItem>;

/// A weapon on offer. An InteractiveCell is on its object or below.
class WeaponCell : public ItemCell {
public:
    // Set by the scene
    engine::Ref<engine::Label> _textName;
    engine::Ref<engine::SceneObject> _selectionFrame;  ///< optional
    bool _showWeaponName = false;                      ///< otherwise a skin other than the standard one is named

    void Init(Item item);
    const Item& WeaponItem() const { return _item; }
    void SetSelected(bool selected);

    engine::Event<Item> OnClickEvent;

    void OnCreate() override;

private:
    void OnSkinShown(const WeaponSkinData& skin) override;

    Item _item;
};

class WeaponCellContainer : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _container;
    const engine::Template* _weaponCellTemplate = nullptr;

    void DisplayWeapons(const std::vector<Item>* weapons);
    void SetSelected(WeaponKey key);
    void ClearContainer();

    engine::Event<Item> OnClickEvent;

private:
    std::vector<engine::Ref<WeaponCell>> _cells;
};

/// A slot of the loadout. An InteractiveCell is on its object or below.
class WeaponCellSelect : public ItemCell {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _selectionFrame;
    engine::Ref<engine::Label> _textName;
    engine::Ref<engine::Label> _categoryLabel;  ///< optional

    /// Makes it the empty slot of the category with this number.
    void Init(int index);
    void SetItem(const Item& item);
    void Select() { _selectionFrame->SetActive(true); }
    void Unselect() { _selectionFrame->SetActive(false); }

    engine::Event<int> OnClickEvent;

    void OnCreate() override;

private:
    int _index = 0;
};

class WeaponCellSelectContainer : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _container;
    const engine::Template* _weaponCellSelectTemplate = nullptr;

    void DisplayCells(int count);
    void ClearContainer();
    int CellCount() const { return int(_cells.size()); }
    /// Null, with an error logged, if there is no such cell.
    engine::Ref<WeaponCellSelect> GetCell(int index) const;

    engine::Event<int> OnClickEvent;

private:
    std::vector<engine::Ref<WeaponCellSelect>> _cells;
};

}  // namespace WeaponUi
