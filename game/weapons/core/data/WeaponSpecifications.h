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

// The records from before the blocks of settings. Their rows are not translated.

struct GunSettingsOld {
    float timeRecharge = 0;
    float timeOfEndRecharge = 0;
    int32_t magazineCapacity = 0;
    int32_t additionalBulletsCapacity = 0;
};

struct WeaponSettingsOld {
    int32_t dmg = 0;
    float dmgCritMultiplier = 0;
    float timePreparation = 0;
    float timeBetweenAttack = 0;
};

WeaponSpecificationsData GetSpecifications(const GunSettingsOld& settings);
WeaponSpecificationsData GetSpecifications(const WeaponSettingsOld& settings);
