/*
 * Each frame looks for a reload first, then a shot, then a change of aim. A shot spends one round,
 * drops the aim and starts a pause, and halfway through that pause an empty rifle goes over to
 * reloading.
 */
#include "game/weapons/kinds/guns/AWP.h"

#include "game/base/inhouse/Awaiters.h"
#include "game/weapons/core/modules/AimingModule.h"
#include "game/weapons/core/modules/AttackRayModules.h"

using namespace engine;

namespace WeaponSpace {

void AWP::Init(GunData&) {
    InitGun<AttackHitScanPiercingModule>(DataAs<GunAWPData>());
    SwitchProfileWithAiming();
}

bool AWP::CanAutoAttack() const {
    if (!Gun::CanAutoAttack()) return false;
    const auto* aiming = GetModule<AimingModule>();
    // Without an aiming module, or with the scope neither asked for nor in use, there is nothing
    // to wait for.
    return !aiming || !(_input.altAction.pressed || aiming->IsAiming()) || aiming->AimingProgress() >= 1;
}

void AWP::OnUpdate() {
    if (ReadReloadKey()) return;
    if (_input.attack.pressed && IsReady()) PlayAction([this] { Shoot(); });
    SetPreparingAction(_input.attack.pressed);
    if (IsReady()) ReadAimButton();
    ReadInspectKey();
}

void AWP::Shoot() {
    if (IsEmpty()) return RechargeIfEmpty();
    // The aim decides the direction, so it has to be read before SwitchAiming(false) below.
    Fire(IsAiming() ? AttackM().LookDirection() : ShotDirection());
    _ammo.RemoveMain(1);
    SwitchAiming(false);
    StartWeaponProcces({[this](auto token) { return AfterAttackAwpProcess(token); }}, true);
}

Task<> AWP::AfterAttackAwpProcess(CancellationToken token) {
    const float half = PauseAfterAttack() / 2;
    SetState(WeaponState::AfterAttack);
    co_await AsyncTimer::Wait(half, token);
    // The reload is forced because this pause is itself the process still running.
    if (IsEmpty() && TryRecharge(true)) co_return;  // there is nothing to chamber, so the reload takes over
    co_await AsyncTimer::Wait(half, token);
    SetState(WeaponState::ReadyToAttack);
}

}  // namespace WeaponSpace
