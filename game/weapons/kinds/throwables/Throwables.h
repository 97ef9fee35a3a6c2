// The weapons that are thrown. Either button winds up, and letting go of it throws.
#pragma once

#include "game/character/DisplayCooldown.h"
#include "game/weapons/core/WeaponOwner.h"
#include "game/weapons/core/WeaponTraits.h"
#include "game/weapons/core/data/Ammo.h"
#include "game/weapons/views/pools/Pool.h"

class AttackGrenadeModule;
class AttackProjectileModule;
class FlameFragment;

namespace WeaponSpace {

class Bullet;

class Utility : public WeaponOwner, public IHaveAmmo {
public:
    enum class AttackMode { Normal = 0, Alt = 1 };

    ::Ammo& Ammo() override { return _ammo; }

    /// Nothing without ammunition.
    void Attack(AttackMode mode);
    void OutputPrepareAttack() { OnPrepareAttackEvent.Raise(); }

    engine::Event<bool> OnChangeAltAttackEvent;  ///< before the wind-up: whether it is an Alt throw
    engine::Event<> OnPrepareAttackEvent;
    engine::Event<> OnCancelPrepareEvent;

    void OnUpdate() override;

protected:
    /// Fills the ammunition, and follows the module's throws.
    void Load(AttackProjectileModule& module);
    /// From the wind-up to the launch.
    virtual engine::Task<> Throw(engine::CancellationToken token) = 0;
    /// Gives the fresh bullet what its kind needs.
    virtual void OnCreateBulletHandler(Bullet& bullet) = 0;
    virtual void OnMakeAttackHandler(const engine::Vector3& position, const engine::Vector3& velocity);
    bool IsAlt() const { return _currentAttackMode == AttackMode::Alt; }
    bool IsHeld() const;

private:
    engine::Task<> AttackProcess(engine::CancellationToken token);
    void OnEndAttack();

    ::Ammo _ammo;
    AttackMode _currentAttackMode = AttackMode::Normal;
};

/// The Alt throw lights the fuse in the hand.
class ThrowableGrenade : public Utility, public IHaveDisplayCooldown {
public:
    void Init(WeaponKey key, std::shared_ptr<WeaponData> data) override;

    ::DisplayCooldown* DisplayCooldown() override { return _displayCooldown.get(); }

private:
    engine::Task<> Throw(engine::CancellationToken token) override;

    AttackGrenadeModule* _module = nullptr;
    std::unique_ptr<::DisplayCooldown> _displayCooldown;
};

class ExplosiveGrenade : public ThrowableGrenade {
    void OnCreateBulletHandler(Bullet& bullet) override;
};

/// Both buttons throw alike.
class ThrowableProjectile : public Utility {
public:
    void Init(WeaponKey key, std::shared_ptr<WeaponData> data) override;
    void StartInspect() override;

private:
    engine::Task<> Throw(engine::CancellationToken token) override;
};

class FlashGrenade : public ThrowableProjectile {
    void OnCreateBulletHandler(Bullet& bullet) override;
};

class SmokeGrenade : public ThrowableProjectile {
    void OnCreateBulletHandler(Bullet& bullet) override;
};

class Molotow : public ThrowableProjectile {
public:
    void Init(WeaponKey key, std::shared_ptr<WeaponData> data) override;

    void OnDestroy() override { _flameCapacity.Dispose(); }

private:
    void OnCreateBulletHandler(Bullet& bullet) override;

    Pool<FlameFragment> _flameFragmentPool;
    PoolReservation _flameCapacity;
};

class PortalGem : public ThrowableProjectile {
    void OnCreateBulletHandler(Bullet& bullet) override;
};

/// Tossed at the press, without a wind-up. Its mines vanish with it.
class SubspaceTripmine : public ThrowableProjectile {
public:
    void Place();

    void OnUpdate() override;
    void OnDestroy() override;

private:
    engine::Task<> Toss(engine::CancellationToken token);
    void OnEndPlace();
    void OnCreateBulletHandler(Bullet& bullet) override;
    void OnMakeAttackHandler(const engine::Vector3& position, const engine::Vector3& velocity) override;

    std::vector<engine::Ref<Bullet>> _mines;
};

}  // namespace WeaponSpace
