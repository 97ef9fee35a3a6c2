/*
 * Checks the figures that the shop lists for a weapon. Each case fills a weapon data object by
 * hand and passes it with a WeaponKey and the rows it should give. Expect translates the label
 * keys and compares the rows with those that ShopWeaponSpecifications::Collect returns.
 */
#include "game/localisation/LocalizationManager.h"
#include "game/shop/weapons/ShopWeaponSpecifications.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/core/data/MeleeData.h"
#include "game/weapons/core/data/ProjectileData.h"
#include "tests/game/support/Stage.h"

namespace engine::test {

using enum WeaponKey;
using namespace WSettings;

class Specifications : public testing::Test {
protected:
    using Rows = std::vector<std::pair<std::string, std::string>>;  // label key and value

    static void Expect(WeaponKey key, const WeaponData& weapon, const Rows& expected) {
        // Whole vectors are compared, so a missing, extra or misplaced row fails as a wrong value
        // does. A mismatch does not end the test, and the key's name tells which weapon it was.
        Rows wanted, found;
        for (const auto& [name, value] : expected) wanted.emplace_back(LocalizationManager::GetText(name), value);
        for (const auto& [name, value] : Shop::ShopWeaponSpecifications::Collect(key, weapon))
            found.emplace_back(name, value);
        EXPECT_EQ(found, wanted) << EnumName(key);
    }

    Stage stage;
};

TEST_F(Specifications, OfGuns) {
    GunData gun;
    Expect(Uzi, gun, {});
    // The multiplier is 1 up to 10 m, falls to 0.5 at 30 m and then stays level, hence "10–30 m".
    // A single pellet gets no row, and 600/min is 60 / 0.1.
    gun.settings = {
        0, 0.05f, 0.1f, {PatternAttackCircle{1}, DamageFalloff{{{{0, 1}, {10, 1}, {30, 0.5f}, {50, 0.5f}}}}}};
    Expect(Uzi, gun, {{"ShopStat_FalloffDistance", "10–30 m"}, {"ShopStat_FireRate", "600/min"}});
    // The same timings now give 400/min, which is 60 / (0.05 + 0.1).
    gun.settings.AddSetting(Ballistic{});
    Expect(PaintballGun, gun, {{"ShopStat_FalloffDistance", "10–30 m"}, {"ShopStat_FireRate", "400/min"}});

    const Recharge reloads{{{.preReload = 1, .postReload = 1}, {.preReload = 0.25f, .postReload = 0.25f, .end = 0.1f}}};
    // Gives each data type the same settings, so that differences between the expected rows come
    // from the weapon and not from its numbers. Crit damage is 11 * 1.5 = 16.5.
    const auto loaded = [&]<class Data>(Data data) {
        data.settings.settings = {WSettings::Damage{11, 1.5f}, PatternAttackCircle{8}, WSettings::Ammo{6, 3}, reloads};
        return data;
    };
    const auto with = [](const char* reload, const char* name, const char* empty) {
        return Rows{{"Damage", "11"},
                    {"CritDamage", "16.5"},
                    {"ShopStat_PelletCount", "8"},
                    {"ShopStat_MagazineReserve", "6 / 3"},
                    {"ShopStat_Reload", reload},
                    {name, empty}};
    };
    // The second stage makes the plain reload, 0.25 + 0.25 = 0.5 s, and the first the empty one, 1
    // + 1 = 2 s.
    Expect(SawedOff, loaded(GunData()), with("0.5 s", "ShopStat_EmptyReload", "2 s"));
    // A full reload is six rounds of 0.5 s and the end of 0.1 s: 3.1 s.
    Expect(Remington870, loaded(GunPumpData()), with("0.5 s", "ShopStat_FullReload", "3.1 s"));
    // Here the stages change places: the first is the plain reload and the second the empty one.
    Expect(GrenadeLauncher, loaded(GrenadeLauncherData()),
           {{"ShopStat_ExplosionDamage", "11"},
            {"ShopStat_PelletCount", "8"},
            {"ShopStat_BlastRadius", "0 m"},
            {"ShopStat_MagazineReserve", "6 / 3"},
            {"ShopStat_Reload", "2 s"},
            {"ShopStat_EmptyReload", "0.5 s"}});

    GunBowData bow;
    // 35 * 1.5 is 52.5, which is listed as 52.
    bow.pullDamageMultiplier = 1.5f;
    bow.pullTime = 1;
    bow.settings.settings = {WSettings::Damage{35, 0}, WSettings::Ammo{1, 0}};
    Expect(
        Bow, bow,
        {{"Damage", "35"}, {"ShopStat_ChargeDamage", "52"}, {"ShopStat_ChargeTime", "1 s"}, {"ShopStat_Arrows", "1"}});
}

TEST_F(Specifications, OfBlastsFireAndBlades) {
    ExogunData exogun;
    exogun.explodeRadius = 2;
    exogun.settings.settings = {WSettings::Damage{20, 2}};
    Expect(ExoGun, exogun,
           {{"ShopStat_ExplosionDamage", "20"}, {"ShopStat_DirectDamage", "40"}, {"ShopStat_BlastRadius", "2 m"}});

    MolotovData molotov;
    molotov.flameSettings = {.burningTime = 6, .damageTickTime = 0.5f};
    molotov.settings.settings = {WSettings::Damage{8, 2}, WSettings::Ammo{2, 5}};
    Expect(Molotov, molotov, {{"ShopStat_FireDamage", "16"}, {"ShopStat_BurningTime", "6 s"}, {"ShopStat_Uses", "2"}});

    KnifeData knife;
    // Reach is the sum 1.5 + 0.5 = 2 m, and the speed below is 1 / (0.1 + 0.3) = 2.5 a second.
    knife.meleeSettings = {1.5f, 0.5f};
    knife.altAttack.timeCooldown = 3;
    knife.settings = {0, 0.1f, 0.3f, {WSettings::Damage{40, 2}}};
    Expect(Knife, knife,
           {{"Damage", "40"},
            {"ShopStat_AltDamage", "80"},
            {"ShopStat_AbilityCooldown", "3 s"},
            {"ShopStat_Movement", "120%"},
            {"ShopStat_MeleeReach", "2 m"},
            {"Attack_Speed", "2.5/s"}});
}

}  // namespace engine::test
