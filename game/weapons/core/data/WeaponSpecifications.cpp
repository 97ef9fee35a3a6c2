/*
 * Turns the settings of a weapon into rows of a name and a value for display. The row for the
 * timings comes first, then the blocks are visited in their stored order, and the overload of
 * AddRows that fits the type of a block decides what it adds. WeaponData::Specifications starts
 * from these rows and passes the same list on to CollectSpecifications. The two older records
 * build their rows directly, with fixed English names.
 */
#include "game/weapons/core/data/WeaponSpecifications.h"

#include "engine/math/Rounding.h"
#include "game/localisation/LocalizationManager.h"
#include "game/weapons/core/data/WeaponData.h"

namespace {

std::string Text(std::string_view key) { return LocalizationManager::GetText(key); }

void AddRows(const WSettings::Damage& damage, WeaponSpecificationsData& rows) {
    rows.push_back({Text("Damage"), std::to_string(damage.dmg)});
    if (damage.dmgCritMultiplier > 0)
        rows.push_back({Text("CritDamage"), fmt::format("x{}", damage.dmgCritMultiplier)});
}

void AddRows(const WSettings::Ammo& ammo, WeaponSpecificationsData& rows) {
    std::string value = std::to_string(ammo.capacity);
    // A capacity of 30 with a reserve of 90 reads "30/90"; without a reserve it is just "30".
    if (ammo.reserve > 0) value += fmt::format("/{}", ammo.reserve);
    rows.push_back({Text("Ammo"), value});
}

/// The other blocks add no rows.
void AddRows(const auto&, WeaponSpecificationsData&) {}

}  // namespace

WeaponSpecificationsData GetSpecifications(const WeaponSettings& settings) {
    WeaponSpecificationsData rows;
    if (settings.timeBetweenAttack > 0) {
        // A full cycle is the delay plus the pause: 0.1 s and 0.4 s give 1 / 0.5 = 2 attacks per
        // second.
        float perSecond = 1 / (settings.timeBetweenAttack + settings.timeAttackDelay);
        rows.push_back({Text("Attack_Speed"), fmt::format("{}/{}", engine::RoundToEven(perSecond, 1), Text("sec"))});
    }
    for (const auto& setting : settings.settings) {
        // The overloads for Damage and Ammo win over the generic one, so a new kind of block shows
        // nothing until it gets its own overload above.
        std::visit([&](const auto& block) { AddRows(block, rows); }, setting);
    }
    return rows;
}

WeaponSpecificationsData WeaponData::Specifications() const {
    WeaponSpecificationsData rows = GetSpecifications(settings);
    CollectSpecifications(rows);
    return rows;
}

WeaponSpecificationsData GetSpecifications(const GunSettingsOld& settings) {
    const float reload = settings.timeRecharge + settings.timeOfEndRecharge;
    if (reload <= 0) return {};
    return {{"Reload Time", fmt::format("{}", reload)}};
}

WeaponSpecificationsData GetSpecifications(const WeaponSettingsOld& settings) {
    // Rounded up to whole attacks: a pause of 0.3 s gives 3.33, shown as 4. Without a pause the
    // rate is 1, which also avoids a division by zero.
    const float rate = settings.timeBetweenAttack > 0 ? std::ceil(1 / settings.timeBetweenAttack) : 1;
    // Critical damage is an amount here, not a factor: 40 damage with a multiplier of 1.5 shows
    // 60.
    return {{"Damage", std::to_string(settings.dmg)},
            {"Crit Damage", std::to_string(engine::ToWhole<int>(settings.dmgCritMultiplier * float(settings.dmg)))},
            {"Rate of Attack", std::to_string(engine::ToWhole<int>(rate))}};
}
