// Attack modules that launch projectiles. Each projectile is tracked on the network under its attack index.
#pragma once

#include "game/base/inhouse/TimerOld.h"
#include "game/weapons/core/modules/AttackModule.h"

namespace WeaponSpace {
class BulletProjectile;
}

/// Launches from the muzzle, or from the eyes where the muzzle sees less, towards what is under the crosshair.
class AttackBallisticModule : public AttackModule, public IBulletSpawner {
public:
    explicit AttackBallisticModule(BulletSupply bullets) : IBulletSpawner(std::move(bullets)) {}

    using AttackModule::Attack;
    void Attack(const engine::Vector3& direction) override;
};

/// Throws from the hand towards a point straight ahead.
class AttackProjectileModule : public AttackModule, public IBulletSpawner {
public:
    explicit AttackProjectileModule(BulletSupply bullets) : IBulletSpawner(std::move(bullets)) {}

    void SetForce(float force) { _currentForce = force; }

    using AttackModule::Attack;
    void Attack(const engine::Vector3& direction) override { Throw(direction, 30); }

    /// Position and velocity, before the launch.
    engine::Event<const engine::Vector3&, const engine::Vector3&> OnMakeAttackEvent;

protected:
    void Throw(const engine::Vector3& direction, float aimDistance);
    virtual void BeforeLaunch(WeaponSpace::BulletProjectile&) {}

private:
    float _currentForce = 0;
};

struct IHaveTimer {
    virtual ~IHaveTimer() = default;
    virtual TimerOld& Timer() = 0;
};

/// A throw with a fuse that may start in the hand. When it runs out there, the grenade is thrown by itself.
class AttackGrenadeModule : public AttackProjectileModule, public IHaveTimer {
public:
    AttackGrenadeModule(BulletSupply bullets, float timeToActivate);

    bool IsPrepare() const { return _isPrepare; }
    void Prepare(bool startTimer);
    /// Also happens when the weapon is hidden, reset or destroyed.
    void CancelPrepare();
    TimerOld& Timer() override { return _timer; }

    using AttackModule::Attack;
    /// Nothing unless prepared.
    void Attack(const engine::Vector3& direction) override;

    void SetOwner(WeaponOwner& weapon) override;
    void OnWeaponHide() override { CancelPrepare(); }

private:
    void BeforeLaunch(WeaponSpace::BulletProjectile& grenade) override;

    TimerOld _timer;
    bool _isPrepare = false;
    engine::CancellationRegistration _ownerDestroyed;
};
