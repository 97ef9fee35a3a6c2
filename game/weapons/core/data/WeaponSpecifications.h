// What a weapon's settings say about it, as rows of a list.
#pragma once

#include "game/weapons/core/data/WeaponSettings.h"

#include <string>
#include <vector>

struct SpecificationsItemData {
    std::string name;  ///< in the player's language
    std::string value;

    bool operator==(const SpecificationsItemData&) const = default;
};

using WeaponSpecificationsData = std::vector<SpecificationsItemData>;

WeaponSpecificationsData GetSpecifications(const WeaponSettings& settings);
