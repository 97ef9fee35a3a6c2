// The weapon catalogue: which weapons there are, in which slot, and what each is made of. Its numbers are in
// Balance.json, its skins in WeaponSkins.json.
#pragma once

#include "game/weapons/core/WeaponSet.h"

namespace WeaponCatalogue {

/// Registers every weapon, and the catalogue as the asset "WeaponStorege". Throws, naming the place, when a table is
/// wrong.
void Register();
/// All that are registered, without their pictures. The numbers are the built-in ones.
const WeaponItems& Items();
/// The weapon's numbers, which a host may have changed. Built-in ones until the catalogue is loaded.
const WeaponData& DataOf(WeaponKey weapon);

}  // namespace WeaponCatalogue
