/*
 * Builds weapons and their models from a list of ids, keeps one of them drawn, hands input down to
 * it and passes its events up. Drawing and putting away go through EnableWeapon and DisableWeapon,
 * which also make and drop the subscriptions to the weapon in hand. Switches come from the weapon
 * bar and end in SwitchWeaponToIndex, which may put the fists in place of the chosen slot. Hiding
 * and death are separate flags: hiding puts the weapon away, death stops it and hides crosshair
 * and bar, and ResetWeapons brings both back to a drawn, refilled weapon once the player is
 * revived.
 */
#include "game/weapons/core/WeaponsController.h"

#include "game/character/camera/PlayerCamera.h"
#include "game/character/view/WeaponSway.h"
#include "game/hud/loadout/SwitchWeaponsPanel.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/core/models/Crosshair.h"
#include "game/weapons/core/models/WeaponAudio.h"
#include "game/weapons/core/models/WeaponModelController.h"
#include "game/weapons/core/modules/AimingModule.h"
#include "game/weapons/core/modules/SpreadModule.h"
#include "game/weapons/kinds/guns/Gun.h"

using namespace engine;

namespace {

const WeaponStorege& Catalogue() { return *DataBase::StaticData().weaponStorege; }

WeaponCategory CategoryOf(const WeaponOwner& weapon) { return Catalogue().GetCategoryType(weapon.Key()); }

// A weapon without IHaveAmmo does not count as empty, and neither does one with infinite ammo.
bool IsEmpty(WeaponOwner& weapon) {
    auto* loaded = dynamic_cast<IHaveAmmo*>(&weapon);
    return loaded && !loaded->Ammo().IsInfinite() && loaded->Ammo().Value() < 1;
}

bool IsUsedUpUtility(Ref<WeaponOwner> weapon) {
    return weapon && CategoryOf(*weapon) == WeaponCategory::Utility && IsEmpty(*weapon);
}

}  // namespace

void WeaponsController::Init() {
    SwitchWeaponsPanel::OnSwitchWeapon().Subscribe(*this, [this](int slot) { SwitchWeaponToIndex(slot); });
}

Ref<WeaponOwner> WeaponsController::CurrentWeapon() const {
    // The cast turns a negative index into a huge one, so a single comparison covers both ends.
    // With an empty set, index 0 fails too and the result is null.
    return size_t(_currWeapIndex) < _weaponSet.size() ? _weaponSet[_currWeapIndex].weapon : nullptr;
}

// The loadout

void WeaponsController::SetNewWeapons(const std::vector<WeaponId>& ids) {
    // Comes before the check of the model controller, so a failed call leaves an empty set and
    // raises no event.
    ClearWeapons();
    if (!_weaponModelController) {
        return Log::Error(
            "[WeaponsController] SetNewWeapons: Weapon model controller is null. Cannot create weapon models.");
    }
    // A weapon that could not be made keeps its place with a null reference, so the indexes of the
    // set still match those of the ids.
    for (const WeaponId& id : EnsureFists(ids)) _weaponSet.push_back({id, CreateWeapon(id)});
    // Counted without the added fists. A loadout of two guns gives a set of three, a slot count of
    // 2 and a fists index of 2, which the bar cannot select.
    _weaponSlotCount = int(ids.size());
    UpdateWeaponsPanel();
    // A new loadout can arrive while the player is dead. Setting _isHiding lets the ShowWeapon
    // call in ResetWeapons draw the weapon, since it does nothing unless the flag is set.
    if (_isPlayerDead) {  // drawn at the respawn
        DisableWeapon();
        _isHiding = true;
    }
    OnChangeWeaponSetEvent.Raise(_weaponSet);
    OnChangeCurrentWeaponEvent.Raise(CurrentWeapon());
}

void WeaponsController::ClearWeapons() {
    for (size_t i = 0; i < _weaponSet.size(); ++i) {
        if (auto weapon = _weaponSet[i].weapon) {
            weapon->Hide();
            weapon->Object().Destroy();
        } else {
            Log::Error("[WeaponsController] ClearWeapons: Weapon set contains null weapon at index {} before clearing.",
                       i);
        }
    }
    if (_weaponModelController) {
        _weaponModelController->Clear();
    } else {
        Log::Error("[WeaponsController] ClearWeapons: Weapon model controller is null while clearing weapons.");
    }
    _relays.clear();
    _weaponSet.clear();
    _weaponSlotCount = _currWeapIndex = _selectedWeaponIndex = 0;
    _fistsIndex = -1;
    _utilitySwitch = UtilitySwitch::None;
}

// An empty loadout stays empty and leaves _fistsIndex at -1. When the search finds no fists, its
// result is the end position, which is just where push_back then puts them: two guns give index 2.
// Fists already at slot 1 give index 1 and nothing is added.
std::vector<WeaponId> WeaponsController::EnsureFists(std::vector<WeaponId> ids) {
    if (ids.empty()) return ids;
    _fistsIndex = int(std::ranges::find(ids, WeaponKey::Fists, &WeaponId::weaponKey) - ids.begin());
    if (size_t(_fistsIndex) == ids.size()) ids.push_back({WeaponKey::Fists, PlayerProgress::StandardSkinKey});
    return ids;
}

Ref<WeaponOwner> WeaponsController::CreateWeapon(const WeaponId& id) {
    auto item = Catalogue().GetWeaponItem(id.weaponKey);
    if (!item) {
        Log::Error("[WeaponsController] CreateWeapons: Weapon item is null for key {}.", id.weaponKey);
        return nullptr;
    }
    if (!item->weaponTemplates.owner) {
        Log::Error("[WeaponsController] CreateWeapons: Owner weapon template is null for key {}.", id.weaponKey);
        return nullptr;
    }
    Ref<WeaponOwner> weapon = item->weaponTemplates.owner->Instantiate(_weaponsContainer.Get()).Get<WeaponOwner>();
    // The model is made before the weapon's Init, so the attack point is set by then. The model's
    // own Init waits until the weapon has its key and data.
    Ref<WeaponModel> model = CreateModel(id, *weapon);
    weapon->Init(item->key, item->weaponData);
    weapon->SetWeaponAudio(_weaponAudio);
    // SwitchWeaponToIndex takes an active object at the current index for the weapon in hand. A
    // new weapon has to be inactive, or slot 0 would not be drawn after a change of loadout.
    weapon->Object().SetActive(false);
    // SetActiveInfiniteAmmo reaches the weapons that exist when it is called, so later ones take
    // the mode over here.
    if (auto loaded = weapon.As<IHaveAmmo>()) loaded->Ammo().SetActiveInfinite(_isInfiniteAmmo);
    if (model) model->Init(*weapon);

    // These subscriptions are made once per weapon and are not part of _relays, so putting the
    // weapon away does not end them.
    weapon->OnRunPermissionChanged.Subscribe(*this, [this](bool mayRun) { OnRunPermissionChanged.Raise(mayRun); });
    if (auto gun = weapon.As<WeaponSpace::Gun>()) {
        gun->OnStartRechargeEvent.Subscribe(*this, [this] { OnStartRechargeEvent.Raise(); });
    }
    weapon->Hide();
    return weapon;
}

// Needs a model controller, which both callers check. Without a model the weapon keeps the attack
// point it had.
Ref<WeaponModel> WeaponsController::CreateModel(const WeaponId& id, WeaponOwner& weapon) {
    Ref<WeaponModel> model = _weaponModelController->CreateWeapon(id);
    _weaponModelController->Init(weapon);
    if (model) weapon.SetAttackPoint(model->AttackPoint());
    return model;
}

void WeaponsController::UpdateWeaponsPanel() {
    const auto panel = SwitchWeaponsPanel::Instance();
    if (!panel) {
        return Log::Error(
            "[WeaponsController] UpdateWeaponsPanel: SwitchWeaponsPanel.Instance is null. Cannot update weapon switch "
            "UI.");
    }
    panel->SetNewWeapons({_weaponSet.begin(), _weaponSet.begin() + _weaponSlotCount});
    if (_isPlayerDead) panel->Hide();
}

void WeaponsController::SetWeaponModelController(Ref<WeaponModelController> controller) {
    // The weapon is drawn anew, since a fresh model cannot join an aim or a reload halfway.
    if (!_isHiding) DisableWeapon();
    if (_weaponModelController) _weaponModelController->Clear();
    _weaponModelController = controller;
    // The models of all weapons are replaced, not just the one in hand. Each starts switched off,
    // and EnableWeapon then shows the current weapon.
    for (auto& [id, weapon] : _weaponSet) {
        Ref<WeaponModel> model = weapon && controller ? CreateModel(id, *weapon) : nullptr;
        if (!model) continue;
        model->Init(*weapon);
        model->OnSwitchActiveHandler(false);
    }
    if (!_isHiding) EnableWeapon();
    // The new controller was not there when OnPlayerDie told the old one, so it is told now.
    if (_isPlayerDead && controller) controller->Die();
}

// Switching

void WeaponsController::SwitchWeaponToIndex(int slot) {
    if (slot < 0 || slot >= _weaponSlotCount) return;
    // Keeps the player's choice even if the fists are drawn instead. With a used-up grenade in
    // slot 3 and fists at 4, the selected index is 3 and the current one 4, and ResetWeapons uses
    // the difference to go back.
    _selectedWeaponIndex = slot;
    const int target = ResolveWeaponIndex(slot);
    // The index alone is not enough: after a new loadout it is already 0 while nothing has been
    // drawn.
    const bool isInHand = target == _currWeapIndex && CurrentWeapon() && CurrentWeapon()->Object().IsActive();
    if (!isInHand) {
        // Has to run before the index changes, since it hides whatever CurrentWeapon returns.
        DisableWeapon();
        _currWeapIndex = target;
        EnableWeapon();
    }
    // The bar is told even when nothing is switched, as when a used-up utility is chosen while the
    // fists are already out.
    if (auto panel = SwitchWeaponsPanel::Instance()) panel->SetWeaponInfo(CurrentWeapon());
    if (isInHand) return;
    OnChangeWeaponEvent.Raise(_currWeapIndex);
    OnChangeCurrentWeaponEvent.Raise(CurrentWeapon());
}

int WeaponsController::ResolveWeaponIndex(int slot) const {
    const bool hasFists = _fistsIndex >= 0 && _weaponSet[_fistsIndex].weapon;
    return hasFists && IsUsedUpUtility(_weaponSet[slot].weapon) ? _fistsIndex : slot;
}

void WeaponsController::DisableWeapon() {
    // Hidden while it is still relayed, so that a weapon put away while aiming also ends its zoom.
    if (auto weapon = CurrentWeapon()) weapon->Hide();
    _utilitySwitch = UtilitySwitch::None;
    _relays.clear();
}

// Old relays go first, so that a weapon enabled twice does not report twice. The new ones are made
// before Show, so events raised while drawing are passed on.
void WeaponsController::EnableWeapon() {
    _utilitySwitch = UtilitySwitch::None;
    _relays.clear();
    Ref<WeaponOwner> weapon = CurrentWeapon();
    if (!weapon) return;

    auto relay = [this](auto& event, auto handler) { _relays.push_back(event.Subscribe(handler)); };
    relay(weapon->OnChangeStateEvent, [this](WeaponState state) { OnWeaponStateChanged(state); });
    // A reset refills the weapon, which removes the reason for a pending switch.
    relay(weapon->OnResetEvent, [this] { _utilitySwitch = UtilitySwitch::None; });
    relay(weapon->OnChangeInfo, [this](const auto& info) { OnChangeWeaponInfoEvent.Raise(info); });
    relay(weapon->OnMakeAttackEvent,
          [this, key = weapon->Key()](const auto&... attack) { OnWeaponAttack(key, attack...); });
    if (auto* aiming = weapon->GetModule<AimingModule>()) {
        relay(aiming->OnSwitchZoomScaleEvent, [this](float scale, float time) { WeaponChangeZoom(scale, time); });
        relay(aiming->OnSwitchAiming, [this](bool isAiming) {
            if (_weaponSway) _weaponSway->SetActive(!isAiming);
        });
    }
    ShowCrosshair();
    // A grenade would be thrown by a button that was pressed for another weapon.
    if (CategoryOf(*weapon) != WeaponCategory::Utility) weapon->UpdateInput(_input);
    weapon->Show();  // after the input, since a reload button that is still held was pressed for another weapon
}

void WeaponsController::OnWeaponAttack(WeaponKey key, int attackId, uint32_t attackIndex,
                                       const std::vector<Vector3>& vectors) {
    if (Catalogue().GetCategoryType(key) == WeaponCategory::Utility) _utilitySwitch = UtilitySwitch::Attacked;
    OnAttackEvent.Raise(key, attackId, attackIndex, vectors);
}

// An attack with a utility weapon sets Attacked, and the next ReadyToAttack makes it Due. If the
// state changes again before OnLateUpdate, the weapon is busy with something new and the switch is
// dropped.
void WeaponsController::OnWeaponStateChanged(WeaponState state) {
    if (_utilitySwitch == UtilitySwitch::Due) {
        _utilitySwitch = UtilitySwitch::None;
    } else if (_utilitySwitch == UtilitySwitch::Attacked && state == WeaponState::ReadyToAttack) {
        _utilitySwitch = UtilitySwitch::Due;
    }
}

// The switch waits for this point because it clears _relays, and OnWeaponStateChanged is itself
// called from one of them. A utility weapon with ammo left stays in hand, and without a bar
// nothing is switched.
void WeaponsController::OnLateUpdate() {
    if (_utilitySwitch != UtilitySwitch::Due) return;
    _utilitySwitch = UtilitySwitch::None;
    Ref<WeaponOwner> weapon = CurrentWeapon();
    if (_isHiding || !IsUsedUpUtility(weapon) || !weapon->Object().IsActiveInHierarchy()) return;
    const int slot = FindAvailableWeaponIndex();
    if (auto panel = SwitchWeaponsPanel::Instance(); panel && slot >= 0) panel->ChangeWeapon(slot);
}

// Category comes before slot order: with a knife in slot 0, a loaded pistol in 1 and an empty
// rifle in 2, the result is 1. Close combat is accepted without a look at ammo. Added fists lie
// beyond the slot count and are not searched, so the result can be -1.
int WeaponsController::FindAvailableWeaponIndex() const {
    for (auto category : {WeaponCategory::Main, WeaponCategory::Secondary, WeaponCategory::CloseCombat}) {
        for (int slot = 0; slot < _weaponSlotCount; ++slot) {
            Ref<WeaponOwner> weapon = _weaponSet[slot].weapon;
            if (!weapon || CategoryOf(*weapon) != category) continue;
            if (category == WeaponCategory::CloseCombat || !IsEmpty(*weapon)) return slot;
        }
    }
    return -1;
}

// The view

Ref<CrosshairSwitcher> WeaponsController::Crosshairs() const {
    return _cosshairSwitcher ? _cosshairSwitcher : CrosshairSwitcher::Instance();
}

void WeaponsController::ShowCrosshair() {
    auto crosshairs = Crosshairs();
    auto weapon = CurrentWeapon();
    if (crosshairs && weapon && !_isPlayerDead) crosshairs->ChangeCrosshair(weapon->Data().crosshairType);
}

// The camera gets at least 1, while listeners get the value as it came: a scale of 0 zooms the
// camera to 1 and is reported as 0.
void WeaponsController::WeaponChangeZoom(float scale, float time) {
    if (auto camera = PlayerCamera::Instance()) camera->ViewController().ZoomIn(std::max(scale, 1.0f), time);
    OnChangeZoomEvent.Raise(scale);
}

// What the player does, and what happens to the player

void WeaponsController::UpdateInput(const InputWeapons& input) {
    // Stored before the check for hiding, so that EnableWeapon knows of buttons that changed while
    // the weapon was away.
    _input = input;
    if (_isHiding) return;
    if (auto panel = SwitchWeaponsPanel::Instance()) panel->UpdateInput(input);
    if (auto weapon = CurrentWeapon()) weapon->UpdateInput(input);
}

// The multiplier is not kept, so a weapon drawn later gets it with the next call.
void WeaponsController::SetSpreadMultiplier(float multiplier) {
    Ref<WeaponOwner> weapon = CurrentWeapon();
    if (_isHiding || !weapon) return;
    if (auto* spread = weapon->GetModule<SpreadModule>()) spread->SetSpreadMultiplierExternal(multiplier);
}

void WeaponsController::SetActiveInfiniteAmmo(bool enabled) {
    if (std::exchange(_isInfiniteAmmo, enabled) == enabled) return;
    for (auto& slot : _weaponSet) {
        if (auto loaded = slot.weapon.As<IHaveAmmo>()) loaded->Ammo().SetActiveInfinite(enabled);
    }
}

void WeaponsController::HideWeapon() {
    // The exchange sets the flag even when there is no weapon. Calls are not counted: one
    // ShowWeapon undoes several HideWeapon calls.
    if (std::exchange(_isHiding, true) || !CurrentWeapon()) return;
    if (auto panel = SwitchWeaponsPanel::Instance()) panel->Hide();
    DisableWeapon();
}

void WeaponsController::ShowWeapon() {
    if (!std::exchange(_isHiding, false) || !CurrentWeapon()) return;
    if (auto panel = SwitchWeaponsPanel::Instance()) panel->Show();
    EnableWeapon();
}

void WeaponsController::OnPlayerDie() {
    _isPlayerDead = true;
    // Buttons held at death must not act on the weapon drawn at the respawn. The current weapon
    // also gets the empty input before Die.
    _input = {};
    _utilitySwitch = UtilitySwitch::None;
    if (_weaponModelController) _weaponModelController->Die();
    if (_weaponAudio) _weaponAudio->StopHandling();
    if (auto weapon = CurrentWeapon()) {
        weapon->UpdateInput({});
        weapon->Die();
    }
    if (auto crosshairs = Crosshairs()) crosshairs->Hide();
    if (auto panel = SwitchWeaponsPanel::Instance()) panel->Hide();
}

void WeaponsController::OnPlayerRevive() {
    _isPlayerDead = false;
    if (auto panel = SwitchWeaponsPanel::Instance()) panel->Show();
    if (_weaponModelController) _weaponModelController->Revive();
    // Has to follow the change of _isPlayerDead, since ShowCrosshair does nothing for a dead
    // player.
    ShowCrosshair();
}

void WeaponsController::ResetWeapons() {
    if (_weaponAudio) _weaponAudio->StopHandling();
    ShowWeapon();  // first, since the reset makes it ready at once
    _utilitySwitch = UtilitySwitch::None;
    for (auto& slot : _weaponSet) {
        if (slot.weapon) slot.weapon->Reset();
    }
    // Comes after the refill, because ResolveWeaponIndex would otherwise still find the utility
    // used up and choose the fists again.
    if (_currWeapIndex != _selectedWeaponIndex) SwitchWeaponToIndex(_selectedWeaponIndex);
}
