/*
 * A shot runs as a weapon process: PlayShot notes the mode, Shoot picks the quick or the drawn
 * process, and both end in Loose, which sends the projectile off. The pull reaches the projectile
 * through _bulletSpeedMultiplier, set in Loose and read in OnCreateBullet. The end callbacks undo
 * what the process switched on and start the pause after the attack. Bow and Slingshot differ in
 * how they read the buttons and in where the draw places its delay.
 */
#include "game/weapons/kinds/guns/DrawnGuns.h"

#include "game/base/inhouse/Awaiters.h"
#include "game/weapons/core/modules/AttackProjectileModules.h"
#include "game/weapons/kinds/bullets/FiredBullets.h"

using namespace engine;

namespace WeaponSpace {

void DrawnGun::InitDrawn(GunData& data, Pull pull) {
    _pull = pull;
    _timerAltAttack.SetDuration(pull.time);
    InitGun<AttackBallisticModule>(data);
    SwitchProfileWithAiming();
}

void DrawnGun::Hide() {
    Gun::Hide();
    _displayCooldown.Hide();
    _timerAltAttack.Stop();
}

void DrawnGun::PlayShot(AttackMode mode) {
    // Shoot takes the mode from this field, so it is set before the action is handed over.
    _currentAttackMode = mode;
    PlayAction([this] { Shoot(); });
}

void DrawnGun::Shoot() {
    if (IsEmpty()) return RechargeIfEmpty();
    if (_currentAttackMode == AttackMode::Alt) {
        StartWeaponProcces({[this](auto token) { return AttackAltProcess(token); }, [this] { OnEndDraw(); }}, false);
    } else {
        StartWeaponProcces({[this](auto token) { return AttackProcess(token); }, [this] { OnEndAttack(); }}, false);
    }
}

Task<> DrawnGun::AttackProcess(CancellationToken token) {
    SetState(WeaponState::Attacking);
    AddRunBlocker("Attacking");
    OutputStartAttak();
    OnBegin(AttackMode::Normal);
    co_await AsyncTimer::Wait(Data().settings.timeAttackDelay, token);
    Loose(0);
}

Task<> DrawnGun::AttackAltProcess(CancellationToken token) {
    SwitchAiming(true);
    SetPreparingAction(true);
    SetState(WeaponState::Attacking);
    AddRunBlocker("Attacking");
    // Starts ahead of Draw, so that PullProgress covers the whole draw. It keeps running until
    // OnEndDraw, after Loose has read it.
    _timerAltAttack.Start();
    OnBegin(AttackMode::Alt);
    co_await Draw(token);
    Loose(PullProgress());
}

// Returns without waiting a frame when the button is already up, so a short tap becomes a weak
// shot.
Task<> DrawnGun::Hold(CancellationToken token) {
    while (_input.altAction.pressed && !_input.attack.pressDown) co_await NextFrame(token);
    OutputStartAttak();
}

void DrawnGun::Loose(float pull) {
    // Both multipliers are set before Attack, because the bullet made for this shot picks them up.
    // With a powerMultiplier of 2, a pull of 0.5 gives 1.5 times the speed. A quick shot passes 0
    // and so returns both to 1 after an earlier draw.
    _bulletSpeedMultiplier = Lerp(1.0f, _pull.powerMultiplier, pull);
    const Vector3 direction = ShotDirection();
    AttackM().SetDmgMultiplier(Lerp(1.0f, _pull.damageMultiplier, pull));
    AttackM().Attack(direction);
    _ammo.RemoveMain(1);
    // The same product of speed and multiplier as in OnCreateBullet. Change both together, or the
    // flight reported to others will differ from the real one.
    const Vector3 velocity = direction * Setting<WSettings::Ballistic>().speed * _bulletSpeedMultiplier;
    OutputAttackData({AttackOriginPoint().Position(), velocity}, MainAttackId, AttackModule::LastAttackIndex());
}

void DrawnGun::OnCreateBullet(Bullet& bullet) {
    Gun::OnCreateBullet(bullet);
    // A copy, so the raised speed stays with this bullet and does not build up in the gun's
    // settings.
    WSettings::Ballistic flight = Setting<WSettings::Ballistic>();
    flight.speed *= _bulletSpeedMultiplier;
    dynamic_cast<BulletBallistic&>(bullet).SetBallisticSettings(flight);
}

void DrawnGun::OnEndDraw() {
    _displayCooldown.Hide();
    _timerAltAttack.Stop();
    SwitchAiming(false);
    SetPreparingAction(false);
    OnEndAttack();
}

void DrawnGun::OnEndAttack() {
    RemoveRunBlocker("Attacking");
    StartWeaponProcces(AfterAttackProcessSetting(), true);
}

// Bow

void Bow::Init(GunData& data) {
    const auto& bow = DataAs<GunBowData>();
    InitDrawn(data, {bow.pullTime, bow.pullDamageMultiplier, bow.pullPowerMultiplier});
}

void Bow::OnUpdate() {
    // With both buttons down the bow draws, whereas the slingshot takes the quick shot. An empty
    // bow starts nothing here.
    if (IsReady() && !IsEmpty() && (_input.altAction.pressed || _input.attack.pressed)) {
        PlayShot(_input.altAction.pressed ? AttackMode::Alt : AttackMode::Normal);
    }
    ReadInspectKey();
}

bool Bow::CanAutoAttack() const {
    // The quick shot also uses the Attacking state, so the mode must be checked too. This keeps
    // the wait going after the button is let go, until the arrow leaves.
    const bool isDrawing = _currentAttackMode == AttackMode::Alt && State() == WeaponState::Attacking;
    return !(_input.altAction.pressed || isDrawing) || PullProgress() >= 1;
}

void Bow::OnBegin(AttackMode mode) { (mode == AttackMode::Alt ? OnFPSPrapareAttackEvent : OnFPSAttackEvent).Raise(); }

Task<> Bow::Draw(CancellationToken token) {
    // The delay comes first, so even a tap draws for at least that long.
    co_await Delay(Data().settings.timeAttackDelay, token);
    co_await Hold(token);
}

// Slingshot

void Slingshot::Init(GunData& data) {
    const auto& slingshot = DataAs<GunSlingshotData>();
    InitDrawn(data, {slingshot.pullTime, slingshot.pullDamageMultiplier, slingshot.pullPowerMultiplier});
}

void Slingshot::OnUpdate() {
    if (ReadReloadKey()) return;
    if (IsReady() && (_input.attack.pressed || _input.altAction.pressed)) {
        PlayShot(_input.attack.pressed ? AttackMode::Normal : AttackMode::Alt);
    }
    ReadInspectKey();
}

Task<> Slingshot::Draw(CancellationToken token) {
    // Here the delay follows the hold, and the pull still grows during it: 0.3 seconds held plus a
    // delay of 0.2 count as 0.5 seconds of pull.
    co_await Hold(token);
    co_await AsyncTimer::Wait(Data().settings.timeAttackDelay, token);
}

void Slingshot::OnCreateBullet(Bullet& bullet) {
    DrawnGun::OnCreateBullet(bullet);
    const auto& data = DataAs<GunSlingshotData>();
    auto& stone = dynamic_cast<BulletSlingshot&>(bullet);
    stone.SetBounceDamageMultiplier(data.bounceDamageMultiplier);
    stone.SetBouncesNumber(data.bouncesNumber);
    stone.SetBounciness(data.bounciness);
}

}  // namespace WeaponSpace
