// The identity of one attack on the network: later messages about the same attack find its bullet by it.
#pragma once

#include <compare>
#include <cstdint>
#include <string>

struct Attacker {
    uint64_t clientId = 0;
    uint32_t attackIndex = 0;  ///< counted by that client; 0 for an attack that is not tracked

    std::string ToString() const {
        return "ClientId: " + std::to_string(clientId) + " | AttackIndex: " + std::to_string(attackIndex);
    }
    auto operator<=>(const Attacker&) const = default;
};

template <>
struct std::hash<Attacker> {
    size_t operator()(const Attacker& key) const { return hash<uint64_t>{}(key.clientId << 32 ^ key.attackIndex); }
};
