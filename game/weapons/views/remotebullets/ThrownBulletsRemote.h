// Replicas of what is thrown. The first vector of every event is the place where it happened.
#pragma once

#include "game/weapons/core/data/ProjectileData.h"
#include "game/weapons/views/effects/Flames.h"
#include "game/weapons/views/pools/ActiveObjects.h"
#include "game/weapons/views/projectiles/ThrownViews.h"
#include "game/weapons/views/remotebullets/BulletRemote.h"

/// Ends with its view.
template <class View>
class ThrownBulletRemote : public BulletProjectileRemote {
public:
    // Set by the scene
    engine::Ref<View> _view;

    void OnCreate() override {
        BulletProjectileRemote::OnCreate();
        ReleaseWhenComplete(*_view);
    }
};

class BulletExplosiveGrenadeRemote : public ThrownBulletRemote<BulletExplosiveGrenadeView> {
public:
    void ReceiveFromServer(Vectors vectorData) override;

private:
    void PlayHit() override { _view->PlayHit(); }
};

/// Blinds only when it goes off now: late joiners just see the rest of the flash.
class BulletFlashGrenadeRemote : public ThrownBulletRemote<BulletFlashGrenadeView> {
public:
    void Configure(const WeaponData& data) override;
    void ReceiveFromServer(Vectors vectorData) override;
    void RestoreRoomEvent(Vectors data, double eventTime) override;
    void RestoreRoomState(const RoomWeaponObjectState& state) override;

private:
    void PlayHit() override { _view->PlayHit(); }

    engine::Curve _blindingIntensityCurve;
};

/// Late joiners see the cloud at its current stage.
class BulletSmokeGrenadeRemote : public ThrownBulletRemote<BulletSmokeGrenadeView> {
public:
    void Configure(const WeaponData& data) override;
    void ReceiveFromServer(Vectors vectorData) override;
    void RestoreRoomEvent(Vectors data, double eventTime) override;
    void RestoreRoomState(const RoomWeaponObjectState& state) override;

private:
    void Hit(const engine::Collision& touched) override { StopAtWall(touched); }
};

class BulletPortalGemRemote : public ThrownBulletRemote<BulletPortalGemView> {
public:
    void Launch(Vectors vectorData) override;
    void ReceiveFromServer(Vectors vectorData) override;

private:
    void Hit(const engine::Collision& touched) override { StopAtWall(touched); }
};

class BulletSubspaceTripmineRemote : public ThrownBulletRemote<BulletSubspaceTripmineView> {
public:
    /// [1].x is 1 when it has come to rest and 0 when it goes off; [2], where there is one, its rotation.
    void ReceiveFromServer(Vectors vectorData) override;
    void RestoreRoomEvent(Vectors data, double eventTime) override;
    void PlayPlace() { _view->PlayFixed(); }

private:
    void Reset() override;

    bool _isFixed = false;
    bool _hasExploded = false;
};

/// The bottle, which stays unseen after its burst for as long as its flames burn.
class BulletMolotovRemote : public BulletProjectileRemote {
public:
    // Set by the scene
    engine::Ref<BulletMolotovView> _view;

    void Init(const FlameSettings& settings, Pool<FlameFragmentRemote> pool);
    /// The position is followed by the flames' directions.
    void ReceiveFromServer(Vectors vectorData) override;
    void RestoreRoomState(const RoomWeaponObjectState& state) override;

private:
    void Hit(const engine::Collision& touched) override { StopAtWall(touched); }
    void Reset() override;
    FlameFragmentRemote& AddFlame();

    FlameSettings _flameSettings;
    Pool<FlameFragmentRemote> _flameFragmentPool;
    ActiveObjects<FlameFragmentRemote> _roomFlames;
};
