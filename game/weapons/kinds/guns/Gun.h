// What all firearms share: the magazine, the reload, and the default trigger-to-shot logic.
#pragma once

#include "game/weapons/core/BulletSupply.h"
#include "game/weapons/core/WeaponOwner.h"
#include "game/weapons/core/data/GunData.h"

namespace WeaponSpace {

class Bullet;

class Gun : public WeaponOwner, public IHaveAmmo, public IAutoAttackConditions {
public:
    void Init(WeaponKey key, std::shared_ptr<WeaponData> data) override;
    void OnEnable() override { ForgetReloadKey(); }
    void UpdateInput(const InputWeapons& input) override;
    ::Ammo& Ammo() override { return _ammo; }
    /// Not before a reload that the player has asked for.
    bool CanAutoAttack() const override { return !IsReloadAsked(); }

    /// False with a full magazine, an empty reserve, or while another process runs and `force` is not set.
    virtual bool TryRecharge(bool force);

    engine::Event<> OnStartRechargeEvent;
    engine::Event<Bullet&> OnCreateBulletEvent;  ///< before the launch

protected:
    virtual void Init(GunData& data) = 0;
    /// Installs the attack module with the gun's bullets and fills the magazine.
    template <class Module>
    void InitGun(GunData& data) {
        Load(SetAttackModule<Module>(BulletSupply(data)).OnCreateBulletEvent);
    }
    virtual void OnCreateBullet(Bullet& bullet) { OnCreateBulletEvent.Raise(bullet); }

    // Shooting
    /// Fires one round and starts the cooldown, or requests a reload. True if it fired.
    bool ShootOnce();
    /// One hit-scan shot in the shot direction, unless overridden.
    virtual void MakeAttack() { Fire(ShotDirection()); }
    void Fire(const engine::Vector3& direction);
    /// An empty magazine is reloaded at the end of the draw and of the pause.
    void OnEndPreparation() override { RechargeIfEmpty(); }
    void OnEndAfterAttack() override { RechargeIfEmpty(); }

    // Reloading
    virtual bool Recharge(bool force);
    virtual engine::Task<> RechargeProcess(engine::CancellationToken token);
    /// When the Recharge setting has no such entry, makes the gun ready again and throws.
    WSettings::Recharge::Duration RechargeTimes(size_t entry);
    /// A phase of a reload that the player can cut short by firing. False when that happened.
    engine::Task<bool> RechargePhase(float duration, engine::CancellationToken token);
    void InsertCartridge();
    bool CanInsertCartridge() const { return _ammo.Value() < Capacity() && _ammo.Reserve() >= 1; }
    void RechargeIfEmpty();
    bool IsEmpty() const { return _ammo.Value() < 1; }
    int Capacity() const { return Setting<WSettings::Ammo>().capacity; }

    // Input
    /// True when it started a reload, which ends this frame's step. A press that comes too early waits for the gun.
    bool ReadReloadKey();
    void ForgetReloadKey() { _reloadKeyUntil = 0; }

    ::Ammo _ammo;

private:
    void Load(engine::Event<Bullet&>& bulletCreated);
    bool IsReloadAsked() const { return engine::Time::Now() < _reloadKeyUntil; }

    double _reloadKeyUntil = 0;  ///< how long the last press of the reload key counts
};

}  // namespace WeaponSpace
