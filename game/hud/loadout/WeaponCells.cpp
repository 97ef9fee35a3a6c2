/*
 * Builds the loadout's cells from templates and passes their clicks upwards. A click goes from the
 * InteractiveCell to its cell, which raises its item or slot number, and then to the container,
 * which raises the same again, so those who listen to the container needn't subscribe anew when
 * the cells are rebuilt. Slot cells start empty and are filled later by SetItem.
 */
#include "game/hud/loadout/WeaponCells.h"

#include "game/localisation/LocalizedTextBinding.h"
#include "game/profile/PlayerProgress.h"
#include "game/ui/widgets/InteractiveCell.h"
#include "game/weapons/core/WeaponItem.h"

using namespace engine;

namespace WeaponUi {

template <class Cell>
static void RemoveAll(std::vector<Ref<Cell>>& cells) {
    // The list is emptied before the first cell goes, so nothing reached from this loop finds a
    // dying cell in it.
    for (const Ref<Cell>& cell : std::exchange(cells, {})) {
        cell->Object().SetActive(false);
        cell->Object().Destroy();
    }
}

void WeaponCell::OnCreate() {
    Object().GetInChildren<InteractiveCell>(true)->OnClickEvent.Subscribe(*this, [this] { OnClickEvent.Raise(_item); });
}

void WeaponCell::Init(Item item) {
    _item = std::move(item);
    LocalizedTextBinding::SetText(_textName, EnumName(_item->key));
    ShowPicture(_item);
}

void WeaponCell::OnSkinShown(const WeaponSkinData& skin) {
    // Runs once the skin has loaded; until then, and for the standard skin, the weapon's own name
    // from Init stays.
    if (!_showWeaponName && skin.key != PlayerProgress::StandardSkinKey) {
        LocalizedTextBinding::SetText(_textName, skin.key);
    }
}

void WeaponCell::SetSelected(bool selected) {
    if (_selectionFrame) _selectionFrame->SetActive(selected);
}

void WeaponCellContainer::DisplayWeapons(const std::vector<Item>* weapons) {
    ClearContainer();
    // An empty list is valid and just leaves no cells; null is an error.
    if (!weapons) return Log::Error("[WeaponCellContainer] DisplayWeapons: weapons is null");
    for (const Item& item : *weapons) {
        const auto cell = _cells.emplace_back(_weaponCellTemplate->Instantiate(_container.Get()).Get<WeaponCell>());
        cell->Object().name = EnumName(item->key);
        cell->Init(item);
        cell->OnClickEvent.Subscribe(*this, [this](Item clicked) { OnClickEvent.Raise(std::move(clicked)); });
    }
}

void WeaponCellContainer::SetSelected(WeaponKey key) {
    for (const auto& cell : _cells) cell->SetSelected(cell->WeaponItem()->key == key);
}

void WeaponCellContainer::ClearContainer() { RemoveAll(_cells); }

void WeaponCellSelect::OnCreate() {
    Object().GetInChildren<InteractiveCell>(true)->OnClickEvent.Subscribe(*this, [this] {
        // Marks only this cell; the listener has to unselect the previous slot.
        Select();
        OnClickEvent.Raise(_index);
    });
}

void WeaponCellSelect::Init(int index) {
    _index = index;
    LocalizedTextBinding::SetText(_categoryLabel, "Loadout_Slot_" + EnumName(WeaponCategory(index)));
    // Null also cancels a skin that is still loading from before.
    ShowPicture(nullptr);
    _textName->Object().SetActive(false);
    Unselect();
}

void WeaponCellSelect::SetItem(const Item& item) {
    ShowPicture(item);
    LocalizedTextBinding::SetText(_textName, EnumName(item->key));
    _textName->Object().SetActive(true);
}

void WeaponCellSelectContainer::DisplayCells(int count) {
    ClearContainer();
    for (int index = 0; index < count; ++index) {
        SceneObject& object = _weaponCellSelectTemplate->Instantiate(_container.Get());
        object.name = "Slot " + EnumName(WeaponCategory(index));
        // The position in this list is also the category number, which is what lets GetCell be
        // called with a category.
        const auto cell = _cells.emplace_back(object.Get<WeaponCellSelect>());
        cell->Init(index);
        cell->OnClickEvent.Subscribe(*this, [this](int clicked) { OnClickEvent.Raise(clicked); });
    }
}

void WeaponCellSelectContainer::ClearContainer() { RemoveAll(_cells); }

Ref<WeaponCellSelect> WeaponCellSelectContainer::GetCell(int index) const {
    if (index >= 0 && index < CellCount()) return _cells[size_t(index)];
    Log::Error("The index {} is beyond the range of the array", index);
    return nullptr;
}

}  // namespace WeaponUi
