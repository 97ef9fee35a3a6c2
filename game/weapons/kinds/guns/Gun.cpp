/*
 * Shots and reloads run as weapon processes, and a forced one may replace the one that is running.
 * TryRecharge checks the magazine and the reserve, then Recharge starts RechargeProcess, which
 * subclasses can override. A press of the reload key is kept by UpdateInput for a short time and
 * spent by ReadReloadKey once the gun is ready.
 */
#include "game/weapons/kinds/guns/Gun.h"

#include "game/base/inhouse/Awaiters.h"
#include "game/base/inhouse/FrameShare.h"
#include "game/weapons/core/modules/AttackModule.h"

using namespace engine;

namespace WeaponSpace {

void Gun::Init(WeaponKey key, std::shared_ptr<WeaponData> data) {
    WeaponOwner::Init(key, data);
    auto* gunData = dynamic_cast<GunData*>(data.get());
    // Stops before the gun's own Init, so there is no attack module and the magazine stays
    // unfilled.
    if (!gunData) return Log::Error("Initialization data does not match the expected type GunData");
    Init(*gunData);
    data->autoAttackProfile.SetActive(true);
}

void Gun::Load(Event<Bullet&>& bulletCreated) {
    bulletCreated.Subscribe(*this, [this](Bullet& bullet) { OnCreateBullet(bullet); });
    _ammo.Set(Capacity(), Setting<WSettings::Ammo>().reserve);
}

// Shooting

bool Gun::ShootOnce() {
    if (IsEmpty()) {
        TryRecharge(false);
        return false;
    }
    MakeAttack();
    _ammo.RemoveMain(1);
    StartWeaponProcces(AfterAttackProcessSetting(), true);
    return true;
}

void Gun::Fire(const Vector3& direction) {
    AttackM().Attack(direction);
    OutputStartAttak();
    OutputAttackData({AttackM().DirectionForOthers(direction)});
}

// Reloading

bool Gun::TryRecharge(bool force) {
    if (!CanInsertCartridge() || !Recharge(force)) return false;
    OnStartRechargeEvent.Raise();
    return true;
}

void Gun::RechargeIfEmpty() {
    if (IsEmpty()) TryRecharge(false);
}

bool Gun::Recharge(bool force) {
    return StartWeaponProcces({[this](auto token) { return RechargeProcess(token); }}, force);
}

Task<> Gun::RechargeProcess(CancellationToken token) {
    SetState(WeaponState::Recharge);
    // A second entry times the quicker reload with a cartridge still in the chamber.
    auto* recharge = Data().settings.GetSetting<WSettings::Recharge>();
    // With two entries and 3 rounds left, entry 1 is used; an empty gun or a single entry gives
    // entry 0.
    const auto times = RechargeTimes(recharge && recharge->times.size() > 1 && !IsEmpty() ? 1 : 0);
    co_await AsyncTimer::Wait(times.preReload, token);
    // The rounds arrive between the two waits: a reload cancelled before this point gains nothing,
    // one cancelled after it keeps the full magazine.
    _ammo.RestoreMainToMax(Capacity());
    co_await AsyncTimer::Wait(times.postReload, token);
    SetState(WeaponState::ReadyToAttack);
}

WSettings::Recharge::Duration Gun::RechargeTimes(size_t entry) {
    auto* recharge = Data().settings.GetSetting<WSettings::Recharge>();
    if (recharge && entry < recharge->times.size()) return recharge->times[entry];
    // RechargeProcess has already set the Recharge state, and the exception would otherwise leave
    // the gun stuck in it.
    SetState(WeaponState::ReadyToAttack);
    throw std::runtime_error(fmt::format("The Recharge setting of {} has no entry {}", Key(), entry));
}

Task<bool> Gun::RechargePhase(float duration, CancellationToken token) {
    for (float progress = 0; progress < 1; progress += FrameShare(duration)) {
        // An empty gun cannot fire, so the trigger does not cut its reload short.
        if (_input.attack.pressed && !IsEmpty()) co_return false;
        co_await NextFrame(token);
    }
    co_return true;
}

void Gun::InsertCartridge() {
    // Moves one round over: 3 loaded and 10 in reserve become 4 and 9. An infinite reserve is not
    // reduced.
    if (CanInsertCartridge()) _ammo.Set(_ammo.Value() + 1, _ammo.Reserve() - (_ammo.IsInfinite() ? 0 : 1));
}

// Input

void Gun::UpdateInput(const InputWeapons& input) {
    constexpr double patience = 2;  // longer than any draw or pause, but not than a minigun can fire
    // Only fresh presses count, found by comparing the new input with the stored one, so the base
    // call has to stay last. A new trigger press withdraws the request, unless the reload key went
    // down in the same frame.
    if (input.recharge && !_input.recharge) {
        _reloadKeyUntil = Time::Now() + patience;
    } else if (input.attack.pressed && !_input.attack.pressed) {
        ForgetReloadKey();
    }
    WeaponOwner::UpdateInput(input);
}

bool Gun::ReadReloadKey() {
    if (State() == WeaponState::Recharge || !CanPlayerAct()) ForgetReloadKey();
    if (!IsReady() || IsActionPending() || !IsReloadAsked()) return false;
    // Forgotten before the attempt, so a reload refused for a full magazine is not tried again
    // each frame.
    ForgetReloadKey();
    return TryRecharge(false);
}

}  // namespace WeaponSpace
