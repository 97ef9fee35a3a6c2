// The traces of hit-scan shots: the damage is already dealt, and a fast tracer flies to the hit.
#pragma once

#include "game/base/inhouse/MinMax.h"
#include "game/weapons/kinds/hits/HitRecords.h"
#include "game/weapons/views/projectiles/BulletView.h"

class BulletPool;

class HitScanBulletView : public BulletView {
public:
    using HitScanVisualInfo = WeaponSpace::HitScanVisualInfo;

    // Set by the scene
    float _speed = 300;
    float _dieDelay = 1;  ///< from the hit to completion

    /// From the view's position to a known hit.
    void Launch(const HitScanVisualInfo& hit);
    /// Along a unit vector, until it meets something or its owner releases it.
    void Launch(const engine::Vector3& direction);

    void Reset() override;

    engine::Event<const HitScanVisualInfo&> OnHitEvent;

    void OnDisable() override;
    void OnUpdate() override;

protected:
    virtual void Hit(const HitScanVisualInfo& hit);

private:
    enum class FlightState { Idle, MovingToHit, MovingDirection, WaitingForRelease };

    void Enter(FlightState state);
    void MoveToHit(float deltaTime);
    void MoveInDirection(float deltaTime);

    FlightState _state = FlightState::Idle;
    int64_t _changedFrame = 0;
    HitScanVisualInfo _hit;
    engine::Vector3 _startPosition{0};
    engine::Vector3 _flightDirection{0};
    float _elapsedFlightTime = 0;
    float _flightDuration = 0;
    double _completeAt = 0;
};

/// Leaves a bullet hole in the world.
class HitScanStandardBulletView : public HitScanBulletView {
public:
    // Set by the scene
    const engine::Template* _hitMarkPrefab = nullptr;
    MinMax _bulletMarkSize{1, 1};
    Sound _soundSetting;
    engine::Ref<engine::SceneObject> _sharedSmokeRoot;  ///< optional; the bullet pool draws the effects under it

    const engine::Template* HitMarkPrefab() const { return _hitMarkPrefab; }

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Hit(const HitScanVisualInfo& hit) override;
    void CreateMark(const engine::Vector3& position, const engine::Quaternion& rotation) const;

    std::vector<engine::Ref<engine::ParticleSystem>> _smokeSources;
    engine::Ref<BulletPool> _smokeOwner;
};

/// Explodes at its end.
class ExogunBulletView : public HitScanBulletView {
public:
    // Set by the scene
    engine::Ref<engine::ParticleSystem> _explosionEffect;  ///< made for a radius of 1
    Sound _soundExplosionSetting;

    void SetRadius(float radius) { _explosionEffect->Object().SetLocalScale(engine::Vector3(radius)); }
    void Reset() override;

private:
    void Hit(const HitScanVisualInfo& hit) override;
};
