// Hit-scan attack modules.
#pragma once

#include "game/weapons/core/modules/AttackModule.h"

namespace WeaponSpace {
struct HitLaserData;
struct HitToGroundData;
}  // namespace WeaponSpace

class AttackRayModule : public AttackModule, public IBulletSpawner, public IHaveAttackDistance {
public:
    explicit AttackRayModule(BulletSupply bullets) : IBulletSpawner(std::move(bullets)) {}

protected:
    /// With its attack record, reported, and ready for the launch.
    WeaponSpace::Bullet& Spawn(const engine::Vector3& startPoint);
};

/// Hits the first thing under the crosshair.
class AttackHitScanModule : public AttackRayModule {
public:
    using AttackModule::Attack;
    using AttackRayModule::AttackRayModule;
    void Attack(const engine::Vector3& direction) override;
};

/// Hits every body up to the first wall that the camera sees.
class AttackHitScanPiercingModule : public AttackRayModule {
public:
    using AttackModule::Attack;
    using AttackRayModule::AttackRayModule;
    void Attack(const engine::Vector3& direction) override;
    engine::SceneObject& FinalRayPont() const override { return CameraRayPoint(); }
};

/// A beam that walls reflect until it meets a body or has run its length.
class AttackLaserModule : public AttackRayModule {
public:
    /// With the end point, this is what one attack may send to the game server.
    static constexpr size_t MaxBounces = 255;

    using AttackModule::Attack;
    using AttackRayModule::AttackRayModule;
    void Attack(const engine::Vector3& direction) override;

    engine::Event<const WeaponSpace::HitLaserData&> OnMakeAttackEvent;  ///< after the launch
};

/// Finds the surface under the crosshair, through bodies. What breaks is none.
class AttackRayToGroundModule : public AttackRayModule {
public:
    using AttackModule::Attack;
    using AttackRayModule::AttackRayModule;
    void Attack(const engine::Vector3& direction) override;

    /// What an attack in this direction would find.
    WeaponSpace::HitToGroundData Probe(const engine::Vector3& direction) const;

    engine::Event<const WeaponSpace::HitToGroundData&> OnMakeAttackEvent;  ///< before the launch
};
