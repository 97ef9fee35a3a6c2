// Guns that fire a spray of pellets.
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/WeaponFamilies.h"
#include "game/weapons/core/data/GunData.h"

using namespace engine;

std::vector<WeaponDesign> WeaponFamilies::Shotguns() {
    return {
        {
            .key = WeaponKey::Remington870,
            .category = WeaponCategory::Main,
            .data = MakeData<GunData>(WeaponButtons::aims),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::Shotgun(),
        },
        {
            .key = WeaponKey::SawedOff,
            .category = WeaponCategory::Secondary,
            .data = MakeData<GunData>(WeaponButtons::aims),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::Shotgun(),
        },
    };
}
