// Who a player is to the others in a room.
#pragma once

#include "engine/net/NetworkSerializer.h"

#include <string>

struct UserInfo {
    std::string id;  ///< the player's number as text
    std::string name;
    int32_t rating = 0;
    int32_t cash = 0;
    bool reservedFlag = false;  ///< travels along; nobody reads it

    /// Names are changed only so: who holds an identity may rely on it.
    UserInfo WithName(std::string newName) const { return {id, std::move(newName), rating, cash, reservedFlag}; }

    bool operator==(const UserInfo&) const = default;
    void NetworkSerialize(engine::NetworkSerializer& wire) { wire.Fields(id, name, rating, cash, reservedFlag); }
};
