/*
 * Draws a weapon's bullets from the scene's pool for their template, and holds reservations there
 * for as long as the supply lives.
 */
#include "game/weapons/core/BulletSupply.h"

#include "game/weapons/core/data/GunData.h"
#include "game/weapons/kinds/bullets/Bullet.h"
#include "game/weapons/views/pools/ScenePools.h"

using WeaponSpace::Bullet;

BulletSupply::BulletSupply(const engine::Template* bullet, int poolCapacity) {
    if (!bullet) throw std::invalid_argument("The weapon's data has no bullet template");
    _bulletPool = BulletPool::Instance()->GetPool<Bullet>(*bullet);
    _bulletReservation = _bulletPool.Reserve(poolCapacity);
}

BulletSupply::BulletSupply(const GunData& gun) : BulletSupply(gun.bullets.owner, gun.poolCapacity) {
    // Runs after the delegated constructor, so a missing template has already thrown before hit
    // marks are reserved.
    _hitMarkReservation = BulletPool::Instance()->ReserveHitMarks(gun.bullets.owner, gun);
}

Bullet& BulletSupply::Get(engine::SceneObject& point) const { return _bulletPool.Get(&point); }
