/*
 * Adapts the shooter controller to what the steps ask for. InitAsync must finish first: it places
 * the player, waits, hands out the loadout and starts turning grenade attacks into GrenadeThrown.
 * Until then CurrentWeapon returns None. Slots are reached through the weapon panel instead of the
 * controller.
 */
#include "game/tutorial/level/TutorialPlayer.h"

#include "engine/ui/Rectangle.h"
#include "game/character/OwnerController.h"
#include "game/character/OwnerShooterController.h"
#include "game/hud/loadout/SwitchWeaponsPanel.h"
#include "game/hud/loadout/WeaponsPanelCell.h"
#include "game/profile/DataBase.h"

using namespace engine;

TutorialPlayer::TutorialPlayer(OwnerShooterController& owner) : _owner(owner) {}

Task<> TutorialPlayer::InitAsync(Ref<SceneObject> start, CancellationToken cancellation) {
    _owner->Init(nullptr);
    _owner->SetImmortal(true);
    _owner->ForceSetPositionFromGame(start->Position(), start->EulerAngles().y, 0);
    // The weapons controller is fetched only after this wait, when the owner reports that it is
    // initialised. Waiting for the panel as well means that SelectSlot has something to act on
    // once this task completes.
    co_await WaitUntil([this] { return _owner->IsInit() && SwitchWeaponsPanel::Instance(); }, cancellation);

    _weapons = _owner->_weaponsController;
    _owner->SetActiveInfiniteAmmo(true);
    _weapons->SetNewWeapons(BuildLoadout());
    // The handler captures this object, so the subscription is kept in _attacks for Dispose to
    // end.
    _attacks = _weapons->OnAttackEvent.Subscribe([this](WeaponKey weapon, auto&&...) {
        if (weapon == WeaponKey::Grenade) GrenadeThrown.Raise();
    });
}

std::vector<WeaponId> TutorialPlayer::BuildLoadout() {
    const auto& selected = DataBase::PlayerData().progress.weaponSelectStorage;
    std::vector<WeaponId> weapons;
    // Keeps the order of Loadout, where SCAR is at MainSlot (0) and the grenade at GrenadeSlot
    // (3). Change the order and those constants together.
    for (WeaponKey key : Loadout) weapons.push_back({key, selected.CurrentSkin(key)});
    return weapons;
}

Vector3 TutorialPlayer::Position() const { return _owner->Object().Position(); }

float TutorialPlayer::Yaw() const { return _owner->OwnerController().MotionIndicators().PositionData().yRotation; }

WeaponKey TutorialPlayer::CurrentWeapon() const {
    const auto weapon = _weapons ? _weapons->CurrentWeapon() : nullptr;
    return weapon ? weapon->Key() : WeaponKey::None;
}

void TutorialPlayer::SelectSlot(int slot) {
    if (const auto panel = SwitchWeaponsPanel::Instance()) panel->ChangeWeapon(slot);
}

Ref<Rectangle> TutorialPlayer::GetSlotRect(int slot) {
    const auto panel = SwitchWeaponsPanel::Instance();
    if (!panel) return nullptr;
    for (SceneObject* child : panel->_cellContainer->Children()) {
        const auto cell = child->Get<WeaponsPanelCell>();
        // Matched by the cell's own index, as the position among the children may differ from the
        // slot.
        if (cell && child->IsActive() && cell->Index() == slot) return child->Get<Rectangle>();
    }
    return nullptr;
}

void TutorialPlayer::Freeze() {
    if (_owner) _owner->Object().SetActive(false);
}
