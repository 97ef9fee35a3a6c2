#include "game/match/players/WeaponLimits.h"

#include "game/match/rooms/NetworkRoom.h"
#include "game/weapons/core/balance/WeaponBalanceConfig.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/core/data/MeleeData.h"
#include "game/weapons/core/data/ProjectileData.h"

#include <map>

using namespace engine;

namespace {

constexpr float longestFlight = 15;  ///< until a projectile has hit or is taken back, with a late line

std::map<WeaponKey, WeaponLimits>& All() {
    static auto& limits = *new std::map<WeaponKey, WeaponLimits>;
    return limits;
}

/// Its highest value. Tangents can lift it above the keys.
float Peak(const WSettings::DamageFalloff* falloff) {
    if (!falloff) return 1;
    constexpr int steps = 100;
    float peak = 0;
    for (int step = 0; step <= steps; ++step) {
        const float distance = falloff->LastDistance() * float(step) / steps;
        peak = std::max(peak, falloff->damageFalloffCurve.Evaluate(distance));
    }
    return peak;
}

/// What a drawn string or a bounce makes of a shot. Each time it is rounded.
float Raised(float damage, float multiplier) { return std::ceil(damage * std::max(multiplier, 1.f)); }

WeaponLimits LimitsOf(const WeaponItem& weapon) {
    const WeaponData& data = *weapon.weaponData;
    const WeaponSettings& settings = data.settings;
    WeaponLimits limits{.interval = settings.timeBetweenAttack,
                        .flight = NetworkRoom::IsRoomWeapon(weapon.key) ? longestFlight : 0,
                        .balance = WeaponBalanceConfig::Export(weapon.key, data)};
    const auto* damage = settings.GetSetting<WSettings::Damage>();
    float shot = damage ? float(damage->dmg) : 0, explosion = 0;
    int hitsPerAttack = 1;

    if (const auto* pellets = settings.GetSetting<WSettings::PatternAttackCircle>()) {
        hitsPerAttack = pellets->attackCount;
    }
    if (const auto* rifle = dynamic_cast<const GunRifleData*>(&data)) {
        hitsPerAttack = rifle->numberOfShotsInQueue;
    } else if (const auto* revolver = dynamic_cast<const GunRevolverData*>(&data)) {
        limits.interval = std::min(limits.interval, revolver->heavyFireShotDelay);
    } else if (const auto* bow = dynamic_cast<const GunBowData*>(&data)) {
        shot = Raised(shot, bow->pullDamageMultiplier);
    } else if (const auto* slingshot = dynamic_cast<const GunSlingshotData*>(&data)) {
        shot = Raised(shot, slingshot->pullDamageMultiplier);
        for (int bounce = 0; bounce < slingshot->bouncesNumber; ++bounce) {
            shot = Raised(shot, slingshot->bounceDamageMultiplier);
        }
    } else if (const auto* rocket = dynamic_cast<const RPGData*>(&data)) {
        explosion = float(rocket->explosionDamage);  // the struck body takes both in one hit
        limits.push = rocket->blastKnockBackPower;
    } else if (const auto* launcher = dynamic_cast<const GrenadeLauncherData*>(&data)) {
        limits.push = launcher->blastKnockBackPower;
    } else if (const auto* ray = dynamic_cast<const FreezeRayData*>(&data)) {
        limits.freeze = ray->freezeTime;
    } else if (const auto* mine = dynamic_cast<const SubspaceTripmineData*>(&data)) {
        limits.push = mine->tossPower;
    } else if (const auto* saw = dynamic_cast<const ChainsawData*>(&data)) {
        limits.interval = std::min(limits.interval, saw->damageTickRate);
    } else if (const auto* bottle = dynamic_cast<const MolotovData*>(&data)) {
        const auto* bottles = settings.GetSetting<WSettings::Ammo>();
        limits.interval = bottle->flameSettings.damageTickTime;
        limits.flight += bottle->flameSettings.burningTime;
        hitsPerAttack = 1 + (bottles ? bottles->capacity : 1);  // those of the life before may still burn
    }
    limits.isPiercing = dynamic_cast<const MeleeData*>(&data) || dynamic_cast<const GunAWPData*>(&data) ||
                        dynamic_cast<const ExogunData*>(&data) || limits.push > 0 ||
                        dynamic_cast<const ProjectileData*>(&data);

    const float most = damage ? shot * std::max(damage->dmgCritMultiplier, 1.f) + explosion : 0;
    limits.damage = most * std::max(Peak(settings.GetSetting<WSettings::DamageFalloff>()), 1.f);
    limits.perSecond = limits.damage * float(hitsPerAttack) / limits.interval;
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
