// The bow and the slingshot: a quick shot on the attack button, and on the other one a draw that raises damage and
// speed the longer it is held.
#pragma once

#include "game/character/DisplayCooldown.h"
#include "game/weapons/kinds/guns/Gun.h"

namespace WeaponSpace {

class DrawnGun : public Gun, public IHaveDisplayCooldown {
public:
    enum class AttackMode { Normal = 0, Alt = 1 };

    /// 0 to 1.
    float PullProgress() const { return _timerAltAttack.Progress; }
    ::DisplayCooldown* DisplayCooldown() override { return &_displayCooldown; }

    void Hide() override;
    void OnDestroy() override { _timerAltAttack.Dispose(); }

protected:
    struct Pull {
        float time;
        float damageMultiplier;  ///< at full draw
        float powerMultiplier;
    };

    void InitDrawn(GunData& data, Pull pull);
    void PlayShot(AttackMode mode);
    /// When the shot or the draw has begun.
    virtual void OnBegin(AttackMode) {}
    /// From the start of the draw to the moment at which the projectile leaves.
    virtual engine::Task<> Draw(engine::CancellationToken token) = 0;
    /// Until the player lets go or presses attack.
    engine::Task<> Hold(engine::CancellationToken token);
    void OnCreateBullet(Bullet& bullet) override;

    AttackMode _currentAttackMode = AttackMode::Normal;

private:
    void Shoot();
    engine::Task<> AttackProcess(engine::CancellationToken token);
    engine::Task<> AttackAltProcess(engine::CancellationToken token);
    void Loose(float pull);
    void OnEndDraw();
    void OnEndAttack();

    Pull _pull{};
    float _bulletSpeedMultiplier = 1;
    TimerOld _timerAltAttack;
    ::DisplayCooldown _displayCooldown{_timerAltAttack, {}};
};

class Bow : public DrawnGun {
public:
    /// A draw is not cut short: the automatic attack waits until it is full.
    bool CanAutoAttack() const override;
    void OnUpdate() override;

    engine::Event<> OnFPSAttackEvent;         ///< a quick shot begins
    engine::Event<> OnFPSPrapareAttackEvent;  ///< a draw begins

private:
    void Init(GunData& data) override;
    void OnBegin(AttackMode mode) override;
    engine::Task<> Draw(engine::CancellationToken token) override;
};

/// Its stones bounce.
class Slingshot : public DrawnGun {
public:
    void OnUpdate() override;

private:
    void Init(GunData& data) override;
    engine::Task<> Draw(engine::CancellationToken token) override;
    void OnCreateBullet(Bullet& bullet) override;
};

}  // namespace WeaponSpace
