/*
 * Fixes which fields of a profile and an object state go over the network, and in what order.
 * Reader and writer share these lists, so a changed order needs both ends updated together.
 */
#include "game/match/objects/RoomWeaponObjectState.h"

#include "engine/net/NetworkSerializer.h"

void RoomWeaponProfile::NetworkSerialize(engine::NetworkSerializer& wire) {
    wire.Fields(owner, id, epoch, weapon, skin, config);
}

void RoomWeaponObjectState::NetworkSerialize(engine::NetworkSerializer& wire) {
    wire.Fields(owner, index, profileId, epoch, group, revision, eventVersion, projectileIndex, opened, color, weapon,
                slot, attackId, variant, creation, event, eventTime);
    wire.Fields(position, rotation, velocity, angularVelocity, moving, hasSnapshot, remainingLifetime, snapshotTime,
                extra, hasView, modelVisible, viewPosition, viewRotation);
}
