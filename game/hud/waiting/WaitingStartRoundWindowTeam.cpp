/*
 * Lets the player change weapons by button or by key, both through ChangeWeapon. The button is
 * subscribed once at creation, the key only while the window is enabled.
 */
#include "game/hud/waiting/WaitingStartRoundWindowTeam.h"

#include "game/hud/MenuKeys.h"
#include "game/weapons/core/loadout/WeaponSelector.h"

void WaitingStartRoundWindowTeam::OnCreate() {
    if (_buttonChangeWeapon) _buttonChangeWeapon->clicked.Subscribe(*this, [this] { ChangeWeapon(); });
}

void WaitingStartRoundWindowTeam::OnEnable() {
    _keys = MenuKeys::Listen([this](const InputMainControol& keys) {
        if (keys.changeWeapon) ChangeWeapon();
    });
}

void WaitingStartRoundWindowTeam::ChangeWeapon() {
    if (const auto selector = WeaponSelector::Instance()) selector->StartSelectingWeapons(true);
}
