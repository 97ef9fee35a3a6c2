/*
 * Turns the trigger into shots for hit-scan guns. Each OnUpdate decides which kind of press counts
 * and hands the shot to PlayAction; the shot then either fires once or starts a process that fires
 * several. The reload key is read first, and a frame that it takes reads no other input.
 */
#include "game/weapons/kinds/guns/GunStandard.h"

#include "game/base/inhouse/Awaiters.h"
#include "game/weapons/core/modules/AttackRayModules.h"

using namespace engine;

namespace WeaponSpace {

void GunStandard::Init(GunData& data) {
    InitGun<AttackHitScanModule>(data);
    SwitchProfileWithAiming();
}

// The caller decides what pulling means: GunStandard passes the held button, M16 only the fresh
// press. Shoot is virtual, so the same body serves both.
void GunStandard::ReadInput(bool isTriggerPulled) {
    if (ReadReloadKey()) return;
    if (isTriggerPulled && IsReady()) PlayAction([this] { Shoot(); });
    SetPreparingAction(isTriggerPulled);
    ReadAimButton();
    ReadInspectKey();
}

// P226

void P226::OnUpdate() {
    if (ReadReloadKey()) return;
    if (_input.attack.pressDown && IsReadyOrPausing()) PlayAction([this] { Shoot(); });
    ReadAimButton();
    ReadInspectKey();
}

// M16

void M16::Shoot() {
    if (IsEmpty()) return RechargeIfEmpty();
    StartWeaponProcces({[this](auto token) { return ShootingProcess(token); },
                        [this] { StartWeaponProcces(AfterAttackProcessSetting(), true); }},
                       false);
}

Task<> M16::ShootingProcess(CancellationToken token) {
    const auto& rifle = DataAs<GunRifleData>();
    SetState(WeaponState::Attacking);
    // With 3 shots in the queue and 2 rounds left, the second shot empties the magazine and the
    // burst ends there, without another interval. With rounds to spare, the interval follows the
    // last shot too.
    for (int shot = 0; shot < rifle.numberOfShotsInQueue; ++shot) {
        MakeAttack();
        _ammo.RemoveMain(1);
        if (IsEmpty()) break;
        co_await Delay(rifle.intervalBetweenShotsInQueue, token);
    }
}

// Revolver

void Revolver::UpdateInput(const InputWeapons& input) {
    GunStandard::UpdateInput(input);
    // Gathered over frames, because HeavyFire looks at it only once per shot delay and would miss
    // a click in between.
    _isClicked |= input.attack.pressDown;
}

void Revolver::OnUpdate() {
    if (ReadReloadKey()) return;
    if (IsReady() && IsAiming() && _input.attack.pressDown) PlayAction([this] { Shoot(); });
    if (IsReady() && !IsAiming() && _input.attack.pressed) PlayAction([this] { ShootHeavyFire(); });
    ReadAimButton();
    ReadInspectKey();
}

void Revolver::Shoot() {
    if (ShootOnce()) OnShotStandatrt.Raise();
}

void Revolver::ShootHeavyFire() {
    if (IsEmpty()) return RechargeIfEmpty();
    StartWeaponProcces({[this](auto token) { return HeavyFire(token); }, [this] { OnEndHeavyFire(); }},
                       State() == WeaponState::AfterAttack);
}

Task<> Revolver::HeavyFire(CancellationToken token) {
    const float shotDelay = DataAs<GunRevolverData>().heavyFireShotDelay;
    // On the run the first shot comes late: by then its click may be over, and the next one before the gun is ready.
    const bool countsClicks = IsActionLate();
    SetPreparingAction(true);
    SetState(WeaponState::Attacking);
    do {
        // Cleared before the shot, so the loop condition sees only clicks made during this shot's
        // delay. The click that began the shot cannot fire a second one.
        _isClicked = false;
        MakeAttack();
        _ammo.RemoveMain(1);
        OnShotHeavyFire.Raise();
        co_await Delay(shotDelay, token);  // takes a frame even at 0, where an endless magazine would hang the game
    } while (!IsEmpty() && (_input.attack.pressed || (countsClicks && _isClicked && CanPlayerAct())) && !IsAiming());
}

void Revolver::OnEndHeavyFire() {
    SetPreparingAction(false);
    // A state set by something else in the meantime is kept. No after-attack process follows, as
    // the loop has already waited after its last shot.
    if (State() == WeaponState::Attacking) SetState(WeaponState::ReadyToAttack);
    RechargeIfEmpty();
}

}  // namespace WeaponSpace
