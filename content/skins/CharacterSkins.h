// The character skins, from CharacterSkins.json.
#pragma once

namespace CharacterSkins {

/// Registers them, and their catalogue as the asset "CharacterSkinsStorage". Throws, naming the skin, when the table is
/// wrong.
void Register();

}  // namespace CharacterSkins
