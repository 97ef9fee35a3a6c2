// Replicas of what guns fire on a ballistic flight. A contact here only stops or bounces them.
#pragma once

#include "game/weapons/views/projectiles/FiredViews.h"
#include "game/weapons/views/remotebullets/BulletRemote.h"

/// Views that never complete leave the end to the life time and to the owner.
template <class View>
class FiredBulletRemote : public BulletBallisticRemote {
public:
    // Set by the scene
    engine::Ref<View> _view;

    void OnCreate() override {
        BulletBallisticRemote::OnCreate();
        ReleaseWhenComplete(*_view);
    }
};

class BulletBowRemote : public FiredBulletRemote<BowBulletView> {
public:
    /// Where the arrow sticks; nothing when it is gone.
    void ReceiveFromServer(Vectors vectorData) override;

private:
    void Hit(const engine::RaycastHit& hit) override { Stick(hit.point); }
    void Stick(const engine::Vector3& position);
};

class BulletSlingshotRemote : public FiredBulletRemote<SlingshotBulletView> {
public:
    void Configure(const WeaponData& data) override;
    /// Position and velocity after a bounce; nothing when the stone is gone.
    void ReceiveFromServer(Vectors vectorData) override;
};

class BulletFreezeRayRemote : public FiredBulletRemote<BulletFreezeRayView> {
public:
    void Launch(Vectors vectorData) override;
    void RestoreRoomState(const RoomWeaponObjectState& state) override;

private:
    void Hit(const engine::RaycastHit& hit) override;
};

class BulletPaintballRemote : public FiredBulletRemote<PaintballBulletView> {
public:
    void SetColor(const engine::Color& color) { _view->SetColor(color); }

private:
    void Hit(const engine::RaycastHit& hit) override;
};

class BulletGrenadeLauncherRemote : public FiredBulletRemote<GrenadeLauncherBulletView> {
public:
    /// Where the shell explodes.
    void ReceiveFromServer(Vectors vectorData) override;
};

class BulletRPGRemote : public FiredBulletRemote<RPGBulletModelView> {
public:
    void SetSkin(const WeaponSkinData& skin) override { _view->SetSkin(skin); }
    void Launch(Vectors vectorData) override;
    /// Where the rocket explodes; with a second vector it is a dud, which tumbles away at that velocity.
    void ReceiveFromServer(Vectors vectorData) override;
    void RestoreRoomState(const RoomWeaponObjectState& state) override;
};
