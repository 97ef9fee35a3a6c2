/*
 * Opens the weapon loadout from a click or a key, both through one function.
 */
#include "game/hud/loadout/ChangeWeaponButton.h"

#include "engine/ui/controls/PushButton.h"
#include "game/hud/MenuKeys.h"
#include "game/ui/UiController.h"
#include "game/weapons/core/loadout/WeaponSelector.h"

static void OpenLoadout() {
    const auto selector = WeaponSelector::Instance();
    // Neither a click nor the key opens it over another window, and without a selector both are
    // ignored.
    if (selector && !UiController::Instance()->HasOpenWindows()) selector->StartSelectingWeapons(true);
}

void ChangeWeaponButton::OnCreate() { Object().Get<engine::PushButton>()->clicked.Subscribe(*this, OpenLoadout); }

void ChangeWeaponButton::OnEnable() {
    _keys = MenuKeys::Listen([](const InputMainControol& keys) {
        if (keys.changeWeapon) OpenLoadout();
    });
}
