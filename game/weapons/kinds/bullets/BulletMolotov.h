// The bottle bursts at its first contact, scatters its flames, and stays until they have burnt out.
#pragma once

#include "game/weapons/core/data/ProjectileData.h"
#include "game/weapons/kinds/bullets/Bullet.h"
#include "game/weapons/views/effects/FlameZone.h"

class BulletMolotovView;

namespace WeaponSpace {

class BulletMolotov : public BulletProjectile {
public:
    // Set by the scene
    engine::Ref<BulletMolotovView> _view;

    using Bullet::Init;
    void Init(const FlameSettings& settings, Pool<FlameFragment> flameFragmentPool);

    /// Upwards, on a sunflower spiral that comes down evenly within the radius.
    std::vector<engine::Vector3> CalculateFlameLaunchVelocities(float radius, float speed, int count) const;

    RoomWeaponObjectState CaptureRoomState() const override;

    void OnCreate() override;
    void OnDestroy() override;

private:
    void Hit(const engine::Collision&) override;
    void Reset() override;

    FlameSettings _flames;
    Pool<FlameFragment> _flameFragmentPool;
    FlameZone _flameZone;
};

}  // namespace WeaponSpace
