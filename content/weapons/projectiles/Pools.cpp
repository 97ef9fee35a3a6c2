/*
 * Creates both pools as objects without a parent, anew at each call.
 */
#include "content/weapons/projectiles/Pools.h"

#include "game/weapons/views/pools/ScenePools.h"

void Content::AddWeaponPools() {
    engine::SceneObject::Create("Bullet pool").Add<BulletPool>();
    engine::SceneObject::Create("Common pool").Add<CommonPool>();
}
