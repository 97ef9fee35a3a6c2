// The geometry of an attack. The weapon decides when to attack and in which direction; its attack module finds what is
// hit or where the projectile flies, and makes the attack record.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/weapons/core/Attack.h"
#include "game/weapons/core/BulletSupply.h"
#include "game/weapons/core/data/WeaponSettings.h"
#include "game/weapons/core/modules/WeaponModule.h"

class AttackModule : public WeaponModule {
public:
    /// Incremented by every attack in the process. Identifies the projectile on the network; never 0.
    static uint32_t LastAttackIndex();

    void Attack() { Attack(LookDirection()); }
    virtual void Attack(const engine::Vector3& direction) = 0;

    int Dmg() const;
    void SetDmg(int dmg, float critMultiplier);
    void SetDmgMultiplier(float multiplier) { _dmgMultiplier = multiplier; }

    // Looked up for each attack, since the view and the model can change during a match.
    engine::SceneObject& CameraRayPoint() const;
    engine::Vector3 LookDirection() const { return CameraRayPoint().Forward(); }
    /// From the body's eyes to what the camera sees in that direction: others know nothing of a third-person camera.
    engine::Vector3 DirectionForOthers(const engine::Vector3& direction) const;
    /// The origin of line-of-sight checks: the camera in first person, the body's eyes in third.
    virtual engine::SceneObject& FinalRayPont() const;
    engine::SceneObject& WeaponSpawnPoint() const;

    engine::Event<WeaponSpace::Attack&> OnCreateAttackEvent;

protected:
    static void CountAttack();
    /// Raises OnCreateAttackEvent.
    WeaponSpace::AttackPtr CreateAttack(const engine::Vector3& startPoint);
    /// Gives a pooled bullet its attack, its life time and this weapon's falloff.
    void Bind(WeaponSpace::Bullet& bullet, WeaponSpace::AttackPtr attack) const;

private:
    int _dmg = 0;
    float _dmgMultiplier = 1;
    float _dmgCritMultiplier = 1;
};

/// A module whose attacks are pooled bullets.
class IBulletSpawner {
public:
    explicit IBulletSpawner(BulletSupply bullets) : _bullets(std::move(bullets)) {}
    virtual ~IBulletSpawner() = default;

    engine::Event<WeaponSpace::Bullet&> OnCreateBulletEvent;  ///< before the launch

protected:
    BulletSupply _bullets;
};

/// A module whose reach the AttackDistance setting changes.
class IHaveAttackDistance {
public:
    virtual ~IHaveAttackDistance() = default;
    void SetMaxAttackDistance(float distance) { _maxDistance = distance; }

protected:
    float _maxDistance = 500;
};

/// Strikes everybody in a sphere in front of the player.
class AttackMeleeModule : public AttackModule {
public:
    AttackMeleeModule(float radius, float distance) : _radius(radius), _distance(distance) {}

    void SetRadius(float radius) { _radius = radius; }
    void SetDistance(float distance) { _distance = distance; }

    using AttackModule::Attack;
    void Attack(const engine::Vector3& direction) override { Strike(direction, false); }
    /// Every hit counts as one on a weak spot.
    void AttackCrit(const engine::Vector3& direction) { Strike(direction, true); }

private:
    void Strike(const engine::Vector3& direction, bool isCrit);

    float _radius;
    float _distance;
};
