// The weapons of a player as the others in a room know them.
#pragma once

#include "engine/net/NetworkSerializer.h"
#include "game/base/terms/WeaponId.h"

/// The weapon a player holds, and its state.
struct WeaponInfo {
    WeaponKey weaponKey{};
    uint8_t state = 0;  ///< each weapon has its own; 0 is none
    uint8_t statesParameter = 0;

    void Clear(WeaponKey weapon);

    bool operator==(const WeaponInfo&) const = default;
    void NetworkSerialize(engine::NetworkSerializer& wire) { wire.Fields(weaponKey, state, statesParameter); }
};

/// One of those a player carries.
struct NetworkWeaponId {
    WeaponKey Key{};
    int32_t SkinIndex = 0;

    WeaponIdIndex IdIndex() const { return {Key, SkinIndex}; }

    bool operator==(const NetworkWeaponId&) const = default;
    void NetworkSerialize(engine::NetworkSerializer& wire) { wire.Fields(Key, SkinIndex); }
};
