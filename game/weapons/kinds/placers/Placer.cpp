/*
 * Connects a placer to its room and to its attack module. Room events hide the placement or change
 * its index, and module events reach the handlers of the derived class.
 */
#include "game/weapons/kinds/placers/Placer.h"

#include "game/match/rooms/NetworkRoom.h"
#include "game/weapons/core/modules/AttackRayModules.h"
#include "game/weapons/kinds/bullets/Bullet.h"

namespace WeaponSpace {

void Placer::InitPlacer(const engine::Template* bullet, int poolCapacity) {
    NetworkRoom::RoomWeaponObjectsCleared().Subscribe(*this, [this] { ClearRoomPlacement(); });
    NetworkRoom::OwnerRoomInteractableIndexChanged().Subscribe(
        *this, [this](uint32_t group, WeaponKey weapon, int index, uint32_t epoch) {
            // A reply for another weapon, group or epoch must not renumber this placement.
            if (weapon == Key() && group == RoomObjectGroup() && epoch == RoomObjectEpoch()) SetRoomNetworkIndex(index);
        });

    auto& module = SetAttackModule<AttackRayToGroundModule>(BulletSupply(bullet, poolCapacity));
    module.OnMakeAttackEvent.Subscribe(*this, [this](const HitToGroundData& hit) { OnMakeAttackHandler(hit); });
    module.OnCreateBulletEvent.Subscribe(*this, [this](Bullet& shot) {
        // Tracking carries the index of the attack that created the shot.
        shot.EnableNetworkTracking(AttackModule::LastAttackIndex());
        OnCreateBulletHandler(shot);
    });
    Data().autoAttackProfile.SetActive(true);
}

// The unchecked cast relies on InitPlacer having set this type of module.
AttackRayToGroundModule& Placer::GroundModule() const { return static_cast<AttackRayToGroundModule&>(AttackM()); }

}  // namespace WeaponSpace
