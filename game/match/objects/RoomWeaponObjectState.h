// What a weapon leaves in a room (a grenade, an arrow, a jump pad, a portal), as it travels between the owner, the
// server and the other players.
#pragma once

#include "engine/draw/Color.h"
#include "engine/math/Vector.h"
#include "game/base/terms/WeaponKey.h"

#include <compare>
#include <string>
#include <vector>

namespace engine {
class NetworkSerializer;
}

/// One weapon and skin of one player. Registered once, so that the others show its objects with the owner's stats.
struct RoomWeaponProfile {
    using Key = std::pair<uint64_t, uint32_t>;  ///< owner and id

    uint64_t owner = 0;  ///< filled in by the server
    uint32_t id = 0;     ///< counted by the owner, from 1
    uint32_t epoch = 0;
    WeaponKey weapon = WeaponKey::None;
    std::string skin;
    std::string config;  ///< the balance file, with this weapon alone

    Key GetKey() const { return {owner, id}; }
    void NetworkSerialize(engine::NetworkSerializer& wire);
};

struct RoomWeaponObjectState {
    struct Key {
        uint64_t owner;
        uint32_t index;
        WeaponKey weapon;
        int32_t slot;

        auto operator<=>(const Key&) const = default;
    };

    uint64_t owner = 0;
    uint32_t index = 0;  ///< the projectile's; 0 for a jump pad and for an opened portal
    uint32_t profileId = 0;
    uint32_t epoch = 0;
    uint32_t group = 0;            ///< tells the owner's weapons of one kind apart; never 0
    uint64_t revision = 0;         ///< of the room, at the last change
    uint32_t eventVersion = 0;     ///< 0 before the first event
    uint32_t projectileIndex = 0;  ///< kept when a portal opens
    bool opened = false;
    engine::Color color = engine::Color::White;
    WeaponKey weapon = WeaponKey::None;
    int32_t slot = 0;  ///< which portal of the pair
    int32_t attackId = 0;
    int32_t variant = 0;
    std::vector<engine::Vector3> creation;
    std::vector<engine::Vector3> event;
    double eventTime = 0;  ///< server time

    // The owner's last snapshot
    engine::Vector3 position{0};
    engine::Quaternion rotation = engine::Identity;
    engine::Vector3 velocity{0};
    engine::Vector3 angularVelocity{0};
    bool moving = false;
    bool hasSnapshot = false;
    float remainingLifetime = -1;        ///< at snapshotTime; -1 for no limit
    double snapshotTime = 0;             ///< without a snapshot, the time of the creation or the last event
    std::vector<engine::Vector3> extra;  ///< in groups of four: a molotov's flames, a rocket that tumbles
    bool hasView = false;
    bool modelVisible = false;
    engine::Vector3 viewPosition{0};
    engine::Quaternion viewRotation = engine::Identity;

    // Not on the wire
    bool isReplay = false;    ///< the state came with the replay for a late joiner
    int32_t toldBounces = 0;  ///< on the server

    Key GetKey() const { return {owner, index, weapon, slot}; }
    RoomWeaponProfile::Key ProfileKey() const { return {owner, profileId}; }
    void NetworkSerialize(engine::NetworkSerializer& wire);
};
