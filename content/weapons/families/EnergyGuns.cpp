// Guns that shoot plasma, beams and frost.
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/WeaponFamilies.h"
#include "game/weapons/core/data/GunData.h"

using namespace engine;

std::vector<WeaponDesign> WeaponFamilies::EnergyGuns() {
    return {
        {
            .key = WeaponKey::ExoGun,
            .category = WeaponCategory::Main,
            .data = MakeData<ExogunData>(WeaponButtons::aims),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::ExoGun(),
        },
        {
            .key = WeaponKey::EnergyRifle,
            .category = WeaponCategory::Main,
            .data = MakeData<GunData>(WeaponButtons::aimsWithoutReload),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::EnergyRifle(),
        },
        {
            .key = WeaponKey::FreezeRay,
            .category = WeaponCategory::Secondary,
            .data = MakeData<FreezeRayData>(WeaponButtons::aims),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::FreezeRay(),
        },
    };
}
