// Rifles: automatic, in bursts, and for snipers.
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/WeaponFamilies.h"
#include "game/weapons/core/data/GunData.h"

using namespace engine;

std::vector<WeaponDesign> WeaponFamilies::Rifles() {
    return {
        {
            .key = WeaponKey::SCAR,
            .category = WeaponCategory::Main,
            .data = MakeData<GunData>(WeaponButtons::aims),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::StandardGun(),
        },
        {
            .key = WeaponKey::M16,
            .category = WeaponCategory::Main,
            .data = MakeData<GunRifleData>(WeaponButtons::aims),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::StandardGun(),
        },
        {
            .key = WeaponKey::AWP,
            .category = WeaponCategory::Main,
            .data = MakeData<GunAWPData>(WeaponButtons::aims),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::SniperRifle(),
        },
    };
}
