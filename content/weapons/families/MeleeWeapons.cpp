// What strikes and cuts.
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/WeaponFamilies.h"
#include "game/weapons/core/data/MeleeData.h"

using namespace engine;

std::vector<WeaponDesign> WeaponFamilies::MeleeWeapons() {
    return {
        {
            .key = WeaponKey::Fists,
            .category = WeaponCategory::CloseCombat,
            .data = MakeData<MeleeStandardData>(WeaponButtons::oneAttack),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::Melee(),
        },
        {
            .key = WeaponKey::Knife,
            .category = WeaponCategory::CloseCombat,
            .data = MakeData<KnifeData>(WeaponButtons::twoAttacks),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::Melee(),
        },
        {
            .key = WeaponKey::Scythe,
            .category = WeaponCategory::CloseCombat,
            .data = MakeData<ScytheData>(WeaponButtons::twoAttacks),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::Melee(),
        },
        {
            .key = WeaponKey::Chainsaw,
            .category = WeaponCategory::CloseCombat,
            .data = MakeData<ChainsawData>(WeaponButtons::twoAttacks),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::Chainsaw(),
        },
    };
}
