// The skins of the weapons, from WeaponSkins.json.
#pragma once

#include "game/skins/WeaponSkinData.h"

#include <array>

namespace WeaponSkins {

/// Makes them known to the game. Throws, naming the row, when the table is wrong.
void Register();

/// All skins of a weapon. "Standard" comes first: its place is the one that the network sends for no choice.
std::vector<WeaponSkinDataReferences> Of(WeaponKey weapon);

/// Of the weapon's body and its details.
std::array<engine::Color, 2> StandardColors(WeaponKey weapon);

}  // namespace WeaponSkins
