/*
 * Checks how remote settings replace the built-in defaults, and when they no longer may. Values
 * pass from a JSON file through the loader, which checks them one by one and keeps the default for
 * a bad one. FreezeSessionValues then closes the session: answers that come later are reported but
 * not applied. The loader's state is static, so a test must load before it reads, and freeze only
 * after the values it wants have arrived.
 */
#include "game/analytics/outside/FirebaseRemoteConfigLoader.h"

#include "engine/sdk/FirebaseRemoteConfig.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/profile/PlayerProgress.h"
#include "tests/game/support/AnalyticsObserver.h"

namespace {

using engine::FirebaseRemoteConfig;
using engine::Json;
using testing::ElementsAre;
using testing::IsEmpty;
using Loader = FirebaseRemoteConfigLoader;
using enum WeaponKey;

class RemoteConfigLoaderTest : public engine::test::AnalyticsTest {
protected:
    // The file must be written before the load starts. The task isn't awaited, so its work goes on
    // only while frames run; without them the checks would still see defaults.
    void Load(const Json& values) {
        engine::WriteFile(data.path / "remote_config.json", engine::ToText(values));
        Loader::LoadAsync().Forget();
        frames.Run(20);
    }

    engine::test::LogRecorder log;
};

// Takes values at the edge of what is allowed. A negative offer count or duration becomes 0, and
// an empty list is a real answer that replaces the default list.
TEST_F(RemoteConfigLoaderTest, TakesEveryValue) {
    Load({{"tutorial_enabled", false},
          {"ab_test_mode", "accepted"},
          {"ab_test_accepted_variant", 1},
          {"pre_match_weapon_offer_count", -3},
          {"new_player_weapons", R"(["SCAR","SCAR","Knife"])"},
          {"new_player_bonus_weapons", "[]"},
          {"new_player_bonus_duration_hours", -5},
          {"new_player_damage_multipliers", "[]"},
          {"new_player_aim_multipliers", "[2,1.5]"},
          {"abt_", "no label"},
          {"abt_colour", " blue "},
          {"abt_blank", " "}});
    EXPECT_FALSE(Loader::TutorialEnabled());
    EXPECT_EQ(Loader::TutorialEnabledSource(), "remote");
    EXPECT_EQ(Loader::ABTestMode(), ABTestService::TestMode::Accepted);
    // 1 is the highest variant accepted.
    EXPECT_EQ(Loader::ABTestAcceptedVariant(), 1);
    EXPECT_EQ(Loader::PreMatchWeaponOfferCount(), 0);
    EXPECT_THAT(Loader::NewPlayerBonusWeapons(), IsEmpty());
    EXPECT_EQ(Loader::NewPlayerBonusDurationHours(), 0);
    EXPECT_THAT(Loader::NewPlayerDamageMultipliers(), IsEmpty());
    // A list may be shorter than the default one; the values are taken as they come and not filled
    // up.
    EXPECT_THAT(Loader::NewPlayerAimMultipliers(), ElementsAre(2, 1.5f));
    PlayerProgress progress;
    Loader::ApplyNewPlayerWeapons(progress);
    // "SCAR" is listed twice but unlocked once, so with the knife there are two entries.
    EXPECT_EQ(progress.weaponUnlockedStorage.weaponSkins.size(), 2u);
    EXPECT_EQ(progress.weaponSelectStorage.selectedWeaponSkins.at(Knife), "Standard");

    Loader::FreezeSessionValues();
    // The "abt_" prefix is removed and the value trimmed. A key with nothing after the prefix, or
    // a blank value, gives no label, so only "colour" is left.
    EXPECT_EQ(AnalyticsContext::Instance().abTests, (AnalyticsProperties{{"colour", "blue"}}));
    EXPECT_THAT(seen.TakeNames(), ElementsAre("firebase_config_loaded"));
    // Loading again in the same session sends no second event.
    Loader::LoadAsync().Forget();
    frames.Run(20);
    EXPECT_THAT(seen.TakeNames(), IsEmpty());
}

// Gives each setting except the aim multipliers a value that must be refused, and expects the
// default to stay. One refusal doesn't stop the rest: the aim list is still taken.
TEST_F(RemoteConfigLoaderTest, KeepsWhatABadValueWouldReplace) {
    Load({{"tutorial_enabled", "perhaps"},
          {"ab_test_mode", "accepted"},
          {"ab_test_accepted_variant", 2},
          {"pre_match_weapon_offer_count", 7},
          {"new_player_weapons", R"(["SCAR","scar"])"},
          {"new_player_bonus_weapons", "null"},
          {"new_player_bonus_duration_hours", 1e308},
          {"new_player_damage_multipliers", "[1.2,0.9]"},
          {"new_player_aim_multipliers", "[2]"}});
    EXPECT_TRUE(Loader::TutorialEnabled());
    // The mode and its variant are taken together: variant 2 is out of range, so the valid mode
    // "accepted" isn't applied either.
    EXPECT_EQ(Loader::ABTestMode(), ABTestService::TestMode::Testing);
    // Too high a count is ignored, not cut to the maximum. The default happens to be 4 as well, so
    // the warning checked below is what shows the refusal.
    EXPECT_EQ(Loader::PreMatchWeaponOfferCount(), 4);
    EXPECT_THAT(Loader::NewPlayerBonusWeapons(),
                ElementsAre(PaintballGun, M16, Uzi, Revolver, Scythe, JumpPadPlacer, FlashGrenade));
    // 1e308 is a finite number but is still refused as a duration.
    EXPECT_EQ(Loader::NewPlayerBonusDurationHours(), 24);
    // One multiplier below 1 rejects the whole list, so 1.2 isn't kept either.
    EXPECT_THAT(Loader::NewPlayerDamageMultipliers(), ElementsAre(1.75f, 1.5f, 1.25f));
    EXPECT_THAT(Loader::NewPlayerAimMultipliers(), ElementsAre(2));
    for (const char* warning : {"Invalid tutorial_enabled: ", "Expected an accepted variant from 0 to 1.",
                                "Ignoring pre_match_weapon_offer_count=7; maximum is 4.", "Unknown weapon name 'scar'.",
                                "Expected a JSON array of weapon names.", "Invalid new_player_bonus_duration_hours: ",
                                "Expected a JSON array of finite damage multipliers greater than or equal to 1."}) {
        EXPECT_TRUE(log.Contains(warning)) << warning;
    }
}

TEST_F(RemoteConfigLoaderTest, ChangesNothingOnceFrozen) {
    Loader::ConfigureABTestDefaults(ABTestService::TestMode::Accepted, 1);
    // A refused call changes nothing: the mode set just before is still in force when checked
    // below.
    EXPECT_THROW(Loader::ConfigureABTestDefaults(ABTestService::TestMode::Testing, 2), std::out_of_range);
    // Slows the service down so that the load is still running when Load returns.
    FirebaseRemoteConfig::Answers().seconds = 1;
    Load({{"pre_match_weapon_offer_count", 1}});
    EXPECT_EQ(Loader::ABTestMode(), ABTestService::TestMode::Accepted);
    EXPECT_EQ(Loader::TutorialEnabledSource(), "default");
    // Freezes before the answer arrives. The frames after it let the load finish, and its event
    // reports "activated" as 1 but "applied" as 0, while the offer count keeps its default of 4.
    Loader::FreezeSessionValues();
    frames.Run(100);
    EXPECT_EQ(Loader::PreMatchWeaponOfferCount(), 4);
    ASSERT_EQ(seen.events.size(), 1u);
    EXPECT_EQ(seen.events[0].properties, (AnalyticsProperties{{"activated", "1"}, {"applied", "0"}}));
}

TEST_F(RemoteConfigLoaderTest, GoesOnWithDefaultsWhenTheServiceFails) {
    FirebaseRemoteConfig::Answers().fetchError = "no network";
    // The second error must not hide the first: a single event is sent, and it names the fetch
    // stage. The closing log line with the time taken is written all the same.
    FirebaseRemoteConfig::Answers().infoError = "no time";
    Load({{"pre_match_weapon_offer_count", 1}});
    EXPECT_EQ(Loader::PreMatchWeaponOfferCount(), 4);
    ASSERT_EQ(seen.events.size(), 1u);
    EXPECT_EQ(seen.events[0].eventName, "firebase_config_load_failed");
    EXPECT_EQ(seen.events[0].properties, (AnalyticsProperties{{"failed_stage", "fetch"}, {"raw_error", "no network"}}));
    EXPECT_TRUE(log.Contains("finished in "));
}

}  // namespace
