/*
 * Handles guns whose shot takes time: the trigger starts a process, a delay passes, and only then
 * does the projectile leave and a round come off the magazine. GunBallistic holds that path, from
 * OnUpdate through Shoot and AttackProcess to OnEndAttack, which starts the after-attack process.
 * The derived guns hook into OnCreateBullet, where they cast the new bullet to their own type and
 * load it with values from their data. GrenadeLauncher also brings its own reload.
 */
#include "game/weapons/kinds/guns/GunBallistic.h"

#include "engine/math/Random.h"
#include "game/base/inhouse/Awaiters.h"
#include "game/weapons/core/modules/AttackProjectileModules.h"
#include "game/weapons/kinds/bullets/FiredBullets.h"
#include "game/weapons/kinds/hits/Expandings.h"

using namespace engine;

namespace WeaponSpace {

void GunBallistic::Init(GunData& data) { InitGun<AttackBallisticModule>(data); }

bool GunBallistic::CanAutoAttack() const {
    if (!Gun::CanAutoAttack()) return false;
    // The ray follows the camera's view, but the distance below is measured from the final ray
    // point to the glass. With a minimum of 2, glass at 1.5 forbids the attack and glass at 2
    // allows it.
    const auto glass = Physics::Raycast(AttackM().CameraRayPoint().Position(), AttackM().LookDirection(),
                                        Physics::Endless, Expandings::BulletPassThroughMask());
    return !glass || Distance(AttackM().FinalRayPont().Position(), glass->point) >=
                         Data().autoAttackProfile.CurrentSettings().distance.Min;
}

void GunBallistic::OnUpdate() {
    if (ReadReloadKey()) return;
    if (_input.attack.pressed && IsReady()) PlayAction([this] { Shoot(); });
    SetPreparingAction(_input.attack.pressed);
    ReadAimButton();
    ReadInspectKey();
}

void GunBallistic::Shoot() {
    // Checked before the process starts, so an empty magazine sets neither the Attacking state nor
    // the run blocker.
    if (IsEmpty()) return RechargeIfEmpty();
    StartWeaponProcces({[this](auto token) { return AttackProcess(token); }, [this] { OnEndAttack(); }}, false);
}

Task<> GunBallistic::AttackProcess(CancellationToken token) {
    SetState(WeaponState::Attacking);
    AddRunBlocker("Attacking");
    OutputStartAttak();
    // The round is removed only after the projectile has left, so a process that ends during this
    // wait costs no ammunition.
    co_await AsyncTimer::Wait(Data().settings.timeAttackDelay, token);
    MakeAttack();
    _ammo.RemoveMain(1);
}

void GunBallistic::OnEndAttack() {
    // Must use the same key as AddRunBlocker in AttackProcess, or the player could not run after a
    // shot.
    RemoveRunBlocker("Attacking");
    StartWeaponProcces(AfterAttackProcessSetting(), true);
}

void GunBallistic::MakeAttack() {
    AttackM().Attack(ShotDirection());
    OutputAttackData({AttackOriginPoint().Position(), AttackM().LookDirection()}, MainAttackId,
                     AttackModule::LastAttackIndex());
}

void GunBallistic::OnCreateBullet(Bullet& bullet) {
    Gun::OnCreateBullet(bullet);
    // A cast to a reference throws std::bad_cast when the bullet is of another type, so a gun set
    // up with the wrong bullet fails at its first shot.
    dynamic_cast<BulletBallistic&>(bullet).SetBallisticSettings(Setting<WSettings::Ballistic>());
}

void PaintballGun::OnCreateBullet(Bullet& bullet) {
    GunBallistic::OnCreateBullet(bullet);
    const Color paint = DataAs<GunPaintballData>().color.Evaluate(Random::Shared().Range(0.0f, 1.0f));
    dynamic_cast<BulletPaintball&>(bullet).SetColor(paint);
}

void FreezeRay::OnCreateBullet(Bullet& bullet) {
    GunBallistic::OnCreateBullet(bullet);
    dynamic_cast<BulletFreezeRay&>(bullet).SeetFreezTime(DataAs<FreezeRayData>().freezeTime);
}

// RPG

void RPG::Init(GunData& data) {
    _speedChanger.SetMultiplier(DataAs<RPGData>().speedMultiplier);
    GunBallistic::Init(data);
    SwitchProfileWithAiming();
}

void RPG::Show() {
    GunBallistic::Show();
    // Hide and OnDestroy both undo this, so a launcher destroyed while in hand leaves no slowdown
    // behind.
    _speedChanger.Activate();
}

void RPG::Hide() {
    GunBallistic::Hide();
    _speedChanger.Deactivate();
}

// The base call comes last here, so the blast is fully set up by the time it runs; PaintballGun
// and FreezeRay call it first.
void RPG::OnCreateBullet(Bullet& bullet) {
    const auto& data = DataAs<RPGData>();
    auto& rocket = dynamic_cast<BulletRPG&>(bullet);
    auto explosion = std::make_shared<Attack>(data.explosionDamage, Setting<WSettings::Damage>().dmgCritMultiplier,
                                              Key(), AttackOriginPoint().Position());
    OnCreateAttackEvent.Raise(*explosion);  // so that the blast's hits get their marker too
    // Has to follow the event, because the move leaves the local pointer empty.
    rocket.SetExplosionAttack(std::move(explosion));
    rocket.SetOwnerDamageMultiplier(data.ownerDamageMultiplier);
    rocket.SetExplosionSettings(data.explodeRadius, data.blastKnockBackPower, data.activateDistance);
    GunBallistic::OnCreateBullet(bullet);
}

// GrenadeLauncher

void GrenadeLauncher::Init(GunData& data) {
    GunBallistic::Init(data);
    SwitchProfileWithAiming();
}

void GrenadeLauncher::OnCreateBullet(Bullet& bullet) {
    const auto& data = DataAs<GrenadeLauncherData>();
    auto& shell = dynamic_cast<BulletGrenadeLauncher&>(bullet);
    shell.SetExplosionSettings(data.explodeRadius, data.blastKnockBackPower);
    shell.SetOwnerDamageMultiplier(data.ownerDamageMultiplier);
    GunBallistic::OnCreateBullet(bullet);
}

Task<> GrenadeLauncher::RechargeProcess(CancellationToken token) {
    SetState(WeaponState::Recharge);
    // Index 1 holds the times for an empty drum and index 0 those for topping up. Nothing suspends
    // before the next check of IsEmpty, so the times and the branch agree.
    const auto times = RechargeTimes(IsEmpty() ? 1 : 0);
    if (IsEmpty()) {
        OnStartRechargeFullEvent.Raise();
        co_await AsyncTimer::Wait(times.preReload, token);
        _ammo.RestoreMainToMax(Capacity());
    } else {
        OnStartRechargeTacticalEvent.Raise();
        // CanInsertCartridge is asked first, so no phase is waited out when nothing can go in.
        // When RechargePhase returns false, the top-up stops before that grenade, and those
        // already in stay.
        while (CanInsertCartridge() && co_await RechargePhase(times.preReload, token)) {
            OnStartRechargeOneEvent.Raise();
            InsertCartridge();
        }
    }
    co_await AsyncTimer::Wait(times.postReload, token);
    // Set before the event, so its handlers find the gun ready.
    SetState(WeaponState::ReadyToAttack);
    OnEndRechargeEvent.Raise();
}

}  // namespace WeaponSpace
