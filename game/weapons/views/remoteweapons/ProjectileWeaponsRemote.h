// Other players' weapons whose projectiles fly for a while. The first vector of an attack is where the projectile
// starts. In a networked room the projectile comes as a room object instead (see RoomWeaponObjectFactory).
#pragma once

#include "game/weapons/views/pools/ActiveObjects.h"
#include "game/weapons/views/remoteweapons/WeaponRemote.h"

class FlameFragmentRemote;

/// The second vector is the direction of a shot, or the velocity of a throw.
class ProjectileWeaponRemote : public LaunchingWeaponRemote {
public:
    void Attack(int32_t attackId, const Attacker& attackKey, Vectors vectors) override;

protected:
    /// Before the launch.
    virtual void OnCreatebullet(BulletRemote&) {}
    virtual void Launch(BulletRemote& bullet, const engine::Vector3& vector) { bullet.Launch({&vector, 1}); }
};

// Their bullets differ only by the weapon's record.
using GrenadeLauncherRemote = ProjectileWeaponRemote;
using FreezeRayRemote = ProjectileWeaponRemote;
using ExplosiveGrenadeRemote = ProjectileWeaponRemote;
using FlashGrenadeRemote = ProjectileWeaponRemote;
using SmokeGrenadeRemote = ProjectileWeaponRemote;
using PortalGemRemote = ProjectileWeaponRemote;

/// The second vector is the velocity, which depends on how far the string was drawn.
class BowRemote : public ProjectileWeaponRemote {
private:
    void Launch(BulletRemote& bullet, const engine::Vector3& velocity) override;
};
using SlingshotRemote = BowRemote;

class PaintballGunRemote : public ProjectileWeaponRemote {
private:
    void OnCreatebullet(BulletRemote& bullet) override;
};

class RPGRemote : public ProjectileWeaponRemote {
public:
    engine::Event<BulletRemote&> OnCreateBulletEvent;

private:
    void OnCreatebullet(BulletRemote& bullet) override { OnCreateBulletEvent.Raise(bullet); }
};

class MolotowRemote : public ProjectileWeaponRemote {
public:
    void Init(WeaponKey key, std::shared_ptr<WeaponData> data) override;

private:
    void OnCreatebullet(BulletRemote& bullet) override;

    Pool<FlameFragmentRemote> _flameFragmentPool;
};

/// Its mines never expire, so they are destroyed with it.
class SubspaceTripmineRemote : public ProjectileWeaponRemote {
public:
    void OnDestroy() override;

private:
    void OnCreatebullet(BulletRemote& bullet) override { _mines.Add(bullet); }

    ActiveObjects<BulletRemote> _mines;
};
