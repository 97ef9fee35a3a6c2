// A weapon of another player. It decides nothing: it turns a relayed attack into what the shooter saw and heard.
#pragma once

#include "game/match/players/WeaponInfo.h"
#include "game/weapons/core/Attacker.h"
#include "game/weapons/core/Weapon.h"
#include "game/weapons/views/remotebullets/BulletRemote.h"

#include <span>

class WeaponRemote : public Weapon {
public:
    using Vectors = std::span<const engine::Vector3>;

    void Show() override;
    void Hide() override;

    /// The vectors are those sent by the owner's kind of weapon; the server has validated their count.
    virtual void Attack(int32_t /*attackId*/, const Attacker& /*attackKey*/, Vectors) { OnAttackEvent.Raise(); }
    /// Only the model's shot: the projectile comes as an object of the room.
    void PlayRoomAttack() { OnAttackEvent.Raise(); }
    virtual void Reload() { OnReloadEvent.Raise(); }
    virtual void UpdateWeaponInfo(const WeaponInfo&) {}
    /// From its holder's death to the revival.
    virtual void SetMute(bool) {}

    /// The muzzle; the weapon's own place when the muzzle pokes through a wall.
    engine::Vector3 AttackPoint() const;

    engine::Event<> OnAttackEvent;
    engine::Event<> OnReloadEvent;
    engine::Event<> OnDrawEvent;
    engine::Event<bool> OnChangeAttackHoldEvent;

protected:
    void ApplyProjectileSkin(engine::Component& target);
};

/// One that launches bullets. It reserves space in their pool while it exists.
class LaunchingWeaponRemote : public WeaponRemote {
public:
    void Init(WeaponKey key, std::shared_ptr<WeaponData> data) override;
    void OnDestroy() override { _reservations.clear(); }

protected:
    /// With this weapon's stats, ready for its launch. Only bullets with a key can be found by later events.
    template <class Bullet = BulletRemote>
    Bullet& GetBullet(const engine::Vector3& position, const Attacker& key = {},
                      const engine::Quaternion& rotation = engine::Identity) {
        BulletRemote& bullet = _bulletPool.Get(position, rotation);
        bullet.SetBulletKey(key);
        bullet.Configure(Data());
        return dynamic_cast<Bullet&>(bullet);
    }

    std::vector<PoolReservation> _reservations;

private:
    Pool<BulletRemote> _bulletPool;
};
