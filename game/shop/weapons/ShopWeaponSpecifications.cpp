/*
 * Turns a weapon's data into labelled rows of text for the shop. Collect fills a Sheet by calling
 * its Add methods in the order in which the rows appear. These find out what applies by casting
 * the data to concrete types and by looking up settings blocks, and leave out what a weapon lacks.
 * Formatting goes through the small text helpers, and EmptyReloadTime works out a full reload from
 * the separate reload steps.
 */
#include "game/shop/weapons/ShopWeaponSpecifications.h"

#include "engine/math/Rounding.h"
#include "engine/text/Numbers.h"
#include "game/localisation/LocalizationManager.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/core/data/MeleeData.h"
#include "game/weapons/core/data/ProjectileData.h"

namespace Shop::ShopWeaponSpecifications {

using namespace WSettings;
using enum WeaponKey;

namespace {

std::string Text(std::string_view key) { return LocalizationManager::GetText(key); }
std::string Percent(float share) { return Number(share * 100) + "%"; }
// A period of 0.5 gives 2 per second. Callers check that the period is above zero, here and for
// PerMinute.
std::string PerSecond(float period) { return Number(1 / period) + "/" + Text("sec"); }
std::string PerMinute(float period) { return Number(60 / period, "0") + "/" + Text("ShopStat_Minute"); }
// Leaves out the end phase, which EmptyReloadTime adds separately for pump guns.
float Length(const Recharge::Duration& reload) { return reload.preReload + reload.postReload; }

/// Each Add method appends one group of rows, or nothing if the weapon lacks those settings.
struct Sheet {
    const WeaponKey key;
    const WeaponData& weapon;
    WeaponSpecificationsData rows = {};

    template <class Kind>
    const Kind* As() const {
        // Gives null for another type but also matches derived types, so the order of the branches
        // in the methods below can matter.
        return dynamic_cast<const Kind*>(&weapon);
    }
    template <class Block>
    const Block* Setting() const {
        return weapon.settings.GetSetting<Block>();
    }
    // The portal gun is left out by key, so it gets no fire rate or reload row and its ammo is not
    // labelled as a magazine.
    bool IsGun() const { return As<GunData>() && key != PortalGun; }
    // For these weapons the basic damage is the explosion's. The RPG is not among them, because it
    // has separate values for the direct hit and the explosion.
    bool IsBlast() const {
        return As<GrenadeData>() || As<SubspaceTripmineData>() || As<ExogunData>() || As<GrenadeLauncherData>();
    }
    float ChargeMultiplier() const {
        if (auto* bow = As<GunBowData>()) return bow->pullDamageMultiplier;
        if (auto* slingshot = As<GunSlingshotData>()) return slingshot->pullDamageMultiplier;
        // A multiplier of 1 also tells AddDamage that there are no charge rows to add.
        return 1;
    }

    void Add(std::string_view label, std::string value) { rows.push_back({Text(label), std::move(value)}); }
    void AddEffect(std::string_view effect) { Add("ShopStat_Effect", Text(effect)); }
    void AddBlastRadius(float radius) { Add("ShopStat_BlastRadius", Metres(radius)); }

    void AddDamage() {
        const auto* setting = Setting<WSettings::Damage>();
        if (!setting || setting->dmg <= 0) return;
        const float damage = float(setting->dmg), critical = setting->dmgCritMultiplier;
        const auto* molotov = As<MolotovData>();
        if (molotov && molotov->flameSettings.damageTickTime > 0) {
            // The damage is dealt per tick, so dividing by the tick time gives damage per second:
            // 5 every 0.5 seconds makes 10. The check above rules out a division by zero.
            Add("ShopStat_FireDamage", Number(damage / molotov->flameSettings.damageTickTime));
        } else if (As<RPGData>()) {
            Add("ShopStat_DirectDamage", Number(damage));
        } else {
            Add(IsBlast() ? "ShopStat_ExplosionDamage" : "Damage", Number(damage));
        }

        // Melee weapons are excluded because AddMeleeKind uses the same multiplier for their
        // strong attack. Of the blast weapons, the exogun alone keeps it: with damage 40 and
        // multiplier 1.5 it shows 40 for the explosion and 60 for a direct hit.
        const bool hasCritical = critical > 1 && (!IsBlast() || As<ExogunData>()) && !molotov && !As<MeleeData>();
        const char* label = As<RPGData>() ? "ShopStat_DirectCritDamage" : "CritDamage";
        if (hasCritical) Add(As<ExogunData>() ? "ShopStat_DirectDamage" : label, Number(critical * damage));

        if (ChargeMultiplier() == 1) return;
        // Rounded before the critical multiplier is applied. Damage 45 with a charge multiplier of
        // 1.25 gives 56.25, shown as 56, and a critical multiplier of 2 then gives 112 rather than
        // 112.5.
        const float charged = engine::RoundToEven(ChargeMultiplier() * damage);
        Add("ShopStat_ChargeDamage", Number(charged));
        if (hasCritical) Add("ShopStat_ChargeCritDamage", Number(critical * charged));
    }

    void AddPellets() {
        const auto* pattern = Setting<PatternAttackCircle>();
        // A single projectile is the normal case and gets no row.
        if (pattern && pattern->attackCount > 1) Add("ShopStat_PelletCount", Number(float(pattern->attackCount)));
    }

    void AddGunKind() {
        if (auto* rpg = As<RPGData>()) {
            // The blast has its own damage field; AddDamage has already listed the direct hit.
            Add("ShopStat_ExplosionDamage", Number(float(rpg->explosionDamage)));
            AddBlastRadius(rpg->explodeRadius);
        } else if (auto* exogun = As<ExogunData>()) {
            AddBlastRadius(exogun->explodeRadius);
        } else if (auto* launcher = As<GrenadeLauncherData>()) {
            AddBlastRadius(launcher->explodeRadius);
        } else if (auto* bow = As<GunBowData>()) {
            Add("ShopStat_ChargeTime", Seconds(bow->pullTime));
        } else if (auto* slingshot = As<GunSlingshotData>()) {
            Add("ShopStat_ChargeTime", Seconds(slingshot->pullTime));
            if (slingshot->bouncesNumber >= 1) Add("ShopStat_Bounces", Number(float(slingshot->bouncesNumber)));
        } else if (auto* ray = As<FreezeRayData>()) {
            Add("ShopStat_FreezeTime", Seconds(ray->freezeTime));
        }
    }

    void AddMeleeKind() {
        const auto* damage = Setting<WSettings::Damage>();
        // Here the critical multiplier gives the strength of the second attack: damage 20 with
        // multiplier 2 makes 40. Without a damage block the rows that use it are skipped.
        const float strong = damage ? damage->dmgCritMultiplier * float(damage->dmg) : 0;
        if (auto* knife = As<KnifeData>()) {
            if (damage) Add("ShopStat_AltDamage", Number(strong));
            Add("ShopStat_AbilityCooldown", Seconds(knife->altAttack.timeCooldown));
            Add("ShopStat_Movement", Percent(knife->speedMultiplier));
        } else if (auto* saw = As<ChainsawData>()) {
            // Despite its name, damageTickRate is used as the time between ticks: a strong damage
            // of 8 with 0.25 gives 32.
            if (damage && saw->damageTickRate > 0) Add("ShopStat_SawDamage", Number(strong / saw->damageTickRate));
            Add("ShopStat_SawMovement", Percent(saw->speedMultiplier));
        } else if (auto* scythe = As<ScytheData>()) {
            Add("ShopStat_DashDistance", Metres(scythe->distance));
            Add("ShopStat_AbilityCooldown", Seconds(scythe->abilityCooldownTime));
        }
    }

    void AddUtilityKind() {
        if (auto* grenade = As<GrenadeData>()) {
            AddBlastRadius(grenade->explodeRadius);
            Add("ShopStat_Fuse", Seconds(grenade->timeToExplosion));
        } else if (auto* mine = As<SubspaceTripmineData>()) {
            AddBlastRadius(mine->explodeRadius);
            Add("ShopStat_Arming", Seconds(mine->armingDuration));
        } else if (auto* smoke = As<SmokeGrenadeData>()) {
            AddEffect("ShopStat_Smoke");
            Add("ShopStat_Duration", Seconds(smoke->smokeTime));
            Add("ShopStat_Radius", Metres(smoke->smokeRadius));
        } else if (auto* flash = As<FlashGrenadeData>()) {
            AddEffect("ShopStat_Blind");
            Add("ShopStat_AfterContact", Seconds(flash->explodeTime));
        } else if (auto* molotov = As<MolotovData>()) {
            Add("ShopStat_BurningTime", Seconds(molotov->flameSettings.burningTime));
        } else if (auto* pad = As<JumpPadPlacerData>()) {
            AddEffect("ShopStat_Jump");
            Add("ShopStat_JumpHeight", Metres(pad->tossHeight));
        }
        // Both portal items are recognised by key, apart from the chain of type checks above.
        if (key == PortalGun) AddEffect("ShopStat_Portals");
        if (key == PortalGem) AddEffect("ShopStat_Teleport");
    }

    /// The range over which the damage drops.
    void AddFalloff() {
        const auto* falloff = Setting<DamageFalloff>();
        if (!falloff || IsBlast() || As<RPGData>()) return;
        const auto& keys = falloff->damageFalloffCurve.keys;
        std::optional<float> from;
        float to = 0;
        // Takes the start of the first falling segment and the end of the last one. Keys at 0, 20,
        // 50 and 80 with values 1, 1, 0.6 and 0.6 give 20–50. A curve that never falls leaves from
        // empty and adds no row.
        for (size_t i = 1; i < keys.size(); ++i) {
            if (keys[i].value >= keys[i - 1].value) continue;
            if (!from) from = keys[i - 1].time;
            to = keys[i].time;
        }
        if (from) Add("ShopStat_FalloffDistance", Number(*from) + "–" + Metres(to));
    }

    void AddReach() {
        if (const auto* reach = Setting<AttackDistance>(); reach && reach->distance > 0) {
            Add(As<JumpPadPlacerData>() ? "ShopStat_PlacementDistance" : "ShopStat_AttackDistance",
                Metres(reach->distance));
        }
        if (auto* melee = As<MeleeData>()) {
            // The attack reaches its radius beyond its distance: 1.5 and 0.5 make 2 metres.
            Add("ShopStat_MeleeReach", Metres(melee->meleeSettings.attackDistance + melee->meleeSettings.attackRadius));
        }
    }

    void AddRate() {
        if (!IsGun() && !As<MeleeData>()) return;
        // A hit-scan gun fires at once, but for the minigun.
        const bool isDelayed = !IsGun() || Setting<Ballistic>() || As<GunMinigunData>();
        const float pause = weapon.settings.timeBetweenAttack;
        // With a pause of 0.3 and a delay of 0.1, a melee weapon has a period of 0.4, or 2.5
        // attacks per second. A hit-scan gun ignores the delay and gets 0.3, or 200 shots per
        // minute.
        const float period = isDelayed ? pause + weapon.settings.timeAttackDelay : pause;
        if (auto* rifle = As<GunRifleData>()) {
            const float shots = float(rifle->numberOfShotsInQueue);
            // The interval counts once per shot, the last one included: a pause of 0.2 and 3 shots
            // at 0.1 take 0.5 seconds, which is 2 bursts per second.
            const float burst = pause + rifle->intervalBetweenShotsInQueue * shots;
            if (burst > 0) Add("ShopStat_BurstRate", PerSecond(burst));
            Add("ShopStat_BurstSize", Number(shots));
        } else if (period > 0) {
            IsGun() ? Add("ShopStat_FireRate", PerMinute(period)) : Add("Attack_Speed", PerSecond(period));
        }
    }

    void AddFireModes() {
        if (auto* revolver = As<GunRevolverData>(); revolver && revolver->heavyFireShotDelay > 0) {
            // Adds to the normal rate from AddRate instead of replacing it. The delay is the whole
            // period here, so 0.2 gives 300 per minute.
            Add("ShopStat_HipFireRate", PerMinute(revolver->heavyFireShotDelay));
        }
        if (auto* minigun = As<GunMinigunData>()) {
            Add("ShopStat_SpinUp", Seconds(minigun->warmingUpTime));
            Add("ShopStat_FiringMovement", Percent(minigun->speedAttaking));
        }
    }

    void AddAmmo() {
        const auto* ammo = Setting<WSettings::Ammo>();
        if (!ammo || ammo->capacity <= 0 || As<JumpPadPlacerData>()) return;
        // A gun with a reserve shows both numbers, such as 30 / 90. Other weapons show their
        // capacity alone, even if a reserve is set.
        const bool isPlain = !IsGun() || ammo->reserve < 1;
        const char* label = As<ChainsawData>() ? "ShopStat_Fuel" : "ShopStat_Uses";
        if (IsGun()) label = isPlain ? "ShopStat_Magazine" : "ShopStat_MagazineReserve";
        // Comes last, because a bow that counts as a gun has just been given a magazine label.
        if (As<GunBowData>()) label = "ShopStat_Arrows";
        Add(label, isPlain ? Number(float(ammo->capacity)) : fmt::format("{0} / {1}", ammo->capacity, ammo->reserve));
    }

    void AddReload() {
        const auto* ammo = Setting<WSettings::Ammo>();
        const auto* recharge = Setting<Recharge>();
        if (!IsGun() || !ammo || ammo->reserve <= 0 || !recharge || recharge->times.empty()) return;
        const bool hasTwoWays = recharge->times.size() > 1;
        // With two entries, the second is the ordinary reload and the first the one from empty.
        // The grenade launcher has them the other way round, which EmptyReloadTime mirrors.
        Add("ShopStat_Reload", Seconds(Length(recharge->times[hasTwoWays && !As<GrenadeLauncherData>() ? 1 : 0])));
        if (!hasTwoWays) return;
        Add(As<GunPumpData>() ? "ShopStat_FullReload" : "ShopStat_EmptyReload",
            Seconds(EmptyReloadTime(weapon, *recharge, *ammo)));
    }
};

}  // namespace

WeaponSpecificationsData Collect(WeaponKey key, const WeaponData& weapon) {
    Sheet sheet{key, weapon};
    sheet.AddDamage();
    sheet.AddPellets();
    sheet.AddGunKind();
    sheet.AddMeleeKind();
    sheet.AddUtilityKind();
    sheet.AddFalloff();
    sheet.AddReach();
    sheet.AddRate();
    sheet.AddFireModes();
    sheet.AddAmmo();
    sheet.AddReload();
    // The move is needed because a member of a local object is not moved implicitly on return;
    // without it the rows would be copied.
    return std::move(sheet.rows);
}

std::string Number(float value, std::string_view format) { return engine::FormatNumber(value, format); }
std::string Metres(float value) { return Number(value) + " " + Text("ShopStat_Metre"); }
std::string Seconds(float value) { return Number(value) + " " + Text("sec"); }

float EmptyReloadTime(const WeaponData& weapon, const Recharge& recharge, const WSettings::Ammo& ammo) {
    const auto& times = recharge.times;
    if (times.empty()) return 0;
    // Without a second entry, the launcher uses the first one at the end, like other weapons.
    if (times.size() > 1 && dynamic_cast<const GrenadeLauncherData*>(&weapon)) return Length(times[1]);
    if (times.size() > 1 && dynamic_cast<const GunPumpData*>(&weapon)) {
        // The first shell is covered by times[0], the further ones by times[1], and no more can be
        // loaded than the reserve holds. With capacity 6, reserve 4, lengths of 1 and 0.5 and an
        // end of 0.3, that is 0.3 + 1 + 3 × 0.5 = 2.8 seconds. An empty reserve would give -1
        // shells, hence the lower bound of 0.
        const int furtherShells = std::max(0, std::min(ammo.capacity, ammo.reserve) - 1);
        return times[1].end + Length(times[0]) + Length(times[1]) * float(furtherShells);
    }
    return Length(times[0]);
}

}  // namespace Shop::ShopWeaponSpecifications
