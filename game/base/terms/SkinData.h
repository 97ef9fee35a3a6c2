// What a player's character looks like to the others in a room.
#pragma once

#include "engine/net/NetworkSerializer.h"

struct SkinData {
    int32_t avatarBack = 0;  ///< the picture behind the avatar in tables
    int32_t skinIndex = 8;   ///< in the catalogue of character skins

    bool operator==(const SkinData&) const = default;
    void NetworkSerialize(engine::NetworkSerializer& wire) { wire.Fields(avatarBack, skinIndex); }
};
