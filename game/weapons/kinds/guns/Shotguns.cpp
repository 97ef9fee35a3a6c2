/*
 * Turns each shot into a cone of ray attacks, and gives the two shotguns their input and the pump
 * gun its reload. Init sizes _attackDirections once; MakeAttack refills it with each shot, fires
 * along the pellets and then sends the whole list out.
 */
#include "game/weapons/kinds/guns/Shotguns.h"

#include "engine/math/Random.h"
#include "game/base/inhouse/Awaiters.h"
#include "game/weapons/core/modules/AttackRayModules.h"

#include <numbers>

using namespace engine;

namespace WeaponSpace {

void GunShootInCircle::Init(GunData& data) {
    InitGun<AttackHitScanModule>(data);
    // The first slot is for the look direction, so 8 pellets need 9. A negative count gives no
    // pellets but keeps that slot, which MakeAttack relies on.
    _attackDirections.resize(1 + std::max(0, Setting<WSettings::PatternAttackCircle>().attackCount));
}

void GunShootInCircle::MakeAttack() {
    const Vector3 look = _attackDirections.front() = AttackM().LookDirection();
    const auto pellets = std::span(_attackDirections).subspan(1);
    GetRandomDirectionsInCone(look, Setting<WSettings::PatternAttackCircle>().angle, pellets);
    for (const Vector3& pellet : pellets) AttackM().Attack(pellet);
    OutputStartAttak();
    // Overwrites the directions in place, so it must come after the pellets have been fired.
    for (Vector3& direction : _attackDirections) direction = AttackM().DirectionForOthers(direction);
    OutputAttackData(_attackDirections);
}

void GunShootInCircle::GetRandomDirectionsInCone(const Vector3& target, float angle, std::span<Vector3> out) {
    const Quaternion towardsTarget = FromTo(Forward, Normalized(target));
    const float rim = std::cos(glm::radians(angle));
    for (Vector3& direction : out) {
        // Equal steps in z cover equal areas of a sphere, so a uniform z spreads the pellets
        // evenly; a uniform angle would crowd them at the centre. At 60 degrees z runs from 0.5 to
        // 1, and z = 0.5 gives a radius of about 0.87.
        const float z = Random::Shared().Range(rim, 1.0f);
        const float around = Random::Shared().Range(0.0f, 2 * std::numbers::pi_v<float>);
        const float radius = std::sqrt(1 - z * z);
        direction = towardsTarget * Vector3(std::cos(around) * radius, std::sin(around) * radius, z);
    }
}

// SawnOff

void SawnOff::OnUpdate() {
    if (ReadReloadKey()) return;
    if (_input.attack.pressDown && IsReadyOrPausing()) PlayAction([this] { ShootOnce(); });
    ReadAimButton();
    ReadInspectKey();
}

// Remington870

void Remington870::OnUpdate() {
    // The hands are at the pump. Only a finger that stays on the button gets its reload afterwards.
    if (State() == WeaponState::AfterAttack && !_input.recharge) ForgetReloadKey();
    if (ReadReloadKey()) return;
    if (_input.attack.pressed && IsReady()) PlayAction([this] { Shoot(); });
    // A held aim button would otherwise bring the aim back during the pump, right after Shoot
    // ended it.
    if (IsReady()) ReadAimButton();
    ReadInspectKey();
}

void Remington870::Shoot() {
    if (ShootOnce()) SwitchAiming(false);
}

Task<> Remington870::RechargeProcess(CancellationToken token) {
    SetState(WeaponState::Recharge);
    const auto first = RechargeTimes(0), standard = RechargeTimes(1);
    bool goesOn;
    if (IsEmpty()) {
        OnStartRechargeFirstEvent.Raise();
        // A plain delay, with no result that could stop the reload, so the first shell goes in
        // before the loop can be called off.
        co_await Delay(first.preReload, token);
        InsertCartridge();
        goesOn = co_await RechargePhase(first.postReload, token);
    } else {
        OnStartRechargeTacticalEvent.Raise();
        goesOn = co_await RechargePhase(standard.start, token);
    }
    while (goesOn && CanInsertCartridge()) {
        OnStartRechargeOneEvent.Raise();
        // Stopping here leaves the current shell out; stopping after the insertion below keeps it.
        if (!co_await RechargePhase(standard.preReload, token)) break;
        InsertCartridge();
        goesOn = co_await RechargePhase(standard.postReload, token);
    }
    OnEndRechargeEvent.Raise();
    co_await AsyncTimer::Wait(standard.end, token);
    SetState(WeaponState::ReadyToAttack);
}

}  // namespace WeaponSpace
