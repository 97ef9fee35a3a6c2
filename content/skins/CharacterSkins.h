// The character skins, from CharacterSkins.json.
#pragma once

namespace CharacterSkins {

/// Makes them known to the game, and their catalogue as the asset "CharacterSkinsStorage". Throws, naming the skin,
/// when the table is wrong.
void Register();

}  // namespace CharacterSkins
