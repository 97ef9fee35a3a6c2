#include "game/match/players/WeaponLimits.h"

#include "engine/math/Rounding.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/weapons/core/Attack.h"
#include "game/weapons/core/balance/WeaponBalanceConfig.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/core/data/MeleeData.h"
#include "game/weapons/core/data/ProjectileData.h"

#include <map>

using namespace engine;

namespace {

constexpr int32_t endlessRounds = 1'000'000;  ///< attacks, for a weapon without ammunition
constexpr float longestCharge = 5;  ///< in seconds, for an attack and a reload, so that another weapon can follow

std::map<WeaponKey, WeaponLimits>& All() {
    static auto& limits = *new std::map<WeaponKey, WeaponLimits>;
    return limits;
}

/// Its lowest and highest value. Tangents can lead beyond the keys.
std::pair<float, float> RangeOf(const WSettings::DamageFalloff* falloff) {
    if (!falloff) return {1, 1};
    constexpr int steps = 100;
    std::array<float, steps + 1> values;
    for (int step = 0; step <= steps; ++step) {
        values[size_t(step)] = falloff->damageFalloffCurve.Evaluate(falloff->LastDistance() * float(step) / steps);
    }
    const auto [least, most] = std::ranges::minmax(values);
    return {least, most};
}

/// How often something that goes on for so long hurts.
int32_t TicksIn(float seconds, float tick) { return ToWhole<int32_t>(seconds / tick + 1); }

/// What a drawn string or a bounce makes of a shot. Each time it is rounded.
float Raised(float damage, float multiplier) { return std::ceil(damage * std::max(multiplier, 1.f)); }

/// These fire with each press of the button, which is quicker than their pause.
bool IsAsQuickAsTheFinger(WeaponKey weapon) {
    using enum WeaponKey;
    return weapon == P226 || weapon == SawedOff || weapon == PortalGun;
}

/// The shortest time from one attack to the next. Putting a weapon away and drawing it again cuts its pause short.
float IntervalOf(const WeaponItem& weapon) {
    constexpr float quickestPress = 1.f / 15;
    if (IsAsQuickAsTheFinger(weapon.key)) return quickestPress;
    const WeaponData& data = *weapon.weaponData;
    const float interval = std::min(data.settings.timeBetweenAttack, data.settings.timePreparation);
    if (const auto* rifle = dynamic_cast<const GunRifleData*>(&data)) {
        return interval / float(std::max(rifle->numberOfShotsInQueue, 1));
    }
    if (const auto* revolver = dynamic_cast<const GunRevolverData*>(&data)) {
        return std::min(interval, revolver->heavyFireShotDelay);
    }
    if (const auto* scythe = dynamic_cast<const ScytheData*>(&data)) {
        return std::min(interval, std::max(scythe->abilityCooldownTime, quickestPress) / 2);  // it dashes between blows
    }
    // The chainsaw also reports the end of a run.
    return dynamic_cast<const ChainsawData*>(&data) ? interval / 2 : interval;
}

/// The part of the quickest reload that each round has.
float ReloadOf(const WeaponSettings& settings, float interval) {
    const auto* ammo = settings.GetSetting<WSettings::Ammo>();
    const auto* recharge = settings.GetSetting<WSettings::Recharge>();
    if (!ammo || !recharge || recharge->times.empty()) return 0;
    const auto quickest = std::ranges::min_element(recharge->times, {}, &WSettings::Recharge::Duration::preReload);
    return std::min(quickest->preReload, longestCharge - interval) / float(std::max(ammo->capacity, 1));
}

WeaponLimits LimitsOf(const WeaponItem& weapon) {
    const WeaponData& data = *weapon.weaponData;
    const WeaponSettings& settings = data.settings;
    const auto* damage = settings.GetSetting<WSettings::Damage>();
    const auto* ammo = settings.GetSetting<WSettings::Ammo>();
    const auto* saw = dynamic_cast<const ChainsawData*>(&data);
    const bool hasRounds = ammo && !saw;  // the saw has fuel, which comes back
    const bool flies = NetworkRoom::IsRoomWeapon(weapon.key);
    const float interval = std::min(IntervalOf(weapon), longestCharge);

    WeaponLimits limits{.hitsFirst = !flies && dynamic_cast<const GunData*>(&data),
                        .interval = interval,
                        .reload = ReloadOf(settings, interval),
                        .capacity = hasRounds ? std::min(ammo->capacity, endlessRounds) : endlessRounds,
                        .reserve = hasRounds ? std::min(ammo->reserve, endlessRounds) : 0,
                        .balance = WeaponBalanceConfig::Export(weapon.key, data)};
    // Those of the life before may still be on their way.
    if (flies) limits.pending = 2 * (limits.capacity + limits.reserve);

    float shot = damage ? float(damage->dmg) : 0, explosion = 0;
    if (const auto* pellets = settings.GetSetting<WSettings::PatternAttackCircle>()) {
        limits.hits = pellets->attackCount;
    }
    if (const auto* bow = dynamic_cast<const GunBowData*>(&data)) {
        shot = Raised(shot, bow->pullDamageMultiplier);
    } else if (const auto* slingshot = dynamic_cast<const GunSlingshotData*>(&data)) {
        shot = Raised(shot, slingshot->pullDamageMultiplier);
        for (int bounce = 0; bounce < slingshot->bouncesNumber; ++bounce) {
            shot = Raised(shot, slingshot->bounceDamageMultiplier);
        }
        limits.hits = limits.events = slingshot->bouncesNumber + 1;
    } else if (const auto* rocket = dynamic_cast<const RPGData*>(&data)) {
        explosion = float(rocket->explosionDamage);  // the struck body takes both in one hit
        limits.push = rocket->blastKnockBackPower;
    } else if (const auto* launcher = dynamic_cast<const GrenadeLauncherData*>(&data)) {
        limits.push = launcher->blastKnockBackPower;
    } else if (const auto* ray = dynamic_cast<const FreezeRayData*>(&data)) {
        limits.freeze = ray->freezeTime;
    } else if (const auto* mine = dynamic_cast<const SubspaceTripmineData*>(&data)) {
        limits.push = mine->tossPower;
        limits.events = 2;               // it locks in place, and explodes
        limits.pending = endlessRounds;  // it waits for its victim
    } else if (saw) {
        limits.hits = TicksIn(ammo ? float(ammo->capacity) / saw->ammoConsumption : 0, saw->damageTickRate);
    } else if (const auto* bottle = dynamic_cast<const MolotovData*>(&data)) {
        limits.hits = TicksIn(bottle->flameSettings.burningTime, bottle->flameSettings.damageTickTime);
        limits.flames = bottle->flameSettings.count;
    }
    limits.isPiercing = dynamic_cast<const MeleeData*>(&data) || dynamic_cast<const GunAWPData*>(&data) ||
                        dynamic_cast<const ExogunData*>(&data) || dynamic_cast<const RPGData*>(&data) ||
                        dynamic_cast<const GrenadeLauncherData*>(&data) || dynamic_cast<const ProjectileData*>(&data);

    const float most = damage ? shot * std::max(damage->dmgCritMultiplier, 1.f) + explosion : 0;
    const auto [leastShare, mostShare] = RangeOf(settings.GetSetting<WSettings::DamageFalloff>());
    limits.damage = most * std::max(mostShare, 1.f);
    if (damage && (limits.push > 0 || limits.freeze > 0)) {
        const float leastPart = std::min(damage->dmgCritMultiplier, WeaponSpace::Attack::dmgResistCoeff);
        limits.leastHarm = (explosion > 0 ? explosion : shot) * leastShare * leastPart;
    }
    return limits;
}

}  // namespace

const WeaponLimits* WeaponLimits::Of(WeaponKey weapon) {
    const auto limits = All().find(weapon);
    return limits == All().end() ? nullptr : &limits->second;
}

void WeaponLimits::Apply(WeaponItems weapons, const std::string& remoteBalance) {
    if (!remoteBalance.empty()) {
        for (auto& weapon : weapons) weapon = weapon->CreateRuntimeCopy();
        WeaponBalanceConfig::PrepareImport(weapons, remoteBalance)();
    }
    All().clear();
    for (const auto& weapon : weapons) All()[weapon->key] = LimitsOf(*weapon);
}
