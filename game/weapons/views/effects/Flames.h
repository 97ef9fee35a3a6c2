// The blobs of fire that a molotov throws: they fly, bounce off walls a few times, and settle on floors.
#pragma once

#include "game/weapons/core/data/WeaponSettings.h"
#include "game/weapons/kinds/bullets/BallisticFlight.h"
#include "game/weapons/views/pools/Pool.h"

class TriggerZoneShooter;

class FlameBlob : public engine::Component, public IPoolable {
public:
    /// lifeTime bounds the flight. Surfaces steeper than reflectAngle, in degrees, throw it back.
    void SetBallisticSettings(const WSettings::Ballistic& settings, float lifeTime, int maxReflectCount,
                              float reflectAngle);
    virtual void Launch(const engine::Vector3& direction);
    void Release();
    virtual void Reset();

    void OnCreate() override;
    void OnEnable() override { _released = false; }
    void OnUpdate() override;
    void OnPhysicsStep() override { _ballistic.PhysicsStep(); }

protected:
    virtual void OnSettled() {}

    WeaponSpace::BallisticFlight _ballistic;
    int _reflectCount = 0;
    double _releaseTime = 0;  ///< counts only while it flies

private:
    void Hit(const engine::RaycastHit& hit);

    float _speed = 0;
    float _lifeTime = 0;
    int _maxReflectCount = 0;
    float _reflectAngle = 0;
    bool _released = false;
};

/// From the local player's bottle: burns anyone standing in it.
class FlameFragment : public FlameBlob {
public:
    // Set by the scene
    engine::Ref<TriggerZoneShooter> _trigger;

    TriggerZoneShooter& TriggerZone() const;
    /// Its area is a ball, also behind walls and below floors.
    bool HasOpenLineTo(const engine::SceneObject& body) const;

    void Launch(const engine::Vector3& direction) override;
    void Reset() override;
    /// Appends the four vectors that FlameFragmentRemote::RestoreRoomState takes.
    void CaptureRoomState(std::vector<engine::Vector3>& state) const;

    engine::Event<FlameFragment&> OnLanded;

private:
    void OnSettled() override;
};

/// From another player's bottle: visual only.
class FlameFragmentRemote : public FlameBlob {
public:
    /// rotation is in Euler degrees; state is (1 while it flies, bounces so far, seconds of flight left).
    void RestoreRoomState(const engine::Vector3& position, const engine::Vector3& rotation,
                          const engine::Vector3& velocity, const engine::Vector3& state, float elapsed);
};
