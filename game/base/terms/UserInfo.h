// A player's identity as others in a room see it.
#pragma once

#include "engine/net/NetworkSerializer.h"

#include <string>

struct UserInfo {
    std::string id;  ///< the player's number as text
    std::string name;
    int32_t rating = 0;
    int32_t cash = 0;
    bool reservedFlag = false;  ///< replicated but unused

    /// The only way to rename, so holders can rely on an identity not changing.
    UserInfo WithName(std::string newName) const { return {id, std::move(newName), rating, cash, reservedFlag}; }

    bool operator==(const UserInfo&) const = default;
    void NetworkSerialize(engine::NetworkSerializer& wire) { wire.Fields(id, name, rating, cash, reservedFlag); }
};
