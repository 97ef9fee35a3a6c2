// A weapon that keeps a placed object in the world, under an index that a networked room confirms.
#pragma once

#include "game/weapons/core/WeaponOwner.h"

class AttackRayToGroundModule;

namespace WeaponSpace {

class Bullet;
struct HitToGroundData;

class Placer : public WeaponOwner {
public:
    void OnDestroy() override { RemoveRoomPlacements(); }

protected:
    void InitPlacer(const engine::Template* bullet, int poolCapacity);
    AttackRayToGroundModule& GroundModule() const;

    virtual void OnCreateBulletHandler(Bullet& bullet) = 0;
    virtual void OnMakeAttackHandler(const HitToGroundData& hit) = 0;
    virtual void SetRoomNetworkIndex(int index) = 0;
    /// The room has cleared its weapon objects.
    virtual void ClearRoomPlacement() = 0;
};

}  // namespace WeaponSpace
