// The skins of the weapons, from WeaponSkins.json.
#pragma once

#include "game/skins/WeaponSkinData.h"

#include <array>

namespace WeaponSkins {

/// Registers them. Throws, naming the row, when the table is wrong.
void Register();

/// All skins of a weapon. "Standard" comes first: its index is what the network sends when no skin is chosen.
std::vector<WeaponSkinDataReferences> Of(WeaponKey weapon);

/// Of the weapon's body and its details.
std::array<engine::Color, 2> StandardColors(WeaponKey weapon);

}  // namespace WeaponSkins
