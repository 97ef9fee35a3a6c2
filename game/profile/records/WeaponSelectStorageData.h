// Which skin each weapon wears.
#pragma once

#include "game/base/terms/WeaponId.h"

#include <boost/describe/class.hpp>

#include <map>
#include <optional>

struct WeaponUnlockedStorageData;

struct WeaponSelectStorageData {
    std::map<WeaponKey, std::string> selectedWeaponSkins{{WeaponKey::SCAR, "Standard"},
                                                         {WeaponKey::P226, "Standard"},
                                                         {WeaponKey::Fists, "Standard"},
                                                         {WeaponKey::Grenade, "Standard"}};

    /// The standard one when the weapon has no selection.
    std::string CurrentSkin(WeaponKey weapon) const;
    std::optional<std::string> TryGetCurrentSkin(WeaponKey weapon) const;
    /// Does not ask whether the skin is owned.
    void SetSelectSkin(const WeaponId& weapon) { selectedWeaponSkins[weapon.weaponKey] = weapon.skinKey; }
    void RemoveCurrentSkin(WeaponKey weapon) { selectedWeaponSkins.erase(weapon); }
    bool IsUsingSkin(const WeaponId& weapon) const { return TryGetCurrentSkin(weapon.weaponKey) == weapon.skinKey; }
    bool HasSkin(WeaponKey weapon) const { return selectedWeaponSkins.contains(weapon); }

    /// Gives every owned weapon whose selection is missing or not owned the standard skin, else its first owned one.
    void SynchronizeUnlockedSkins(const WeaponUnlockedStorageData& unlocked);
};
BOOST_DESCRIBE_STRUCT(WeaponSelectStorageData, (), (selectedWeaponSkins))
