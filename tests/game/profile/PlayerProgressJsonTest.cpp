/*
 * Checks how PlayerProgressJson turns a profile into JSON and back. Serialize must keep the exact
 * names and forms that other builds read, Deserialize must fill gaps with defaults and refuse
 * wrong types, and members it does not know must survive the round trip. Most tests compare with a
 * freshly made profile, so a changed default shows up in the full text of the first test.
 */
#include "game/profile/PlayerProgressJson.h"

#include "game/profile/PlayerProgress.h"
#include "game/profile/ProfileJson.h"
#include "tests/support/Frames.h"

using namespace testing;
using engine::Json;
using engine::ParseJson;
using Skins = std::vector<std::string>;

namespace {

// Parsing the text again compares values, so spacing plays no part.
Json Written(const PlayerProgress& progress) { return ParseJson(PlayerProgressJson::Serialize(progress)); }

TEST(PlayerProgressJson, WritesTheProfileAsOtherBuildsReadIt) {
    PlayerProgress progress;
    // Weapons are written by name. A weapon with its skin becomes one text, such as "Bow | Neon",
    // which also serves as the key in a reward list.
    progress.weaponUnlockedStorage.temporaryWeaponSkins[WeaponKey::AWP] = {{"Gold", 2}};
    progress.preMatchWeaponOffer.grantedWeapons = {{WeaponKey::Bow, "Neon"}};
    progress.rewardSkin.rewardList[{WeaponKey::M16, "Gold"}] = 3;
    progress.resource.Add(ResourceType::Gem, 5);
    // Control ids are written as numbers, here 3 for Jump. The float 0.1f must appear as 0.1 and
    // not with the digits it gains as a double, or the comparison fails.
    progress.mobileControls.custom = {{.id = "a", .items = {{.id = ControlId::Jump, .x = 0.1f}}}};
    // A set date is written with a Z, while one never set is year 1 without it.
    progress.dailyResource.obolin.dateLastCollected = std::chrono::sys_days{std::chrono::year{2026} / 1 / 31};
    // Set only to show that the rating is not written: the expected text has no member for it.
    progress.playerRating = 77;

    Json json = Written(progress);
    Json expected = ParseJson(R"({
        "WeaponUnlockedStorage": {
            "StandardWeaponsUnlockSources": [],
            "WeaponSkins": {"SCAR": ["Standard"], "P226": ["Standard"], "Fists": ["Standard"], "Knife": ["Standard"],
                "Grenade": ["Standard"], "SmokeGrenade": ["Standard"], "Spray": ["Standard"], "Bow": ["Standard"]},
            "TemporaryWeaponSkins": {"AWP": [{"SkinKey": "Gold", "GrantCount": 2}]},
            "AreAllStandardWeaponsUnlocked": false},
        "WeaponSelectStorage": {
            "SelectedWeaponSkins": {"SCAR": "Standard", "P226": "Standard", "Fists": "Standard", "Knife": "Standard",
                "Grenade": "Standard", "SmokeGrenade": "Standard", "Spray": "Standard", "Bow": "Standard"}},
        "CharacterSkins": {
            "RewardSkin": {"CollectedCount": 0, "DateLastUpdate": "0001-01-01T00:00:00", "RewardList": {}},
            "UnlockedSkins": ["Standard"], "SelectSkinKey": "Standard"},
        "RewardSkin": {"CollectedCount": 10, "DateLastUpdate": "0001-01-01T00:00:00", "RewardList": {"M16 | Gold": 3}},
        "PreMatchWeaponOffer": {"GrantedWeapons": ["Bow | Neon"]},
        "NewPlayerBuff": {"Multipliers": [], "AimMultipliers": [], "StartedMatches": 0},
        "GameModeLock": {"Game1vs1Locked": false},
        "DailyResource": {"Obolin": {"CollectedCount": 0, "DateLastCollected": "2026-01-31T00:00:00Z"}},
        "Resource": {"Resources": {"Gem": 5}},
        "Tutorial": {"CompleteTutorials": []},
        "AnalyticsEvents": {"Events": []},
        "SimpleStorage": {"Data": {}},
        "MobileControls": {
            "SelectedId": "fingers2",
            "Custom": [{"Id": "a", "Name": "", "Items": [{"Id": 3, "AnchorX": 0.0, "AnchorY": 0.0, "X": 0.1, "Y": 0.0,
                "Scale": 1.0, "Hidden": false, "Hold": false}], "AutoShooting": true, "AutoAim": true}],
            "BuiltIn": [], "AutoCombatMigrated": false},
        "NicknameChangeCount": 1})");
    EXPECT_EQ(json, expected) << json.dump(1);
}

TEST(PlayerProgressJson, KeepsDefaultsForWhatIsMissingAndReplacesWhatIsThere) {
    auto fresh = PlayerProgressJson::Serialize({});
    // A missing section and one that is null both leave the defaults in place.
    EXPECT_EQ(PlayerProgressJson::Serialize(*PlayerProgressJson::Deserialize("{}")), fresh);
    EXPECT_EQ(PlayerProgressJson::Serialize(*PlayerProgressJson::Deserialize(R"({"NewPlayerBuff":null})")), fresh);
    // Blank text and a bare null mean that there is no profile, which is no error; the caller gets
    // a null pointer and has to check it.
    EXPECT_EQ(PlayerProgressJson::Deserialize(" \n"), nullptr);
    EXPECT_EQ(PlayerProgressJson::Deserialize("null"), nullptr);

    auto progress = PlayerProgressJson::Deserialize(
        R"({"WeaponUnlockedStorage":{"WeaponSkins":{"SCAR":["Gold"],"M16":[]}},"CharacterSkins":{"UnlockedSkins":["Neon"]},
            "GameModeLock":{"Game1vs1Locked":true}})");
    // A list or map that is present replaces the default one instead of adding to it: of the eight
    // default weapons only SCAR is left, and the empty list of M16 stays empty.
    EXPECT_THAT(progress->weaponUnlockedStorage.weaponSkins,
                ElementsAre(Pair(WeaponKey::SCAR, Skins{"Gold"}), Pair(WeaponKey::M16, Skins{})));
    EXPECT_EQ(progress->characterSkins.unlockedSkins, Skins{"Neon"});
    EXPECT_TRUE(progress->gameModeLock.IsLocked(GameModeType::Game1vs1));
    EXPECT_FALSE(progress->gameModeLock.IsLocked(GameModeType::Deathmatch));
    EXPECT_EQ(progress->nicknameChangeCount, 1);
}

TEST(PlayerProgressJson, RefusesWhatIsNoProfile) {
    // In order: broken text, two roots that are no object, text for a number, an object for a
    // list, an unknown weapon, and a weapon without its skin.
    for (auto json : {"{", "[]", "5", R"({"NicknameChangeCount":"1"})", R"({"CharacterSkins":{"UnlockedSkins":{}}})",
                      R"({"WeaponUnlockedStorage":{"WeaponSkins":{"Axe":[]}}})",
                      R"({"PreMatchWeaponOffer":{"GrantedWeapons":["SCAR"]}})"}) {
        EXPECT_THROW(PlayerProgressJson::Deserialize(json), engine::JsonError) << json;
    }
}

TEST(PlayerProgressJson, HandsBackWhatItDoesNotKnowAndNeverGrows) {
    // The date has seven decimals and an offset, so it comes back unchanged only if it is kept as
    // text and never read as a date.
    auto progress = PlayerProgressJson::Deserialize(
        R"({"Premium":{"IsActive":true,"Until":"2026-01-31T08:05:09.2500000+03:00"},"Level":1.5,"Clan":null,"NicknameChangeCount":0})");
    // Cloning twice shows that unknown members survive each copy and are not lost or nested deeper
    // on the way.
    progress = PlayerProgressJson::Clone(*PlayerProgressJson::Clone(*progress));
    Json json = Written(*progress);
    EXPECT_EQ(engine::ToText(json["Premium"]), R"({"IsActive":true,"Until":"2026-01-31T08:05:09.2500000+03:00"})");
    EXPECT_EQ(engine::ToText(json["Level"]), "1.5");
    // Uses at, which throws if the member is gone, since a null must not be confused with a
    // missing one.
    EXPECT_TRUE(json.at("Clan").is_null());
    // Without the unknown members just the changed count may differ from a new profile, so nothing
    // else has been added.
    for (const char* name : {"Premium", "Level", "Clan"}) json.erase(name);
    Json fresh = Written({});
    fresh["NicknameChangeCount"] = 0;
    EXPECT_EQ(json, fresh);
}

TEST(PlayerProgressJson, LogsARecordMemberByMember) {
    // The log also shows LastMatchId while it is null, whereas the written profile leaves it out.
    EXPECT_EQ(DebugText(NewPlayerBuffData{.multipliers = {1.5f}}),
              "Multipliers [1.5]\nAimMultipliers []\nStartedMatches 0\nLastMatchId null\n");
}

}  // namespace
