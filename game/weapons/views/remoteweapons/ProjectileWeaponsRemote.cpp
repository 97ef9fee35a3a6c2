/*
 * Turns another player's attack into a flying projectile. Attack fixes the order: it takes a
 * bullet, lets OnCreatebullet prepare it, applies the skin and only then calls Launch. Subclasses
 * vary the two hooks and leave that order alone.
 */
#include "game/weapons/views/remoteweapons/ProjectileWeaponsRemote.h"

#include "engine/math/Random.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/views/pools/ScenePools.h"
#include "game/weapons/views/remotebullets/FiredBulletsRemote.h"
#include "game/weapons/views/remotebullets/ThrownBulletsRemote.h"

using namespace engine;

void ProjectileWeaponRemote::Attack(int32_t, const Attacker& attackKey, Vectors vectors) {
    OnAttackEvent.Raise();
    if (vectors.size() < 2) return;
    BulletRemote& bullet = GetBullet(vectors[0], attackKey, BulletRemote::StartRotation(vectors));
    OnCreatebullet(bullet);
    ApplyProjectileSkin(bullet);
    Launch(bullet, vectors[1]);
}

void BowRemote::Launch(BulletRemote& bullet, const Vector3& velocity) {
    // The speed is passed separately as the length of the velocity: (3, 0, 4) gives 5.
    dynamic_cast<BulletBallisticRemote&>(bullet).LaunchOverride(velocity, Length(velocity));
}

void PaintballGunRemote::OnCreatebullet(BulletRemote& bullet) {
    const Color color = DataAs<GunPaintballData>().color.Evaluate(Random::Shared().Range(0.f, 1.f));
    dynamic_cast<BulletPaintballRemote&>(bullet).SetColor(color);
}

void MolotowRemote::Init(WeaponKey key, std::shared_ptr<WeaponData> data) {
    ProjectileWeaponRemote::Init(key, std::move(data));
    const auto& molotov = DataAs<MolotovData>();
    _flameFragmentPool = CommonPool::Instance()->GetPool<FlameFragmentRemote>(*molotov.flameFragmentRemote);
    // Sets aside the flames of one burst in advance.
    _reservations.push_back(_flameFragmentPool.Reserve(molotov.flameSettings.count));
}

void MolotowRemote::OnCreatebullet(BulletRemote& bullet) {
    // The bottle needs its settings and pool before it bursts, so they are handed over ahead of
    // the launch.
    dynamic_cast<BulletMolotovRemote&>(bullet).Init(DataAs<MolotovData>().flameSettings, _flameFragmentPool);
}

void SubspaceTripmineRemote::OnDestroy() {
    _mines.ReleaseAll();
    ProjectileWeaponRemote::OnDestroy();
}
