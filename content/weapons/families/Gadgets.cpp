// What changes the room: mines, jump pads and portals.
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/WeaponFamilies.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/core/data/ProjectileData.h"

using namespace engine;

std::vector<WeaponDesign> WeaponFamilies::Gadgets() {
    return {
        {
            .key = WeaponKey::SubspaceTripmine,
            .category = WeaponCategory::Utility,
            .data = MakeData<SubspaceTripmineData>(WeaponButtons::oneAttack),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::Tripmine(),
        },
        {
            .key = WeaponKey::JumpPadPlacer,
            .category = WeaponCategory::Utility,
            .data = MakeData<JumpPadPlacerData>(WeaponButtons::oneAttack),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::JumpPadPlacer(),
        },
        {
            .key = WeaponKey::PortalGun,
            .category = WeaponCategory::Utility,
            .data = MakeData<GunData>(WeaponButtons::twoAttacks),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::PortalGun(),
        },
        {
            .key = WeaponKey::PortalGem,
            .category = WeaponCategory::Utility,
            .data = MakeData<ThrowableProjectileData>(WeaponButtons::twoAttacks),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::PortalGem(),
        },
    };
}
