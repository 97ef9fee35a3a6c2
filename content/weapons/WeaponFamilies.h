// The weapons, family by family: each is a file in families/.
#pragma once

#include "content/weapons/WeaponDesign.h"

namespace WeaponFamilies {

using Family = std::vector<WeaponDesign>();

Family Rifles, Handguns, Shotguns, HeavyGuns, SportingGuns, EnergyGuns, MeleeWeapons, Grenades, Gadgets;

/// In the order in which the catalogue shows them.
inline Family* const all[] = {Rifles,     Handguns,     Shotguns, HeavyGuns, SportingGuns,
                              EnergyGuns, MeleeWeapons, Grenades, Gadgets};

}  // namespace WeaponFamilies
