// Pistols and their like.
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/WeaponFamilies.h"
#include "game/weapons/core/data/GunData.h"

using namespace engine;

std::vector<WeaponDesign> WeaponFamilies::Handguns() {
    return {
        {
            .key = WeaponKey::P226,
            .category = WeaponCategory::Secondary,
            .data = MakeData<GunData>(WeaponButtons::aims),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::StandardGun(),
        },
        {
            .key = WeaponKey::Revolver,
            .category = WeaponCategory::Secondary,
            .data = MakeData<GunRevolverData>(WeaponButtons::aims),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::StandardGun(),
        },
        {
            .key = WeaponKey::Uzi,
            .category = WeaponCategory::Secondary,
            .data = MakeData<GunData>(WeaponButtons::aims),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::StandardGun(),
        },
    };
}
