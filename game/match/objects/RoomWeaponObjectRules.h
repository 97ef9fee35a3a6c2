// Server-side validation of a client's attacks and room objects. Other clients read the vectors by index, so the counts
// here are what keeps them safe. None of the checks throws.
#pragma once

#include "game/match/objects/RoomWeaponObjectState.h"

#include <span>

class RoomWeaponObjectRules {
public:
    using Array = std::span<const engine::Vector3>;

    static constexpr size_t MaxProfiles = 64;  ///< of one owner; all weapons in all skins need fewer
    static constexpr size_t MaxObjectsPerOwner = 512;
    static constexpr size_t MaxRoomObjects = 4096;
    static constexpr size_t MaxConfigLength = 131072;        ///< in UTF-16 units, as on the wire
    static constexpr size_t MaxOwnerConfigLength = 1048576;  ///< all configs of one owner
    static constexpr size_t MaxFlames = 256;

    static bool Finite(float value);
    static bool Vector(const engine::Vector3& vector);
    /// Finite, and no longer than 1,000,000.
    static bool Spatial(const engine::Vector3& vector);
    static bool Rotation(const engine::Quaternion& rotation);
    static bool Vectors(Array vectors, size_t maxCount);

    static bool Profile(const RoomWeaponProfile& profile);
    static bool Creation(WeaponKey weapon, uint32_t index, Array vectors, const engine::Color& color);
    static bool Attack(WeaponKey weapon, uint32_t index, Array vectors);
    static bool Event(WeaponKey weapon, Array vectors);
    static bool Snapshot(const RoomWeaponObjectState& state);
};
