// A weapon with one of its skins: what players own, equip and are rewarded with.
#pragma once

#include "game/base/terms/WeaponKey.h"

#include <compare>
#include <string>
#include <string_view>

/// Saves hold it as text, "M16 | Standard", also as the key of a map.
struct WeaponId {
    WeaponKey weaponKey = WeaponKey::None;
    std::string skinKey;

    std::string ToString() const;
    /// Accepts the weapon's name (case-insensitive) or number. Throws a JsonValueError quoting the text.
    static WeaponId Parse(std::string_view text);
    /// By name (case-insensitive) or by number; a number is accepted even if no weapon has it (yet).
    static std::optional<WeaponKey> TryParseKey(std::string_view text);

    auto operator<=>(const WeaponId&) const = default;
};

/// The network form of the pair: the skin is an index into the weapon's list.
struct WeaponIdIndex {
    WeaponKey weaponKey = WeaponKey::None;
    int32_t skinIndex = 0;

    std::string ToString() const;  ///< for the log only
};
