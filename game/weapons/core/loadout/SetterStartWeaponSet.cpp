/*
 * Opens the loadout choice when the player appears, and again after a respawn without a weapon.
 * FollowPlayer waits for the player and subscribes to respawns, then each request passes through
 * ShowWeaponSelector, which lets one through at a time. OpenWhenLoaded holds the controls, waits
 * for the catalogue and hands the offer to the WeaponSelector. Whichever way this ends,
 * OnWeaponSelectorStop frees the controls and allows the next request.
 */
#include "game/weapons/core/loadout/SetterStartWeaponSet.h"

#include "game/base/terms/GameShoteorStatus.h"
#include "game/character/OwnerShooterController.h"
#include "game/character/PlayerComponents.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/core/loadout/WeaponSelector.h"

using namespace engine;

static const WeaponStorege& Catalogue() { return *DataBase::StaticData().weaponStorege; }

Task<> SetterStartWeaponSet::FollowPlayer() {
    co_await WaitUntil([] { return bool(PlayerShooterComponents::Instance()); }, LifetimeToken());
    _ownerController = PlayerShooterComponents::Instance()->_ownerShooterController;
    _ownerController->OnRespawnEvent.Subscribe(*this, [this] {
        // The first spawn of a match comes while the first choice is still open.
        if (!_ownerController->IsHaveVeapon() && !_ifOpen) ShowWeaponSelector();
    });
    _ownerController->SetActiveInfiniteAmmo(_infiniteAmmo);
    ShowWeaponSelector();
}

void SetterStartWeaponSet::ShowWeaponSelector() {
    // Sets the flag and reads its old value in one step. It is set before the catalogue has
    // loaded, so a second request during that wait is turned away as well.
    if (std::exchange(_ifOpen, true)) {
        return Log::Warning("Weapon selector is already open. Ignoring duplicate open request.");
    }
    OpenWhenLoaded().Forget();
}

Task<> SetterStartWeaponSet::OpenWhenLoaded() {
    // Held before the first wait, so the player cannot walk off while the catalogue loads.
    _controls.Hold(ControlState::DontMoveAndRotate);
    try {
        co_await WaitUntil([] { return Catalogue().IsLoaded(); }, LifetimeToken());
        // With no window there will be no completion event, so the controls must be released here.
        if (!TryOpen()) OnWeaponSelectorStop();
    } catch (...) {
        OnWeaponSelectorStop();
        throw;
    }
}

bool SetterStartWeaponSet::TryOpen() {
    if (GameShoteorStatus::State() == ShooterModeStatus::GameFinish) return false;  // it would cover the final screen
    const auto selector = WeaponSelector::Instance();
    if (!selector) {
        Log::Error("WeaponSelector.Instance is null. Cannot open weapon selector.");
        return false;
    }
    // Must come before StartSelectingWeapons, which refuses to open when the offered set is
    // incomplete.
    WeaponSelector::SetWeaponSet(OfferedSet());
    _selectionEnded = selector->OnWeaponsSelectionCompleted.Subscribe([this] { OnWeaponSelectorStop(); });
    // False makes the choice mandatory. The result goes back to OpenWhenLoaded, which cleans up if
    // nothing opened.
    return selector->StartSelectingWeapons(false);
}

WeaponSet SetterStartWeaponSet::OfferedSet() const {
    if (_type == WeaponSetType::Save) return Catalogue().GetWeaponFromSave();
    return _type == WeaponSetType::Customizable ? _customizeSet : Catalogue().Weapons();
}

void SetterStartWeaponSet::OnWeaponSelectorStop() {
    _selectionEnded.End();
    _controls.Release();
    _ifOpen = false;
}

void SetterStartWeaponSet::OnDestroy() {
    if (_ownerController && !_ownerController->IsBeingDestroyed()) _ownerController->SetActiveInfiniteAmmo(false);
    // Also ends a choice that is still open, or controls would stay held after this object is
    // gone.
    OnWeaponSelectorStop();
}
