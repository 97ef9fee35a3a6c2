// Weapons by the slots of the loadout.
#pragma once

#include "game/weapons/core/WeaponItem.h"

using WeaponItems = std::vector<std::shared_ptr<WeaponItem>>;

struct WeaponSet {
    WeaponItems main;
    WeaponItems secondary;
    WeaponItems closeCombat;
    WeaponItems utility;

    /// Every slot has a choice.
    bool IsComplete() const;
    /// Null, with an error logged, for an invalid category.
    const WeaponItems* GetCategory(WeaponCategory category) const;
    /// Category by category.
    WeaponItems All() const;
    /// -1 for a category that the set doesn't have.
    static int Count(const WeaponItems& items) { return items.empty() ? -1 : int(items.size()); }
    std::string ToString() const;
};
