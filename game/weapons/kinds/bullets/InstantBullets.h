// Shots without flight. The attack module has cast the rays; the bullet deals the damage and shows the tracer.
#pragma once

#include "game/weapons/kinds/bullets/Bullet.h"
#include "game/weapons/kinds/bullets/Explosive.h"

class BulletLaserRayView;
class ExogunBulletView;
class HitScanStandardBulletView;

namespace WeaponSpace {

class BulletHitScan : public Bullet, public IDamageFalloffHandler {
public:
    virtual void Launch(const HitScanData& hit) = 0;
};

class BulletHitScanStandard : public BulletHitScan {
public:
    // Set by the scene
    engine::Ref<HitScanStandardBulletView> _view;

    void Launch(const HitScanData& hit) override;

    void OnCreate() override;

private:
    void ApplyDamage(const HitScanData& hit);
};

/// Explodes where its ray ends.
class BulletExogun : public BulletHitScan, public Explosive {
public:
    // Set by the scene
    engine::Ref<ExogunBulletView> _view;
    engine::Curve _explosionDamageFalloff = engine::Curve::Linear(0, 1, 1, 1);

    BulletExogun() { SetOwnerDamageMultiplier(0); }

    void SetExplosionRadius(float radius);
    void Launch(const HitScanData& hit) override;

    void OnCreate() override;
};

/// Every pierced body takes the full damage, whatever the falloff says.
class BulletHitScanThrough : public Bullet, public IDamageFalloffHandler {
public:
    // Set by the scene
    engine::Ref<HitScanStandardBulletView> _view;

    void Launch(const HitPiercingData& hit);

    void OnCreate() override;
};

class BulletLaser : public Bullet, public IDamageFalloffHandler {
public:
    virtual void Launch(const HitLaserData& hit) = 0;
};

class BulletLaserRay : public BulletLaser {
public:
    // Set by the scene
    engine::Ref<BulletLaserRayView> _view;

    void Launch(const HitLaserData& hit) override;

    void OnCreate() override;

private:
    void ApplyDamage(const HitLaserData& hit);
};

/// Places something where its ray ends.
class BulletToGround : public Bullet {
public:
    virtual void Launch(const HitToGroundData& hit) = 0;
};

}  // namespace WeaponSpace
