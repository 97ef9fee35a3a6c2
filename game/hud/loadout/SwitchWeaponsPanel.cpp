/*
 * Keeps one cell for each carried weapon and the index of the selected one. Clicks, the wheel and
 * the number keys pass through ChangeWeapon, which drops invalid or repeated slots; Select then
 * marks the cell, points the bars and the info panel at its weapon and raises OnSwitchWeapon for
 * others to follow.
 */
#include "game/hud/loadout/SwitchWeaponsPanel.h"

#include "game/base/inhouse/InstanceSlot.h"
#include "game/hud/loadout/WeaponInfoPanel.h"
#include "game/hud/loadout/WeaponsPanelCell.h"
#include "game/hud/vitals/CooldownBar.h"

using namespace engine;

static constexpr auto& Newest = InstanceSlot<SwitchWeaponsPanel>;

Ref<SwitchWeaponsPanel> SwitchWeaponsPanel::Instance() { return Newest(); }

Event<int>& SwitchWeaponsPanel::OnSwitchWeapon() {
    // Allocated once and not freed, so it can be subscribed to before a panel exists and stays
    // valid after one is gone.
    static auto& event = *new Event<int>;
    return event;
}

void SwitchWeaponsPanel::OnCreate() {
    Newest() = this;
    SetWeaponInfo(nullptr);
}

void SwitchWeaponsPanel::SetNewWeapons(const std::vector<WeaponsController::WeaponContainer>& weapons) {
    for (const auto& cell : std::exchange(_cells, {})) {
        cell->Object().SetActive(false);
        cell->Object().Destroy();
    }
    Show();
    for (int index = 0; const auto& weapon : weapons) {
        SceneObject& object = _cellTemplate->Instantiate(_cellContainer.Get());
        object.name = fmt::format("Weapon {}", index + 1);
        const auto cell = _cells.emplace_back(object.Get<WeaponsPanelCell>());
        cell->Init(index++, weapon);
        cell->OnClickEvent.Subscribe(*this, [this](int clicked) { ChangeWeapon(clicked); });
    }
    // Not through ChangeWeapon, which would ignore slot 0 if that was the last index. With no
    // weapons this still raises 0 and passes null to the bars and the info panel.
    Select(0);
}

void SwitchWeaponsPanel::ChangeWeapon(int newIndex) {
    if (newIndex < 0 || newIndex >= std::ssize(_cells) || newIndex == _index) return;
    _cells[size_t(_index)]->Unselect();
    Select(newIndex);
}

void SwitchWeaponsPanel::Select(int index) {
    _index = index;
    const Ref<WeaponsPanelCell> cell = _cells.empty() ? nullptr : _cells[size_t(index)];
    if (cell) cell->Select();
    SetWeaponInfo(cell ? cell->Item().weapon : nullptr);
    OnSwitchWeapon().Raise(index);
}

void SwitchWeaponsPanel::UpdateInput(const InputWeapons& newInput) {
    const int count = int(_cells.size());
    if (count == 0) return;
    // With 4 slots, scrolling up from 0 gives (0 + 3) % 4 = 3, and down from 3 gives 0. With one
    // slot the result is the current one, which is ignored.
    if (newInput.scroll != 0) ChangeWeapon((_index + (newInput.scroll > 0 ? count - 1 : 1)) % count);
    if (newInput.weapon1) ChangeWeapon(0);
    if (newInput.weapon2) ChangeWeapon(1);
    if (newInput.weapon3) ChangeWeapon(2);
    if (newInput.weapon4) ChangeWeapon(3);
}

void SwitchWeaponsPanel::SetWeaponInfo(Ref<WeaponOwner> weapon) {
    // The cast of a null weapon gives null as well, so no separate check is needed.
    auto* cooling = dynamic_cast<IHaveDisplayCooldown*>(weapon.Get());
    _specialBar->SetDisplayCooldown(cooling ? cooling->DisplayCooldown() : nullptr);
    _cooldownBar->SetDisplayCooldown(WeaponsPanelCell::AbilityCooldown(weapon.Get()));
    _infoPanel->SetTargetWeapon(weapon);
}
