// What the local player's weapons launch: a pooled object that holds the attack of its shot, reports its events to the
// server, and returns to the pool when its effect or its time is over.
#pragma once

#include "engine/draw/Color.h"
#include "engine/physics/Collision.h"
#include "game/weapons/core/data/WeaponSettings.h"
#include "game/weapons/kinds/bullets/BallisticFlight.h"
#include "game/weapons/kinds/hits/HitRecords.h"
#include "game/weapons/views/pools/Pool.h"

class BulletView;
struct RoomWeaponObjectState;
struct WeaponSkinData;

namespace WeaponSpace {

/// Bullets whose damage falls with the distance.
class IDamageFalloffHandler {
public:
    /// Null means full damage at any distance.
    void SetDamageFalloff(const WSettings::DamageFalloff* falloff) {
        SetDamageFalloffCurve((falloff ? *falloff : WSettings::DamageFalloff{}).damageFalloffCurve);
    }
    void SetDamageFalloffCurve(const engine::Curve& curve) { _damageFalloffCurve = curve; }

protected:
    ~IDamageFalloffHandler() = default;

    engine::Curve _damageFalloffCurve = WSettings::DamageFalloff{}.damageFalloffCurve;
};

class Bullet : public engine::Component, public IPoolable {
public:
    // Set by the scene. Its view is a child.
    float lifeTime = 7;

    AttackPtr attack;          ///< null once released
    uint32_t attackIndex = 0;  ///< 0 for a bullet that the network does not know
    engine::Color roomColor = engine::Color::White;

    /// Binds a fresh shot.
    void Init(AttackPtr shot);
    virtual void SetSkin(const WeaponSkinData&) {}

    /// Releases it after its life time.
    void StartAutoRelease();
    void StopAutoRelease() { _roomReleaseTime.reset(); }
    virtual void Release();
    bool IsReleased() const { return _isReleased; }

    void EnableNetworkTracking(uint32_t index);
    /// Reports an event, whose meaning is up to the kind of bullet.
    void SendToServer(std::vector<engine::Vector3> vectors);
    /// For late joiners.
    virtual RoomWeaponObjectState CaptureRoomState() const;

    /// Raised as it leaves play, while it still has its attack.
    engine::Event<Bullet&> OnDestroyEvent;

    void OnEnable() override { _isReleased = false; }
    void OnUpdate() override;
    void OnDestroy() override;

protected:
    /// Also resets the view.
    virtual void Reset();
    void ReleaseWhenComplete(BulletView& view);

private:
    std::optional<double> _roomReleaseTime;
    std::vector<engine::Vector3> _roomEvent;
    double _roomEventTime = 0;
    uint32_t _roomEventVersion = 0;
    bool _isReleased = false;
};

/// Flies on its own integrator.
class BulletBallistic : public Bullet {
public:
    void SetBallisticSettings(const WSettings::Ballistic& settings);
    void SetSpeed(float speed) { _speed = speed; }
    virtual void Launch(const engine::Vector3& direction);

    const engine::Vector3& StartPosition() const { return _startPosition; }
    const engine::Vector3& Velocity() const { return _ballistic.Velocity(); }

    void Release() override;
    RoomWeaponObjectState CaptureRoomState() const override;

    void OnCreate() override;
    void OnUpdate() override;
    void OnPhysicsStep() override { _ballistic.PhysicsStep(); }

protected:
    virtual void Hit(const engine::RaycastHit&) {}

    BallisticFlight _ballistic;

private:
    float _speed = 15;
    engine::Vector3 _startPosition{0};
};

/// Is thrown as the rigid body on its object.
class BulletProjectile : public Bullet, public engine::CollisionListener {
public:
    void SetForce(float force) { _force = force; }
    /// The direction is not normalised: its length matters.
    virtual void Launch(const engine::Vector3& direction);
    void SetFreez(bool frozen) { _rigidbody->SetKinematic(frozen); }

    const engine::Vector3& StartPosition() const { return _startPosition; }

    RoomWeaponObjectState CaptureRoomState() const override;

    void OnCreate() override;
    void OnCollisionStart(const engine::Collision& collision) override;

protected:
    virtual void Hit(const engine::Collision& collision) = 0;
    void Reset() override;

    engine::Ref<engine::Rigidbody> _rigidbody;

private:
    float _force = 15;
    engine::Vector3 _startPosition{0};
};

}  // namespace WeaponSpace
