/*
 * Checks the data around weapons: the specification rows shown to players, the settings container
 * behind them and the period of a new player's bonus. The rows are localised text, so the first
 * test starts content, language and localisation before asking for them, while the settings test
 * needs none of that.
 */
#include "game/weapons/core/data/WeaponSpecifications.h"

#include "content/Content.h"
#include "engine/device/DeviceProfile.h"
#include "game/localisation/ProjectSdkLocalization.h"
#include "game/weapons/core/data/NewPlayerBonusData.h"
#include "tests/game/support/SdkLayer.h"

using namespace engine;

namespace {

TEST(WeaponSpecifications, NameWhatTheWeaponHas) {
    test::Frames frames;
    Content::Register();
    // Set before localisation is initialised, because the expected rows are in English.
    DeviceProfile::Current().language = "English";
    ProjectSdkLocalization::Initialize();
    ASSERT_TRUE(test::StartSdkLayer(frames));

    WeaponSettings settings{.timeAttackDelay = 0.05f};
    // A delay without a time between attacks gives no row.
    EXPECT_TRUE(GetSpecifications(settings).empty());
    // One attack takes 0.05 + 0.35 = 0.4 seconds, which gives 1 / 0.4 = 2.5 per second.
    settings.timeBetweenAttack = 0.35f;
    // Spread has no row of its own, so it is absent from the expected list.
    settings.AddSetting(WSettings::Spread{.value = 3});
    settings.AddSetting(WSettings::Damage{.dmg = 20, .dmgCritMultiplier = 1.5f});
    settings.AddSetting(WSettings::Ammo{.capacity = 30, .reserve = 90});
    using Row = SpecificationsItemData;
    EXPECT_THAT(GetSpecifications(settings),
                testing::ElementsAre(Row{"Attack speed", "2.5/s"}, Row{"Damage", "20"}, Row{"Critical damage", "x1.5"},
                                     Row{"Ammo", "30/90"}));
}

TEST(WeaponSettings, HoldOneBlockOfAKind) {
    test::LogRecorder log;
    WeaponSettings settings;
    EXPECT_EQ(settings.GetSetting<WSettings::Ammo>(), nullptr);
    settings.AddSetting(WSettings::Ammo{.capacity = 30});
    // The first block wins: the second is dropped with a log message and the capacity stays 30.
    settings.AddSetting(WSettings::Ammo{.capacity = 5});
    EXPECT_EQ(settings.settings.size(), 1u);
    EXPECT_EQ(settings.GetSetting<WSettings::Ammo>()->capacity, 30);
    EXPECT_TRUE(log.Contains("Setting Ammo has already been added!"));
    // Without a curve the last distance is 0; otherwise it is the time of the last key, here 40.
    EXPECT_EQ(WSettings::DamageFalloff().LastDistance(), 0);
    EXPECT_EQ((WSettings::DamageFalloff{Curve::Linear(0, 1, 40, 0)}.LastDistance()), 40);
}

TEST(NewPlayerBonusData, EndsAtItsDate) {
    test::Frames frames;
    NewPlayerBonusData bonus;
    // A bonus without a date set is not active.
    EXPECT_FALSE(bonus.IsPeriodActive());
    bonus.expirationDate = DateTimeUts::Now() + std::chrono::seconds(1);
    EXPECT_TRUE(bonus.IsPeriodActive());
    // One frame of one second brings the clock to the expiry date, at which the bonus has already
    // ended.
    frames.Run(1, 1);
    EXPECT_FALSE(bonus.IsPeriodActive());
}

}  // namespace
