/*
 * Groups weapons into the four loadout slots and gives access to them by category or as one list.
 */
#include "game/weapons/core/WeaponSet.h"

bool WeaponSet::IsComplete() const {
    return !main.empty() && !secondary.empty() && !closeCombat.empty() && !utility.empty();
}

// The pointer leads into this set, so it is valid only as long as the set itself.
const WeaponItems* WeaponSet::GetCategory(WeaponCategory category) const {
    switch (category) {
        case WeaponCategory::Main: return &main;
        case WeaponCategory::Secondary: return &secondary;
        case WeaponCategory::CloseCombat: return &closeCombat;
        case WeaponCategory::Utility: return &utility;
    }
    engine::Log::Error("An action has not been assigned to category {}", category);
    return nullptr;
}

// Copies the pointers, not the items: changing an item through the result changes it in the set
// too.
WeaponItems WeaponSet::All() const {
    WeaponItems all;
    for (const WeaponItems* items : {&main, &secondary, &closeCombat, &utility}) {
        all.insert(all.end(), items->begin(), items->end());
    }
    return all;
}

std::string WeaponSet::ToString() const {
    return fmt::format("Main = {}, Secondary = {}, CloseCombat = {}, Utility = {}", Count(main), Count(secondary),
                       Count(closeCombat), Count(utility));
}
