/*
 * Runs a throw from the pressed button to the bullet. Utility checks the ammunition, remembers
 * which button was used and starts AttackProcess, which leaves the wind-up and launch to the
 * derived Throw. The attack module then creates the bullet, and its event lets the weapon
 * configure that bullet and takes one from the ammunition. The tripmine replaces this input and
 * wind-up with its own Place and Toss, but shares the module and ammunition.
 */
#include "game/weapons/kinds/throwables/Throwables.h"

#include "engine/Engine.h"
#include "game/base/inhouse/Awaiters.h"
#include "game/weapons/core/modules/AttackProjectileModules.h"
#include "game/weapons/kinds/bullets/BulletMolotov.h"
#include "game/weapons/kinds/bullets/BulletSubspaceTripmine.h"
#include "game/weapons/kinds/bullets/Grenades.h"
#include "game/weapons/kinds/placers/PlacerBullets.h"
#include "game/weapons/views/pools/ScenePools.h"

using namespace engine;

namespace WeaponSpace {

void Utility::Load(AttackProjectileModule& module) {
    const auto& ammo = Setting<WSettings::Ammo>();
    _ammo.Set(ammo.capacity, ammo.reserve);
    module.SetForce(DataAs<ProjectileData>().throwForce);
    module.OnCreateBulletEvent.Subscribe(*this, [this](Bullet& bullet) {
        OnCreateBulletHandler(bullet);
        // Paid when the bullet is created, so a wind-up that ends before that costs nothing.
        _ammo.RemoveMain(1);
    });
    module.OnMakeAttackEvent.Subscribe(
        *this, [this](const Vector3& position, const Vector3& velocity) { OnMakeAttackHandler(position, velocity); });
}

void Utility::OnMakeAttackHandler(const Vector3& position, const Vector3& velocity) {
    OutputAttackData({position, velocity}, MainAttackId, AttackModule::LastAttackIndex());
}

void Utility::OnUpdate() {
    // Reads the held state rather than the press, so a button kept down starts the next throw as
    // soon as the weapon is ready.
    if (IsReady() && _input.attack.pressed) {
        Attack(AttackMode::Normal);
    } else if (IsReady() && _input.altAction.pressed) {
        Attack(AttackMode::Alt);
    }
    ReadInspectKey();
}

// Looks only at the button that began the throw; the other one cannot hold it back or let it go.
bool Utility::IsHeld() const { return (IsAlt() ? _input.altAction : _input.attack).pressed; }

void Utility::Attack(AttackMode mode) {
    if (_ammo.Value() <= 0) return;
    // Must be set before the process starts, because IsAlt and IsHeld depend on it.
    _currentAttackMode = mode;
    StartWeaponProcces({[this](CancellationToken token) { return AttackProcess(token); }, [this] { OnEndAttack(); }},
                       true);
}

Task<> Utility::AttackProcess(CancellationToken token) {
    SetState(WeaponState::Attacking);
    OnChangeAltAttackEvent.Raise(IsAlt());
    OutputPrepareAttack();
    co_await Throw(token);
}

void Utility::OnEndAttack() {
    if (IsAlive()) StartWeaponProcces(AfterAttackProcessSetting(), false);
}

void ThrowableGrenade::Init(WeaponKey key, std::shared_ptr<WeaponData> data) {
    // Passes a copy of the pointer, since the cast below still needs `data`.
    Utility::Init(key, data);
    const auto* grenade = dynamic_cast<const GrenadeData*>(data.get());
    if (!grenade) return Log::Error("[Grenade] The data of {} is not that of a grenade", key);

    _module = &SetAttackModule<AttackGrenadeModule>(BulletSupply(grenade->bullets.owner, grenade->poolCapacity),
                                                    grenade->timeToExplosion);
    // Built on the module's timer, so the module has to be set first.
    _displayCooldown = std::make_unique<::DisplayCooldown>(
        _module->Timer(), ::DisplayCooldown::Options{.isInvert = true, .isHideFull = true, .isHideStop = true});
    Load(*_module);
}

Task<> ThrowableGrenade::Throw(CancellationToken token) {
    co_await AsyncTimer::Wait(DataAs<GrenadeData>().timeThrowPreparation, token);
    // From here the module is prepared, and the loop below watches for that to end. A button
    // released during the wait above skips the loop and throws straight away.
    _module->Prepare(IsAlt());
    while (IsHeld()) {
        // The fuse ran out in the hand, or the weapon was put away.
        if (!_module->IsPrepare()) co_return OnCancelPrepareEvent.Raise();
        co_await NextFrame(token);
    }
    OutputStartAttak();
    // The launch comes this long after the button is let go, or after the preparation if that ends
    // later.
    co_await AsyncTimer::Wait(Data().settings.timeAttackDelay, token);
    _module->Attack();
}

void ExplosiveGrenade::OnCreateBulletHandler(Bullet& bullet) {
    const auto& data = DataAs<GrenadeData>();
    auto& grenade = dynamic_cast<BulletExplosiveGrenade&>(bullet);
    grenade.SetExplodeRadius(data.explodeRadius);
    grenade.SetOwnerDamageMultiplier(data.ownerDamageMultiplier);
    grenade.SetDamageFalloff(data.settings.GetSetting<WSettings::DamageFalloff>());
}

void ThrowableProjectile::Init(WeaponKey key, std::shared_ptr<WeaponData> data) {
    Utility::Init(key, std::move(data));
    const auto& thrown = DataAs<ProjectileData>();
    Load(SetAttackModule<AttackProjectileModule>(BulletSupply(thrown.bullets.owner, thrown.poolCapacity)));
}

void ThrowableProjectile::StartInspect() {
    // With the last one thrown, there is nothing in the hand to inspect.
    if (Ammo().Value() > 0) Utility::StartInspect();
}

Task<> ThrowableProjectile::Throw(CancellationToken token) {
    co_await Delay(DataAs<ThrowableProjectileData>().timeThrowPreparation, token);
    // Passes at once if the button was released during the preparation. The preparation time is
    // therefore the shortest wind-up, and holding only lengthens it.
    co_await WaitUntil([this] { return !IsHeld(); }, token);
    OutputStartAttak();
    co_await Delay(Data().settings.timeAttackDelay, token);
    AttackM().Attack();
}

void FlashGrenade::OnCreateBulletHandler(Bullet& bullet) {
    const auto& data = DataAs<FlashGrenadeData>();
    dynamic_cast<BulletFlashGrenade&>(bullet).InitFlash(data.explodeTime, data.blindingIntensityCurve);
}

void SmokeGrenade::OnCreateBulletHandler(Bullet& bullet) {
    const auto& data = DataAs<SmokeGrenadeData>();
    dynamic_cast<BulletSmokeGrenade&>(bullet).SetValues(data.smokeRadius, data.smokeTime, data.smokeDensityCurve);
}

void Molotow::Init(WeaponKey key, std::shared_ptr<WeaponData> data) {
    ThrowableProjectile::Init(key, std::move(data));
    const auto& molotov = DataAs<MolotovData>();
    _flameFragmentPool = CommonPool::Instance()->GetPool<FlameFragment>(*molotov.flameFragmentOwner);
    // Reserves the flames of one molotov in the shared pool. OnDestroy gives the reservation back.
    _flameCapacity = _flameFragmentPool.Reserve(molotov.flameSettings.count);
}

void Molotow::OnCreateBulletHandler(Bullet& bullet) {
    dynamic_cast<BulletMolotov&>(bullet).Init(DataAs<MolotovData>().flameSettings, _flameFragmentPool);
}

// Besides the view, this starts the watch for a respawn, which releases the gem.
void PortalGem::OnCreateBulletHandler(Bullet& bullet) { dynamic_cast<BulletPortalGem&>(bullet).PlayFly(); }

void SubspaceTripmine::OnUpdate() {
    if (!IsReady()) return;
    // Needs a new press for each mine, unlike the other throwables, which repeat while the button
    // is held.
    if (_input.attack.pressDown) Place();
    ReadInspectKey();
}

void SubspaceTripmine::Place() {
    if (Ammo().Value() <= 0) return;
    StartWeaponProcces({[this](CancellationToken token) { return Toss(token); }, [this] { OnEndPlace(); }}, false);
}

Task<> SubspaceTripmine::Toss(CancellationToken token) {
    SetState(WeaponState::Attacking);
    // OnEndPlace removes this blocker by the same name, so the two must be changed together.
    AddRunBlocker("Placing");
    OutputStartAttak();
    co_await Delay(Data().settings.timeAttackDelay, token);
    AttackM().Attack();
}

void SubspaceTripmine::OnEndPlace() {
    RemoveRunBlocker("Placing");
    StartWeaponProcces(AfterAttackProcessSetting(), true);
}

void SubspaceTripmine::OnCreateBulletHandler(Bullet& bullet) {
    // The list holds the mines that are still out, so that OnDestroy can release them.
    _mines.push_back(bullet);
    bullet.OnReleaseEvent.Subscribe(*this, [this, &bullet](Component&) {
        std::erase(_mines, Ref(bullet));
        // Bullets come from a pool. Without this, a mine thrown again would carry the handler of
        // its earlier throw as well as the new one.
        bullet.OnReleaseEvent.Unsubscribe(*this);
    });

    const auto& data = DataAs<SubspaceTripmineData>();
    auto& mine = dynamic_cast<BulletSubspaceTripmine&>(bullet);
    mine.SetArmingDuration(data.armingDuration);
    mine.SetArmingSpeeds(data.armingLinearSpeed, data.armingAngularSpeed);
    mine.SetOwnerActivationDelay(data.ownerActivationDelay);
    mine.SetOwnerDamageMultiplier(data.ownerDamageMultiplier);
    mine.SetExplodeRadius(data.explodeRadius);
    mine.SetTossPower(data.tossPower);
    mine.SetDamageFalloff(data.settings.GetSetting<WSettings::DamageFalloff>());
    // The mine starts with the rotation of the attack origin, the one OnMakeAttackHandler sends as
    // angles.
    mine.Object().SetRotation(AttackOriginPoint().Rotation());
}

void SubspaceTripmine::OnMakeAttackHandler(const Vector3& position, const Vector3& velocity) {
    OutputAttackData({position, velocity, AttackOriginPoint().EulerAngles()}, MainAttackId,
                     AttackModule::LastAttackIndex());
}

void SubspaceTripmine::OnDestroy() {
    // Release raises the event whose handler erases from _mines. Moving the list out first keeps
    // that from changing the vector while it is being walked.
    for (const Ref<Bullet>& mine : std::exchange(_mines, {})) {
        if (mine) mine->Release();
    }
}

}  // namespace WeaponSpace
