// The minigun and the launchers.
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/WeaponFamilies.h"
#include "game/weapons/core/data/GunData.h"

using namespace engine;

std::vector<WeaponDesign> WeaponFamilies::HeavyGuns() {
    return {
        {
            .key = WeaponKey::Minigun,
            .category = WeaponCategory::Main,
            .data = MakeData<GunMinigunData>(WeaponButtons::aims),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::Minigun(),
        },
        {
            .key = WeaponKey::GrenadeLauncher,
            .category = WeaponCategory::Main,
            .data = MakeData<GrenadeLauncherData>(WeaponButtons::aims),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::GrenadeLauncher(),
        },
        {
            .key = WeaponKey::RPG,
            .category = WeaponCategory::Main,
            .data = MakeData<RPGData>(WeaponButtons::aims),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::RocketLauncher(),
        },
    };
}
