// Weapons whose shots can be seen to fly: bow, slingshot and paintball gun.
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/WeaponFamilies.h"
#include "game/weapons/core/data/GunData.h"

using namespace engine;

namespace {

/// The balls take their colours from one end of the rainbow to the other.
std::shared_ptr<WeaponData> PaintballData() {
    std::vector<Gradient::ColorKey> colors;
    for (int i = 0; i <= 6; ++i) {
        Color color = Color::Hsv(float(i) / 7, 0.85f, 1);
        colors.push_back({float(i) / 6, {color.r, color.g, color.b}});
    }
    auto data = MakeData<GunPaintballData>(WeaponButtons::aims);
    data->color = {std::move(colors), {{0, 1}}};
    return data;
}

}  // namespace

std::vector<WeaponDesign> WeaponFamilies::SportingGuns() {
    return {
        {
            .key = WeaponKey::Bow,
            .category = WeaponCategory::Main,
            .data = MakeData<GunBowData>(WeaponButtons::twoAttacks),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::Bow(),
        },
        {
            .key = WeaponKey::Slingshot,
            .category = WeaponCategory::Secondary,
            .data = MakeData<GunSlingshotData>(WeaponButtons::draws),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::Slingshot(),
        },
        {
            .key = WeaponKey::PaintballGun,
            .category = WeaponCategory::Secondary,
            .data = PaintballData(),
            .owner = {},

            .bullets = {},

            .remote = RemoteDesigns::PaintballGun(),
        },
    };
}
