// Guns whose projectile leaves after the attack delay and has travel time.
#pragma once

#include "game/weapons/kinds/guns/Gun.h"
#include "game/world/zones/PlayerSpeedChanger.h"

namespace WeaponSpace {

class GunBallistic : public Gun {
public:
    /// Enemies are seen through glass, but the projectile goes off on it. So glass may be no nearer than an enemy.
    bool CanAutoAttack() const override;
    void OnUpdate() override;

protected:
    void Init(GunData& data) override;
    void MakeAttack() override;
    void OnCreateBullet(Bullet& bullet) override;

private:
    void Shoot();
    engine::Task<> AttackProcess(engine::CancellationToken token);
    void OnEndAttack();
};

class PaintballGun : public GunBallistic {
    void OnCreateBullet(Bullet& bullet) override;
};

class FreezeRay : public GunBallistic {
    void OnCreateBullet(Bullet& bullet) override;
};

/// Slows the player who holds it.
class RPG : public GunBallistic {
public:
    void Show() override;
    void Hide() override;
    void OnDestroy() override { _speedChanger.Deactivate(); }

private:
    void Init(GunData& data) override;
    void OnCreateBullet(Bullet& bullet) override;

    PlayerSpeedChanger _speedChanger;
};

/// An empty drum is changed as a whole; any other is topped up grenade by grenade.
class GrenadeLauncher : public GunBallistic {
public:
    engine::Event<> OnStartRechargeTacticalEvent;  ///< with grenades left
    engine::Event<> OnStartRechargeFullEvent;      ///< from empty
    engine::Event<> OnStartRechargeOneEvent;       ///< a single grenade goes in
    engine::Event<> OnEndRechargeEvent;

private:
    void Init(GunData& data) override;
    void OnCreateBullet(Bullet& bullet) override;
    engine::Task<> RechargeProcess(engine::CancellationToken token) override;
};

}  // namespace WeaponSpace
