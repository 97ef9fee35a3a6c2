// The shots that put a jump pad or a portal somewhere, and the gem that takes its thrower there.
#pragma once

#include "game/weapons/kinds/bullets/InstantBullets.h"

class BulletPortalGemView;
class BulletPortalGunView;
class JumpPad;

namespace WeaponSpace {

/// Moves its pad at once, and is gone.
class BulletJumpPadPlacer : public BulletToGround {
public:
    engine::Ref<JumpPad> Pad() const { return _jumpPad; }
    void SetJumpPad(engine::Ref<JumpPad> pad) { _jumpPad = pad; }
    void Launch(const HitToGroundData& hit) override;

private:
    engine::Ref<JumpPad> _jumpPad;
};

/// Asks for its portal when its view has arrived.
class BulletPortalGun : public BulletToGround {
public:
    // Set by the scene
    engine::Ref<BulletPortalGunView> _view;

    void SetPortalIndex(int index) { _portalIndex = index; }
    void Launch(const HitToGroundData& hit) override;
    void Release() override;

    /// With the portal's index. Subscriptions last for one shot.
    engine::Event<int, const HitToGroundData&> OnOpenPortalEvent;

    void OnCreate() override;

private:
    void OpenPortal();
    void Reset() override;

    HitToGroundData _hitData;
    int _portalIndex = 0;
};

/// Teleports the local player to where it first touches something, unless they respawn before.
class BulletPortalGem : public BulletProjectile {
public:
    // Set by the scene
    engine::Ref<BulletPortalGemView> _view;

    void PlayFly();

    void OnCreate() override;

private:
    void Hit(const engine::Collision& collision) override;
    void Reset() override;

    engine::Subscription _respawn;
};

}  // namespace WeaponSpace
