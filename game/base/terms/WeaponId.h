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
    /// Takes the weapon in any case or as its number. Raises a JsonValueError that quotes the text.
    static WeaponId Parse(std::string_view text);
    /// By name in any case, or by number, which stands for its key even when no weapon has it (yet).
    static std::optional<WeaponKey> TryParseKey(std::string_view text);

    auto operator<=>(const WeaponId&) const = default;
};

/// The same pair as it travels between players: the skin is its place in the weapon's list.
struct WeaponIdIndex {
    WeaponKey weaponKey = WeaponKey::None;
    int32_t skinIndex = 0;

    std::string ToString() const;  ///< for the log only
};
