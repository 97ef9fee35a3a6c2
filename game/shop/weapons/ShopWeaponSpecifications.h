// Computes the localised stat rows that the shop lists for a weapon.
#pragma once

#include "game/base/terms/WeaponKey.h"
#include "game/weapons/core/data/WeaponSpecifications.h"

struct WeaponData;

namespace Shop::ShopWeaponSpecifications {

WeaponSpecificationsData Collect(WeaponKey key, const WeaponData& weapon);

std::string Number(float value, std::string_view format = "0.#");
std::string Metres(float value);
std::string Seconds(float value);
/// From an empty magazine to a full one, in seconds.
float EmptyReloadTime(const WeaponData& weapon, const WSettings::Recharge& recharge, const WSettings::Ammo& ammo);

}  // namespace Shop::ShopWeaponSpecifications
