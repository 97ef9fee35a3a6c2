/*
 * Shows and hides a replica's weapon, picks the point its shots start from, and books room in the
 * shared bullet pool for weapons that launch.
 */
#include "game/weapons/views/remoteweapons/WeaponRemote.h"

#include "engine/physics/Physics.h"
#include "game/weapons/kinds/hits/Expandings.h"
#include "game/weapons/views/pools/ScenePools.h"
#include "game/weapons/views/projectiles/ProjectileSkin.h"

using namespace engine;

void WeaponRemote::Show() {
    Weapon::Show();
    Object().SetActive(true);
    // Raised last, with the object already active; the third-person model plays its draw sound
    // from it.
    OnDrawEvent.Raise();
}

void WeaponRemote::Hide() {
    Weapon::Hide();
    Object().SetActive(false);
}

Vector3 WeaponRemote::AttackPoint() const {
    const Vector3 own = Object().Position(), muzzle = AttackOriginPoint().Position();
    // Triggers count as walls too. Any hit between the weapon and its muzzle moves the start back,
    // so a shot can't begin beyond the wall.
    const auto wall =
        Physics::Linecast(own, muzzle, WeaponSpace::Expandings::RemoteIgnoreMask(), TriggerQuery::Include);
    return wall ? own : muzzle;
}

void WeaponRemote::ApplyProjectileSkin(Component& target) {
    if (const auto skin = Object().Get<WeaponProjectileSkin>()) skin->Apply(target.Object());
}

void LaunchingWeaponRemote::Init(WeaponKey key, std::shared_ptr<WeaponData> data) {
    WeaponRemote::Init(key, std::move(data));
    const BulletRemote::Supply supply = BulletRemote::SupplyOf(Data());
    _bulletPool = BulletPool::Instance()->GetPool<BulletRemote>(supply.prefab);
    _reservations.push_back(_bulletPool.Reserve(supply.poolCapacity));
}
