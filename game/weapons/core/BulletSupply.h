// A weapon's reservation in the scene's bullet pools: while it exists, the pool keeps that many more idle bullets.
#pragma once

#include "game/weapons/views/pools/Pool.h"

struct GunData;
namespace WeaponSpace {
class Bullet;
}

class BulletSupply {
public:
    /// Throws without a template, and in a scene without a BulletPool.
    BulletSupply(const engine::Template* bullet, int poolCapacity);
    /// Also reserves the hit marks that the gun's bullets leave.
    explicit BulletSupply(const GunData& gun);

    /// Active, with the pose of the point, and without a parent.
    WeaponSpace::Bullet& Get(engine::SceneObject& point) const;

private:
    Pool<WeaponSpace::Bullet> _bulletPool;
    PoolReservation _bulletReservation;
    PoolReservation _hitMarkReservation;
};
