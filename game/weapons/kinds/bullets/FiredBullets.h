// What guns fire on a ballistic flight, and what each does at a contact.
#pragma once

#include "game/weapons/kinds/bullets/Bullet.h"
#include "game/weapons/kinds/bullets/Explosive.h"

class BowBulletView;
class BulletFreezeRayView;
class GrenadeLauncherBulletView;
class PaintballBulletView;
class RPGBulletModelView;
class SlingshotBulletView;

namespace WeaponSpace {

/// Its own attack hits the body that it strikes, a second one explodes. Too near to be armed, it drops as a dud.
class BulletRPG : public BulletBallistic, public Explosive, public IDamageFalloffHandler {
public:
    // Set by the scene
    engine::Ref<RPGBulletModelView> _view;

    void SetExplosionAttack(AttackPtr explosion) { _explosionAttack = std::move(explosion); }
    void SetExplosionSettings(float radius, float knockBackPower, float activateDistance);
    void SetSkin(const WeaponSkinData& skin) override;

    void Launch(const engine::Vector3& direction) override;
    RoomWeaponObjectState CaptureRoomState() const override;

    void OnCreate() override;

private:
    void Hit(const engine::RaycastHit& hit) override;
    void Explode(const engine::Vector3& point, const engine::Ref<HitBox>& struck);
    void ReachOverSteps(HitOverlap& reached) const;

    AttackPtr _explosionAttack;
    float _knockBackPower = 0;
    float _activateDistance = 0;
};

/// Explodes at its first contact; a direct hit is critical.
class BulletGrenadeLauncher : public BulletBallistic, public Explosive, public IDamageFalloffHandler {
public:
    // Set by the scene
    engine::Ref<GrenadeLauncherBulletView> _view;

    void SetExplosionSettings(float radius, float knockBackPower);

    void OnCreate() override;

private:
    void Hit(const engine::RaycastHit& hit) override;

    float _knockBackPower = 0;
};

class BulletPaintball : public BulletBallistic, public IDamageFalloffHandler {
public:
    // Set by the scene
    engine::Ref<PaintballBulletView> _view;

    void SetColor(const engine::Color& color);

    void OnCreate() override;

private:
    void Hit(const engine::RaycastHit& hit) override;
};

class BulletFreezeRay : public BulletBallistic {
public:
    // Set by the scene
    engine::Ref<BulletFreezeRayView> _view;

    void SeetFreezTime(float seconds) { _freezTime = seconds; }
    void Launch(const engine::Vector3& direction) override;

    void OnCreate() override;

private:
    void Hit(const engine::RaycastHit& hit) override;
    void Freeze(engine::SceneObject& body) const;

    float _freezTime = 0;
};

/// Vanishes in a body; in anything else it sticks for the rest of its life time.
class BulletBow : public BulletBallistic {
public:
    // Set by the scene
    engine::Ref<BowBulletView> _view;

private:
    void Hit(const engine::RaycastHit& hit) override;
};

/// Bounces off walls and bodies, and changes its damage each time.
class BulletSlingshot : public BulletBallistic {
public:
    // Set by the scene
    engine::Ref<SlingshotBulletView> _view;

    void SetBouncesNumber(int number) { _bouncesNumber = number; }
    void SetBounciness(float bounciness) { _ballistic.SetBounciness(bounciness); }
    void SetBounceDamageMultiplier(float multiplier) { _bounceDamageMultiplier = multiplier; }

    void Release() override;

private:
    void Hit(const engine::RaycastHit& hit) override;
    void Reset() override;

    float _bounceDamageMultiplier = 1;
    int _bouncesNumber = 6;
    int _bouncesCont = 0;
};

}  // namespace WeaponSpace
