/*
 * Lets the player choose one weapon for each loadout slot and hands the choice to its listeners.
 * Open rebuilds the slots from the saved loadout; clicking a slot lists the weapons offered for
 * it, and clicking a weapon fills the slot, saves it and moves on to the next. _selectedIds holds
 * the choice by slot number and decides whether the start button works. Confirming raises the
 * selection and then closes the window.
 */
#include "game/hud/loadout/WeaponSelectorWindow.h"

#include "engine/storage/Preferences.h"
#include "game/hud/MenuKeys.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/profile/DataBase.h"

using namespace engine;

/// In the skin that the player has chosen for it.
static WeaponId WithSkin(const WeaponItem& item) {
    return {item.key, DataBase::PlayerData().progress.weaponSelectStorage.CurrentSkin(item.key)};
}

namespace UI {

void WeaponSelectorWindow::OnCreate() {
    _weaponCellContainer->OnClickEvent.Subscribe(*this, [this](const WeaponUi::Item& item) { SelectItem(item); });
    _weaponCellSelectContainer->OnClickEvent.Subscribe(*this,
                                                       [this](int index) { SelectCategory(WeaponCategory(index)); });
    _startButton->clicked.Subscribe(*this, [this] { ConfirmSelection(); });
}

void WeaponSelectorWindow::OnEnable() {
    _keys = MenuKeys::Listen([this](const InputMainControol& keys) {
        // Enter, or again the key that opened it
        if (keys.chat || (keys.changeWeapon && CanClose)) ConfirmSelection();
    });
}

/// The open chat covers the window of a player who has died while typing.
bool WeaponSelectorWindow::CanCloseHotButton() const { return CanClose && !MenuKeys::IsTyping(); }

void WeaponSelectorWindow::Open() {
    Window::Open();
    if (_closeButton) _closeButton->SetActive(CanClose);
    Refresh();
}

void WeaponSelectorWindow::Close() {
    Window::Close();
    // Raised with or without a confirmed selection, so it doesn't tell that weapons were chosen.
    OnWeaponsSelectionCompleted.Raise();
}

std::shared_ptr<WeaponItem> WeaponSelectorWindow::SavedItem(WeaponCategory slot) const {
    const WeaponItems& offered = *_weaponSet.GetCategory(slot);
    const auto saved =
        std::ranges::find(offered, DataBase::PlayerData().settings.loadout.GetWeapon(slot), &WeaponItem::key);
    // The saved weapon may not be on offer in this set; the first one offered then stands in,
    // without being written to the settings.
    if (saved != offered.end()) return *saved;
    return offered.empty() ? nullptr : offered.front();
}

std::vector<WeaponId> WeaponSelectorWindow::SavedSelection() const {
    std::vector<WeaponId> ids;
    for (int index = 0; index < SlotCount; ++index) {
        // Slots with nothing on offer are skipped, so a position here need not be a slot number,
        // unlike in _selectedIds.
        if (const auto item = SavedItem(WeaponCategory(index))) ids.push_back(WithSkin(*item));
    }
    return ids;
}

void WeaponSelectorWindow::Refresh() {
    // The cells have to exist before Fill and SelectCategory look them up.
    _weaponCellSelectContainer->DisplayCells(SlotCount);
    _selectedIds.assign(SlotCount, {});
    for (int index = 0; index < SlotCount; ++index) {
        const auto slot = WeaponCategory(index);
        if (const auto item = SavedItem(slot)) Fill(slot, item);
    }
    _startButton->SetInteractable(IsSelectionComplete());
    SelectCategory(WeaponCategory::Main);
}

void WeaponSelectorWindow::Fill(WeaponCategory slot, const std::shared_ptr<WeaponItem>& item) {
    _selectedIds[size_t(slot)] = WithSkin(*item);
    _weaponCellSelectContainer->GetCell(int(slot))->SetItem(item);
}

void WeaponSelectorWindow::SelectCategory(WeaponCategory category) {
    // This comes before the Select at the end, so that a click on the current slot leaves it
    // marked.
    _weaponCellSelectContainer->GetCell(int(_currentCategory))->Unselect();
    _currentCategory = category;
    const WeaponItems* offered = _weaponSet.GetCategory(category);
    _weaponCellContainer->DisplayWeapons(offered);
    _weaponCellContainer->SetSelected(_selectedIds.at(size_t(category)).weaponKey);
    LocalizedTextBinding::SetText(_categoryTitle, "Loadout_List_" + EnumName(category));
    LocalizedTextBinding::SetText(_weaponCount, "Loadout_WeaponCount", offered ? offered->size() : 0);
    _weaponCellSelectContainer->GetCell(int(category))->Select();
}

void WeaponSelectorWindow::SelectItem(const std::shared_ptr<WeaponItem>& item) {
    try {
        Fill(_currentCategory, item);
        PlayerSettings& settings = DataBase::PlayerData().settings;
        // Saved at each pick, so the choice lasts even if the window is closed without confirming.
        settings.loadout.SetWeapon(_currentCategory, item->key);
        settings.Save();
        Preferences::Save();

        // Needed for the last slot, where no SelectCategory follows to set the mark.
        _weaponCellContainer->SetSelected(item->key);
        _startButton->SetInteractable(IsSelectionComplete());
        const int next = int(_currentCategory) + 1;
        // With 4 slots, a pick in slot 2 moves on to 3, and a pick in 3 stays there.
        if (next == SlotCount) return;
        SelectCategory(WeaponCategory(next));
    } catch (const std::exception& error) {
        Log::Error("Failed to select weapon item. Window will remain open. Exception: {}", error.what());
    }
}

bool WeaponSelectorWindow::IsSelectionComplete() const {
    return std::ranges::count(_selectedIds, WeaponKey::None, &WeaponId::weaponKey) == 0;
}

void WeaponSelectorWindow::ConfirmSelection() {
    // Checked here as well, because the keys don't depend on the start button being enabled.
    if (!IsActive() || !IsSelectionComplete()) return;
    OnWeaponsSelectedEvent.Raise(_selectedIds);
    CanClose = true;
    Close();
}

void WeaponSelectorWindow::OnLateUpdate() {
    if (!_panel || !IsActive()) return;
    constexpr float margins = 40;
    // A window of 1920 by 1080 and a panel of 1600 by 1300 give 1.175 and 0.8, so the scale is
    // 0.8. The panel isn't enlarged beyond 1, and the lower bound keeps the scale positive when
    // the window is smaller than the margins.
    const Vector2 fit = (Rectangle::Of(Object()).Size() - margins) / _panel->SizeDelta();
    const Vector3 scale(std::clamp(std::min(fit.x, fit.y), 0.01f, 1.f));
    if (!Same(scale, _panel->Object().LocalScale())) _panel->Object().SetLocalScale(scale);
}

}  // namespace UI
