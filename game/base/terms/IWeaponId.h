// A weapon with one of its skins, whether the skin is named by its key or by its index.
#pragma once

#include "game/base/terms/WeaponId.h"

#include <variant>

using IWeaponId = std::variant<WeaponId, WeaponIdIndex>;

inline WeaponKey KeyOf(const IWeaponId& id) {
    return std::visit([](const auto& either) { return either.weaponKey; }, id);
}
inline std::string ToString(const IWeaponId& id) {
    return std::visit([](const auto& either) { return either.ToString(); }, id);
}
