// Replicas of shots that have no flight of their own: traces, the laser's beam, and what places a portal or a pad.
#pragma once

#include "game/weapons/kinds/hits/HitRecords.h"
#include "game/weapons/views/remotebullets/BulletRemote.h"

class BulletLaserRayView;
class BulletPortalGunView;
class HitScanBulletView;
class JumpPad;

/// The view flies the trace, and finds the hit by itself unless it is known.
class BulletHitScanRemote : public BulletRemote {
public:
    // Set by the scene
    engine::Ref<HitScanBulletView> _view;

    /// [0] is the direction. The life time ends a shot into the sky.
    void Launch(Vectors vectorData) override;
    void LaunchAt(const engine::RaycastHit& target);

    void OnCreate() override;
};

// Each class has a pool of its own.
class BulletHitScanStandardRemote : public BulletHitScanRemote {};
class BulletHitScanThroughRemote : public BulletHitScanStandardRemote {};

class BulletExogunRemote : public BulletHitScanRemote {
public:
    void Configure(const WeaponData& data) override;
};

class BulletLaserRayRemote : public BulletRemote {
public:
    // Set by the scene
    engine::Ref<BulletLaserRayView> _view;

    /// The points of the beam.
    void Launch(Vectors vectorData) override;

    void OnCreate() override;
};

class BulletPortalGunRemote : public BulletRemote {
public:
    // Set by the scene
    engine::Ref<BulletPortalGunView> _view;

    void Launch(Vectors) override;
    void LaunchOverride(const engine::Vector3& startP, const engine::Vector3& endP, const engine::Vector3& normal,
                        int portalIndex);
    void ReceiveFromServer(Vectors vectorData) override;

    /// The shot has arrived. Its handlers are dropped when it is released.
    engine::Event<int, WeaponSpace::HitToGroundData> OnOpenPortalEvent;

    void OnCreate() override;

private:
    void Reset() override;

    WeaponSpace::HitToGroundData _hitData;
    int _portalIndex = 0;
};

class BulletJumpPadPlacerRemote : public BulletRemote {
public:
    /// The vectors are the pad's forward direction, its position and its up direction.
    static void Place(JumpPad& pad, Vectors vectors);

    void SetJumpPad(JumpPad& pad);
    /// Places the pad and ends at once.
    void Launch(Vectors vectorData) override;

private:
    engine::Ref<JumpPad> _jumpPad;
};
