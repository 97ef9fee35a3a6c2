// The window in which the player fills the four slots of the loadout. Each pick is remembered on the device at once;
// only the confirmation hands the weapons over.
#pragma once

#include "engine/ui/controls/PushButton.h"
#include "game/hud/loadout/WeaponCells.h"
#include "game/ui/ICloseButtonHandler.h"
#include "game/ui/Window.h"
#include "game/weapons/core/WeaponSet.h"

namespace UI {

class WeaponSelectorWindow : public Window, public ICloseButtonHandler {
public:
    // Set by the scene
    engine::Ref<WeaponUi::WeaponCellContainer> _weaponCellContainer;
    engine::Ref<WeaponUi::WeaponCellSelectContainer> _weaponCellSelectContainer;
    engine::Ref<engine::PushButton> _startButton;
    engine::Ref<engine::Rectangle> _panel;  ///< shrinks to fit the window
    // These three are optional
    engine::Ref<engine::Label> _categoryTitle;
    engine::Ref<engine::Label> _weaponCount;
    engine::Ref<engine::SceneObject> _closeButton;  ///< shown when the window was opened with CanClose

    /// Whether the player may leave without confirming.
    bool CanClose = false;

    void SetWeaponSet(WeaponSet set) { _weaponSet = std::move(set); }
    void SelectCategory(WeaponCategory category);
    /// Fills the current slot and moves on to the next.
    void SelectItem(const std::shared_ptr<WeaponItem>& item);
    bool IsSelectionComplete() const;
    /// What the window would begin with.
    std::vector<WeaponId> SavedSelection() const;
    void ConfirmSelection();

    engine::Event<const std::vector<WeaponId>&> OnWeaponsSelectedEvent;
    /// Whenever the window closes.
    engine::Event<> OnWeaponsSelectionCompleted;

    ControlState State() const override { return ControlState::DontRotate; }
    bool CanCloseHotButton() const override;
    void Open() override;
    void Close() override;
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { _keys.End(); }
    void OnLateUpdate() override;

private:
    static constexpr int SlotCount = 4;

    void Refresh();
    /// The first one on offer when the saved one isn't; null without any.
    std::shared_ptr<WeaponItem> SavedItem(WeaponCategory slot) const;
    void Fill(WeaponCategory slot, const std::shared_ptr<WeaponItem>& item);

    std::vector<WeaponId> _selectedIds = std::vector<WeaponId>(SlotCount);  ///< by category
    WeaponCategory _currentCategory = WeaponCategory::Main;
    WeaponSet _weaponSet;
    engine::Subscription _keys;
};

}  // namespace UI
