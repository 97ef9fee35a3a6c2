// Thrown grenades in flight: the one that explodes, the one that blinds, the one that smokes.
#pragma once

#include "game/base/inhouse/Timer.h"
#include "game/base/inhouse/TimerOld.h"
#include "game/weapons/kinds/bullets/Bullet.h"
#include "game/weapons/kinds/bullets/Explosive.h"

class BulletExplosiveGrenadeView;
class BulletFlashGrenadeView;
class BulletSmokeGrenadeView;

namespace WeaponSpace {

/// Has a fuse on game time.
class BulletGrenade : public BulletProjectile {
public:
    void ActivateTimer(float seconds);

    void OnCreate() override;
    void OnDestroy() override;

protected:
    /// The fuse ran out.
    virtual void Activate() = 0;
    void Reset() override;

private:
    TimerOld _timer;
};

class BulletExplosiveGrenade : public BulletGrenade, public Explosive, public IDamageFalloffHandler {
public:
    // Set by the scene
    engine::Ref<BulletExplosiveGrenadeView> _view;

    void OnCreate() override;

private:
    void Hit(const engine::Collision&) override;
    void Activate() override;
};

/// Its first contact lights a fuse on real time.
class BulletFlashGrenade : public BulletProjectile {
public:
    struct FlashbangUtility {
        /// The curve at the distance from the main camera; 0 for a flash that the camera does not see.
        static float CalculateBlindnessIntensity(const engine::Vector3& explosionPosition, const engine::Curve& curve);
        /// Plays that on the local player's screen, when there is one.
        static void Blind(const engine::Vector3& explosionPosition, const engine::Curve& curve);
    };

    // Set by the scene
    engine::Ref<BulletFlashGrenadeView> _view;

    void InitFlash(float explodeTime, const engine::Curve& blindingIntensityCurve);

    void OnCreate() override;
    void OnDestroy() override;

private:
    void Hit(const engine::Collision&) override;
    void Explode();
    void Reset() override;

    engine::Curve _blindingIntensityCurve;
    Timer _timer;
};

/// Smokes where it first touches, for as long as its view says.
class BulletSmokeGrenade : public BulletProjectile {
public:
    // Set by the scene
    engine::Ref<BulletSmokeGrenadeView> _view;

    void SetValues(float radius, float time, const engine::Curve& densityCurve);

    void OnCreate() override;

private:
    void Hit(const engine::Collision&) override;
};

}  // namespace WeaponSpace
