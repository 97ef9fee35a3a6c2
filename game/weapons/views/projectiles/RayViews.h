// Views of shots that place something, and of the laser's beam.
#pragma once

#include "engine/render/FlatRenderers.h"
#include "game/weapons/kinds/hits/HitRecords.h"
#include "game/weapons/views/projectiles/BulletView.h"

/// Flies to the end of a placement ray.
class PlacementShotView : public BulletView {
public:
    using HitToGroundData = WeaponSpace::HitToGroundData;

    // Set by the scene
    float _speed = 300;

    void Launch(const HitToGroundData& hit);
    virtual void Hit(const HitToGroundData& hit) = 0;

private:
    engine::Task<> Moving(HitToGroundData hit);
};

class BulletToGroundView : public PlacementShotView {
public:
    // Set by the scene
    float _dieDelay = 1;  ///< from the hit to completion

    using PlacementShotView::Launch;
    /// Along a unit vector, until it meets something or its owner releases it.
    void Launch(const engine::Vector3& direction);
    void Hit(const HitToGroundData& hit) override;

    engine::Event<const HitToGroundData&> OnHitEvent;

private:
    engine::Task<> Moving(engine::Vector3 direction);
};

/// Completes on arrival.
class BulletPortalGunView : public PlacementShotView {
public:
    void Hit(const HitToGroundData& hit) override;
};

class BulletLaserRayView : public BulletView {
public:
    // Set by the scene
    engine::Ref<engine::LineRenderer> _line;
    engine::Curve _laserWidthCurve;  ///< over 0..1
    float _animationTime = 0;

    void Launch(std::vector<engine::Vector3> points);

    void OnCreate() override { _lineWidthMultiplierStart = _line->widthMultiplier; }

private:
    engine::Task<> LaserAnimstion();

    float _lineWidthMultiplierStart = 1;
};
