// The replica of another player's projectile. It is visual only: the owner's bullet decides what happens, and its
// events arrive through the room or the bullet registry. It comes from a pool and goes back when it has ended.
#pragma once

#include "engine/physics/Collision.h"
#include "engine/physics/Rigidbody.h"
#include "game/weapons/core/Attacker.h"
#include "game/weapons/kinds/bullets/BallisticFlight.h"
#include "game/weapons/views/pools/Pool.h"

#include <span>

class BulletView;
struct RoomWeaponObjectState;
struct WeaponData;
struct WeaponSkinData;

class BulletRemote : public engine::Component, public IPoolable {
public:
    using Vectors = std::span<const engine::Vector3>;

    /// What a weapon's record says of its replicas.
    struct Supply {
        const engine::Template& prefab;
        int poolCapacity;
    };
    /// Throws for a weapon that launches nothing.
    static Supply SupplyOf(const WeaponData& data);
    /// From position and velocity, or the third vector of an attack, in Euler degrees, where there is one: a mine's.
    static engine::Quaternion StartRotation(Vectors attack);

    // Set by the scene. Its view is a child.
    float lifeTime = 7.5f;

    const Attacker& BulletKey() const { return _bulletKey; }
    void SetBulletKey(const Attacker& key) { _bulletKey = key; }
    /// Before each launch: takes speed, radius and the like from its weapon's record.
    virtual void Configure(const WeaponData&) {}
    virtual void SetSkin(const WeaponSkinData&) {}

    /// Enters the bullet registry and starts the life time. What the vectors mean is up to the kind.
    virtual void Launch(Vectors vectorData);
    void Release();
    bool IsReleased() const { return _isReleased; }

    /// An event of the owner's bullet. It comes from a peer, so its length must be checked.
    virtual void ReceiveFromServer(Vectors) {}
    /// An event from before this client saw the object.
    virtual void RestoreRoomEvent(Vectors data, double /*eventTime*/) { ReceiveFromServer(data); }
    virtual void RestoreRoomState(const RoomWeaponObjectState& state);
    void MarkRoomEvent(uint64_t revision, uint32_t version);
    uint64_t LastRoomRevision() const { return _lastRoomRevision; }
    uint32_t LastRoomEventVersion() const { return _lastRoomEventVersion; }

    void OnEnable() override;
    void OnUpdate() override;

protected:
    /// Before it goes back to its pool. Also resets the view.
    virtual void Reset();
    void ReleaseWhenComplete(BulletView& view);

    void SetRoomLifetime(float seconds);
    /// It then lives until something releases it.
    void StopAutoRelease() { _releaseTime.reset(); }
    static float SecondsSince(double serverTime);

private:
    Attacker _bulletKey;
    uint64_t _lastRoomRevision = 0;
    uint32_t _lastRoomEventVersion = 0;
    bool _isReleased = false;
    std::optional<double> _releaseTime;
};

/// Flies on the same integrator as the owner's bullet.
class BulletBallisticRemote : public BulletRemote {
public:
    void Configure(const WeaponData& data) override;
    /// [0] is the direction.
    void Launch(Vectors vectorData) override;
    void LaunchOverride(const engine::Vector3& direction, float speed);
    void RestoreRoomState(const RoomWeaponObjectState& state) override;

    void OnCreate() override;
    void OnUpdate() override;
    void OnPhysicsStep() override { _ballistic.PhysicsStep(); }

protected:
    virtual void Hit(const engine::RaycastHit&) {}
    void Fly(const engine::Vector3& position, const engine::Vector3& velocity);
    void Reset() override;

    WeaponSpace::BallisticFlight _ballistic;

private:
    float _speed = 15;
};

/// Is thrown as the rigid body on its object.
class BulletProjectileRemote : public BulletRemote, public engine::CollisionListener {
public:
    /// [0] is the velocity.
    void Launch(Vectors vectorData) override;
    void RestoreRoomState(const RoomWeaponObjectState& state) override;

    void OnCreate() override { _rigidbody = Object().Get<engine::Rigidbody>(); }
    void OnCollisionStart(const engine::Collision&) override;

protected:
    virtual void Hit(const engine::Collision&) { PlayHit(); }
    virtual void PlayHit() {}
    /// For kinds that end at their first touch. Not at a body, which stands elsewhere for the owner: what is thrown
    /// while running backwards would hang at the thrower's own.
    void StopAtWall(const engine::Collision& collision);
    void SetFreez(bool enabled) { _rigidbody->SetKinematic(enabled); }
    /// Where the owner's bullet had its event.
    void StopAt(const engine::Vector3& position);
    /// For kinds that restore the event themselves.
    void RestoreWithoutEvent(RoomWeaponObjectState state);
    void Reset() override;

    engine::Ref<engine::Rigidbody> _rigidbody;

private:
    bool IsOnItsWay(const RoomWeaponObjectState& snapshot) const;
};
