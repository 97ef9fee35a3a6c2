/*
 * Follows one weapon's ammunition and shows it as a loaded count and a reserve.
 */
#include "game/hud/loadout/WeaponInfoPanel.h"

#include "game/weapons/core/Weapon.h"
#include "game/weapons/core/WeaponTraits.h"

using namespace engine;

static void ShowCount(Label& label, int count, bool isEndless) {
    label.SetText(isEndless ? "<sprite name=Infinity>" : std::to_string(count));
    label.color = count > 0 ? Color::White : Color{1, 0, 0, 1};
}

void WeaponInfoPanel::SetTargetWeapon(Ref<Weapon> weapon) {
    // Ended first, so that the previous weapon can no longer write to the labels, even if the new
    // one has no ammunition.
    _ammoChanged.End();
    auto* loaded = dynamic_cast<IHaveAmmo*>(weapon.Get());
    SetActive(loaded);
    if (!loaded) return SetActiveReserve(false);

    const auto* settings = weapon->Data().settings.GetSetting<WSettings::Ammo>();
    SetActiveReserve(settings && settings->reserve > 0);
    _ammoChanged = loaded->Ammo().OnUpdate.Subscribe([this](const Ammo& ammo) { UpdateWarheads(ammo); });
    UpdateWarheads(loaded->Ammo());
}

void WeaponInfoPanel::UpdateWarheads(const Ammo& ammo) {
    // Infinite ammunition with 90 in reserve shows the loaded count and an endless reserve; with
    // no reserve, the loaded count itself is shown as endless.
    ShowCount(*_main, ammo.Value(), ammo.IsInfinite() && ammo.Reserve() == 0);
    ShowCount(*_reserve, ammo.Reserve(), ammo.IsInfinite());
}
