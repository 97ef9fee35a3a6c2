// What is thrown and then goes off.
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/WeaponFamilies.h"
#include "game/weapons/core/data/ProjectileData.h"

using namespace engine;

std::vector<WeaponDesign> WeaponFamilies::Grenades() {
    return {
        {
            .key = WeaponKey::Grenade,
            .category = WeaponCategory::Utility,
            .data = MakeData<GrenadeData>(WeaponButtons::twoAttacks),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::Grenade(),
        },
        {
            .key = WeaponKey::SmokeGrenade,
            .category = WeaponCategory::Utility,
            .data = MakeData<SmokeGrenadeData>(WeaponButtons::twoAttacks),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::SmokeGrenade(),
        },
        {
            .key = WeaponKey::FlashGrenade,
            .category = WeaponCategory::Utility,
            .data = MakeData<FlashGrenadeData>(WeaponButtons::twoAttacks),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::FlashGrenade(),
        },
        {
            .key = WeaponKey::Molotov,
            .category = WeaponCategory::Utility,
            .data = MakeData<MolotovData>(WeaponButtons::twoAttacks),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::Molotov(),
        },
    };
}
