/*
 * Tests the stored document itself: reading it, writing it back, refusing it and migrating it from
 * older versions. The reader parses the text, checks the schema version, runs the migrators and
 * only then builds the progress, so a failure at any of these points has its own outcome and log
 * text. What this build doesn't know must survive a read and a write. The last test drives the
 * migration runner alone, with small steps that leave a trace in the document.
 */
#include "game/profile/PlayerProgress.h"
#include "game/profile/PlayerProgressJson.h"
#include "game/profile/saving/PlayerProgressReader.h"
#include "game/profile/saving/PlayerProgressWriter.h"
#include "game/profile/saving/SaveDocument.h"
#include "tests/support/Frames.h"

using namespace testing;
using engine::Json;
using engine::ParseJson;
using engine::test::LogRecorder;
using enum WeaponKey;
using Texts = std::vector<std::string>;

namespace {

struct SaveDocumentTest : Test {
    // Expects the read to succeed; the test of refused documents calls the reader itself.
    std::shared_ptr<PlayerProgress> Read(std::string_view document) {
        auto result = reader.TryRead(document);
        EXPECT_EQ(result.outcome, LoadProgressOutcome::Ok) << document;
        return result.progress;
    }

    // Uses the game's own set of migrators, so old versions run through the real chain.
    PlayerProgressReader reader{ProgressMigrators::CreateRunner()};
    LogRecorder log;
};

TEST_F(SaveDocumentTest, ComesBackAsItWasWithWhatThisBuildDoesNotKnow) {
    PlayerProgress played;
    played.resource.Add(ResourceType::Gem, 7);
    played.weaponUnlockedStorage.AddSkin({AWP, "Gold"});
    // A text that happens to hold JSON and a date with seven decimals. It must come back as the
    // same text, neither parsed nor shortened.
    played.simpleStorage.data["Bonus"] = R"({"From":"2026-01-31T08:05:09.2500000Z"})";
    Json document = ParseJson(PlayerProgressWriter::BuildDocumentJson(played));
    document["rating"] = 1234;
    // 18446744073709551615 is the largest unsigned 64-bit number, which neither a signed integer
    // nor a double can hold exactly. The date has to keep its +03:00.
    document["data"]["Clan"] =
        ParseJson(R"({"Id":18446744073709551615,"Since":"2026-01-31T08:05:09+03:00","Tax":0.1})");
    document["data"]["Level"] = 3;

    // Indented text must read the same; the layout does not come back.
    auto progress = Read(document.dump(2));
    EXPECT_EQ(progress->playerRating, 1234);
    std::string written = PlayerProgressWriter::BuildDocumentJson(*progress);
    EXPECT_THAT(written, StartsWith(R"({"schemaVersion":4,"data":{)"));
    // The rating is read but not written, so it has to go before the comparison.
    document.erase("rating");
    EXPECT_EQ(ParseJson(written), document);
    // Comparing the text also fixes the order: members unknown to this build come after the known
    // ones.
    EXPECT_EQ(written, engine::ToText(document));
}

TEST_F(SaveDocumentTest, IsRefusedWhenItCannotBeUnderstood) {
    using enum LoadProgressOutcome;
    struct Case {
        const char* document;
        LoadProgressOutcome outcome;
        const char* text;
    };
    // A version that is missing or is a string counts as 0. 4294967300 is 2 to the power of 32
    // plus 4: cut to 32 bits it would pass for the current version 4, so it is held at 2147483647
    // and refused as too new. Unreadable JSON and a document that isn't an object share one
    // outcome and one text.
    for (auto [document, outcome, text] :
         {Case{"{", MalformedResponse, "[PlayerProgressReader] Stored document is not readable JSON: "},
          Case{"[4]", MalformedResponse, "[PlayerProgressReader] Stored document is not readable JSON: "},
          Case{R"({"data":{}})", SchemaTooOld, "Stored save is version 0, this build starts at 2."},
          Case{R"({"schemaVersion":"4","data":{}})", SchemaTooOld, "Stored save is version 0"},
          Case{R"({"schemaVersion":1,"data":{}})", SchemaTooOld, "Stored save is version 1"},
          Case{R"({"schemaVersion":5,"data":{}})", SchemaTooNew, "Stored save is version 5, this build reads 4."},
          Case{R"({"schemaVersion":4294967300,"data":{}})", SchemaTooNew, "Stored save is version 2147483647"},
          Case{R"({"schemaVersion":4})", MigrationFailed, "Migrated document has no data section."},
          Case{R"({"schemaVersion":4,"data":[]})", MigrationFailed, "Migrated document has no data section."},
          Case{R"({"schemaVersion":3,"data":{"Tutorial":5}})", MigrationFailed, "Cannot migrate the stored save: "},
          Case{R"({"schemaVersion":2,"data":{"tutorial":[{}]}})", MigrationFailed,
               "Cannot migrate the stored save: "}}) {
        auto result = reader.TryRead(document);
        EXPECT_EQ(result.outcome, outcome) << document;
        EXPECT_EQ(result.progress, nullptr);
        EXPECT_TRUE(log.Contains(text)) << text;
    }
}

TEST_F(SaveDocumentTest, Version3IsReadAsItStands) {
    auto progress = Read(R"({"schemaVersion":3,"rating":5,"data":{"Resource":{"Resources":{"Gem":5}},"New":1}})");
    EXPECT_EQ(progress->resource[ResourceType::Gem], 5);
    // Unknown members are kept as their JSON text, here the number 1 as "1".
    EXPECT_EQ(progress->unknownMembers["New"], "1");
}

TEST_F(SaveDocumentTest, Version2BringsEverythingThatThePlayerHad) {
    // Parts may be JSON or a string that holds JSON, as skins and tutorial are here. Names match
    // whatever their case, so scar is SCAR and obolin is Obolin.
    auto progress = Read(R"({"schemaVersion":2,"rating":77,"data":{
        "weapons": {"scar": {"OpenedSkins":["Gold","Standard"],"SelectedSkin":"Gold"}, "AWP": {"OpenedSkins":["Neon"]},
            "Uzi": null, "None": {}, "Axe": {}},
        "skins": "{\"OpenedSkins\":[\"Robot\"],\"SelectedSkin\":\"Robot\"}",
        "playerData": {"obolin": 120, "Gem": -4},
        "dailyRewards": {"CollectedCount": 2, "DateLastCollected": "1/31/2026 8:05:09 PM"},
        "rewardSkins": {"RewardDateUtc": "2026-01-31T08:05:09+03:00", "AdsWatchedToday": 3, "Skins": [
            {"WeaponKey":"M16","SkinKey":"Gold","AdsProgress":2}, {"WeaponKey":"M16","SkinKey":"Gold","AdsProgress":3},
            {"WeaponKey":"M16","SkinKey":"a|b"}, {"WeaponKey":"Axe","SkinKey":"Gold"}]},
        "completePurchases": {"NicknameChangeCount": 4, "Other": []},
        "tutorial": "[\"a\",7,null,\"b\"]",
        "analyticEvents": ["FIRST_START"],
        "gone": 1}})");
    auto& owned = progress->weaponUnlockedStorage;
    EXPECT_EQ(owned.weaponSkins.size(), 10u);
    EXPECT_EQ(owned.weaponSkins[SCAR], (Texts{"Gold", "Standard"}));
    EXPECT_EQ(owned.weaponSkins[AWP], Texts{"Neon"});
    // The save doesn't mention Bow, which keeps the skin a new player has.
    EXPECT_EQ(owned.weaponSkins[Bow], Texts{"Standard"});
    EXPECT_TRUE(progress->weaponSelectStorage.IsUsingSkin({SCAR, "Gold"}));
    // No skin was marked as selected for AWP, so the one that is owned gets selected.
    EXPECT_TRUE(progress->weaponSelectStorage.IsUsingSkin({AWP, "Neon"}));
    // Standard is owned even though the save did not list it.
    EXPECT_EQ(progress->characterSkins.unlockedSkins, (Texts{"Robot", "Standard"}));
    EXPECT_EQ(progress->characterSkins.selectSkinKey, "Robot");
    EXPECT_EQ(progress->resource[ResourceType::Obolin], 120);
    // The stored -4 is raised to 0.
    EXPECT_EQ(progress->resource[ResourceType::Gem], 0);
    EXPECT_EQ(progress->dailyResource.obolin.collectedCount, 2);
    // The month comes first, and a time without a zone is taken as UTC: 8:05:09 PM becomes
    // 20:05:09Z.
    EXPECT_EQ(engine::IsoTime(progress->dailyResource.obolin.dateLastCollected), "2026-01-31T20:05:09Z");
    // Version 2 counted the ads watched, and the new count is what that leaves of 10: 10 - 3 = 7.
    EXPECT_EQ(progress->rewardSkin.collectedCount, 7);
    // Converted to UTC: 08:05:09 at +03:00 is 05:05:09Z.
    EXPECT_EQ(engine::IsoTime(progress->rewardSkin.dateLastUpdate), "2026-01-31T05:05:09Z");
    // The two entries for the same skin, with 2 and 3, become one with 3. The key with a bar in it
    // and the unknown weapon are dropped.
    EXPECT_THAT(progress->rewardSkin.rewardList, ElementsAre(Pair(WeaponId{M16, "Gold"}, 3)));
    // The null is dropped and the number 7 becomes text.
    EXPECT_EQ(progress->tutorial.completeTutorials, (Texts{"a", "7", "b"}));
    EXPECT_EQ(progress->analyticsEvents.events, Texts{"FIRST_START"});
    EXPECT_EQ(progress->nicknameChangeCount, 4);
    EXPECT_EQ(progress->playerRating, 77);
    // Unlike in a version 3 save, a member that isn't known, such as "gone", is not carried over.
    EXPECT_TRUE(progress->unknownMembers.empty());
    EXPECT_TRUE(log.Contains("[SaveV2ToV3Migrator] Неизвестный ключ оружия 'Axe' в сохранении; пропущен."));
    EXPECT_TRUE(log.Contains("[SaveV2ToV3Migrator] Неизвестный ключ оружия 'Axe' в прогрессе наград; пропущен."));
}

TEST_F(SaveDocumentTest, Version2PartsThatCannotBeReadCountAsMissing) {
    // A version 4 save without data is refused, but at version 2 it gives the values of a new
    // player.
    auto empty = Read(R"({"schemaVersion":2})");
    EXPECT_EQ(empty->weaponUnlockedStorage.weaponSkins, PlayerProgress().weaponUnlockedStorage.weaponSkins);
    EXPECT_EQ(empty->rewardSkin.collectedCount, 10);
    EXPECT_EQ(empty->nicknameChangeCount, 0);
    // Each damaged part is skipped by itself and the save still loads. Taking -2147483648 from 10
    // would overflow 32 bits, so that count must end up at 10, as if it were missing.
    auto broken = Read(R"({"schemaVersion":2,"data":{"weapons":"{","skins":5,"tutorial":" ","playerData":{"Gem":"x"},
                           "rewardSkins":{"AdsWatchedToday":-2147483648,"RewardDateUtc":"soon"}}})");
    EXPECT_EQ(PlayerProgressJson::Serialize(*broken), PlayerProgressJson::Serialize(*empty));
    EXPECT_TRUE(log.Contains("[LegacySaveJson] Fragment 'weapons' is not valid JSON and was skipped: "));
    EXPECT_TRUE(log.Contains("[LegacySaveJson] Fragment 'skins' did not match its expected shape: "));
}

struct Step : IProgressMigrator {
    Step(int32_t from, int32_t to) : from(from), to(to) {}
    int32_t FromVersion() const override { return from; }
    int32_t ToVersion() const override { return to; }
    // Records which steps ran and in what order. The version is left alone because the runner sets
    // it.
    void Migrate(Json& document) const override { document["steps"].push_back(from); }
    int32_t from, to;
};

TEST(ProgressMigrationRunner, FollowsTheChainAndRefusesOneThatLeadsNowhere) {
    ProgressMigrationRunner runner({});
    // Registered out of order: the chain is found by the starting versions and runs 1, 2, 4, 7.
    for (auto [from, to] : {std::pair{2, 4}, {1, 2}, {4, 7}}) runner.Register(std::make_unique<Step>(from, to));
    Json document = {{"schemaVersion", 1}};
    // Ends on reaching 4, so the step from 4 to 7 doesn't run.
    runner.Migrate(document, 4);
    EXPECT_EQ(engine::ToText(document), R"({"schemaVersion":4,"steps":[1,2]})");
    runner.Validate(1, 7);

    auto message = [](const std::string& text) { return ThrowsMessage<std::logic_error>(text); };
    // A refused registration must change nothing: the checks below still need 2 to lead to 4.
    EXPECT_THAT([&] { runner.Register(std::make_unique<Step>(2, 3)); },
                message("Two migrators claim version 2: Step and Step."));
    EXPECT_THAT([&] { runner.Register(std::make_unique<Step>(3, 3)); },
                message("Migrator Step does not move forward: 3 -> 3."));
    EXPECT_THAT([&] { runner.Validate(1, 6); }, message("Migrator Step overshoots the target: 7 > 6."));
    EXPECT_THAT([&] { runner.Validate(1, 8); }, message("Migration chain has a gap at version 7."));
    // Moves the document from 4 to 7 before finding no further step, and the document keeps that
    // version. The next check depends on it, so the two can't be swapped.
    EXPECT_THAT([&] { runner.Migrate(document, 8); }, message("No migrator registered for save version 7."));
    EXPECT_THAT([&] { runner.Migrate(document, 4); },
                message("Stored save version 7 is newer than the target 4; this must be refused before migrating."));
    // Checks the game's real chain: raising the current version without adding a migrator fails
    // here.
    ProgressMigrators::CreateRunner().Validate(SaveSchema::MinMigratableVersion, SaveSchema::CurrentVersion);
}

}  // namespace
