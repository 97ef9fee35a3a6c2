/*
 * Tests progress and settings end to end, from the game's static calls through the service, the
 * storage and the journal in the preferences to a fake server and back. The fixture installs its
 * service globally, so whatever was installed last is what those static calls reach. A load has to
 * come first, as there is no player data before it. Saves travel while frames run, so a test
 * saves, runs frames and only then looks at what the server holds.
 */
#include "game/profile/saving/PlayerSaveService.h"

#include "engine/storage/Preferences.h"
#include "game/profile/AnalyticsSave.h"
#include "game/profile/DataBase.h"
#include "game/profile/PlayerProgressJson.h"
#include "game/profile/SaveLoadData.h"
#include "game/profile/saving/PlayerPrefsSaveJournal.h"
#include "game/profile/saving/SaveDocument.h"
#include "tests/game/profile/saving/SaveServer.h"
#include "tests/support/TemporaryData.h"

using namespace testing;
using engine::Preferences;
using engine::test::LogRecorder;

namespace {

/// The whole save pipeline, wired as in the app.
struct PlayerSaveServiceTest : Test {
    PlayerSaveServiceTest() { PlayerSaveService::Install(service); }

    // The result can be taken only once the task is done, so frames are run until then.
    LoadProgressOutcome Load() {
        auto load = SaveLoadData::LoadProgress();
        frames.RunUntil([&] { return load.IsDone(); });
        return load.Result();
    }

    PlayerProgress& Progress() { return DataBase::PlayerData().progress; }

    engine::test::Frames frames;
    engine::test::TemporaryData data;
    std::shared_ptr<SaveServer> server = std::make_shared<SaveServer>();
    // The account is always 7, which is also the end of the key its unsent save is stored under.
    // No clock is passed; the test that checks CreatedAt brings its own.
    std::shared_ptr<DatabaseSaveStorage> storage = std::make_shared<DatabaseSaveStorage>(
        server, [] { return "7"; }, std::make_shared<PlayerPrefsSaveJournal>(), nullptr, "1.8");
    std::shared_ptr<PlayerSaveService> service = std::make_shared<PlayerSaveService>(storage);
    LogRecorder log;
};

TEST_F(PlayerSaveServiceTest, ANewPlayerIsMadeAndStoredOnce) {
    EXPECT_FALSE(DataBase::HasPlayerData());
    // Asking for the data before a load throws; no player is made on demand.
    EXPECT_THROW(DataBase::PlayerData(), engine::MissingReference);
    EXPECT_EQ(Load(), LoadProgressOutcome::Ok);
    EXPECT_TRUE(Progress().gameModeLock.game1vs1Locked);
    EXPECT_EQ(Progress().weaponUnlockedStorage.weaponSkins.size(), 8u);
    EXPECT_EQ(Progress().newPlayerBuff.multipliers.size(), 3u);
    frames.Run(50);
    // The new player is sent without anyone calling Save.
    EXPECT_EQ(server->received.size(), 1u);

    // Puts the rating before the closing brace, beside the data and not in it. The reload has to
    // pick up 55 while the serialized progress stays the same, so the rating is no part of what
    // Serialize writes.
    server->document.insert(server->document.size() - 1, R"(,"rating":55)");
    std::string made = PlayerProgressJson::Serialize(Progress());
    EXPECT_EQ(Load(), LoadProgressOutcome::Ok);
    EXPECT_EQ(PlayerProgressJson::Serialize(Progress()), made);
    EXPECT_EQ(Progress().playerRating, 55);
    EXPECT_EQ(server->received.size(), 1u);
}

TEST_F(PlayerSaveServiceTest, WhatCannotBeReadIsNeverWrittenOver) {
    Load();
    frames.Run(50);
    auto& before = Progress();
    // Version 5 is one above what this build reads; in the second case data is an array where an
    // object is needed. Either way the earlier progress object must stay in place, at the same
    // address, and later saves must be held back so that the server keeps its text.
    for (auto [stored, outcome] :
         {std::pair{R"({"schemaVersion":5,"data":{"Resource":{"New":1}}})", LoadProgressOutcome::SchemaTooNew},
          std::pair{R"({"schemaVersion":4,"data":[]})", LoadProgressOutcome::MigrationFailed}}) {
        server->document = stored;
        EXPECT_EQ(Load(), outcome);
        EXPECT_EQ(service->LastLoadOutcome(), outcome);
        EXPECT_EQ(&Progress(), &before);
        Progress().Save();
        frames.Run(50);
        EXPECT_EQ(server->document, stored);
    }
    EXPECT_TRUE(log.Contains("[PlayerSaveService] Progress was not loaded: SchemaTooNew. Saving stays disabled."));
    server->isReachable = false;
    EXPECT_EQ(Load(), LoadProgressOutcome::TransportError);
}

TEST_F(PlayerSaveServiceTest, WhatWasEarnedWithoutTheServerIsThereAtTheNextStart) {
    Load();
    frames.Run(50);
    server->isReachable = false;
    // The server can't be reached, so these gems exist only in this run and in the journal.
    Progress().resource.Add(ResourceType::Gem, 5);
    Progress().Save();
    frames.Run(50);
    // Changes the server's text without a new save. The unsent save must still be recognised as
    // following from it, and the rating has to come from the server.
    server->document.insert(1, R"("rating":55,)");

    PlayerPrefsSaveJournal journal;
    const SaveJournalEntry entry = *journal.TryRead();
    // The lookup needs a hash, which is taken from the raw stored text: the first item of History.
    const UnsentSave unsent = *journal.TryReadUnsent(
        "7", engine::ParseJson(Preferences::GetText(PlayerPrefsSaveJournal::UnsentKey("7")))["History"][0]);
    UnsentSave ofNewerBuild = unsent;
    // Turns the schema version from 4 into 5. Such a save can't be read by this build, so that
    // round must start with the server's 0 gems and must not send the 5.
    ofNewerBuild.document.replace(ofNewerBuild.document.find(":4"), 2, ":5");
    for (const auto& [found, gems] : {std::pair{ofNewerBuild, 0}, {unsent, 5}}) {
        // Written anew in each round, because the load and save of the round before may have
        // changed the journal.
        journal.Write(entry, found);
        auto next = std::make_shared<SaveServer>(*server);  // which the killed run can't reach
        next->isReachable = true;
        // A fresh service, storage and journal object act as the next start; what was earned can
        // reach them only through the preferences.
        PlayerSaveService::Install(std::make_shared<PlayerSaveService>(std::make_shared<DatabaseSaveStorage>(
            next, [] { return "7"; }, std::make_shared<PlayerPrefsSaveJournal>())));
        EXPECT_EQ(Load(), LoadProgressOutcome::Ok);
        EXPECT_EQ(Progress().resource.GetAmmount(ResourceType::Gem), gems);
        EXPECT_EQ(Progress().playerRating, 55);
        frames.Run(50);
        // The readable save must be delivered too, not just shown to the player.
        EXPECT_EQ((next->document.find(R"("Gem":5)") != std::string::npos), gems > 0);
    }
}

TEST_F(PlayerSaveServiceTest, EveryStorageOutcomeIsToldToTheGame) {
    // The index is the storage outcome and the value is the game's outcome, both as numbers: 1
    // must become 6. Outcomes may share a value, as 7 and 11 do. Renumbering either enum means
    // changing this table, and an outcome past its end is not checked.
    constexpr int expected[] = {0, 6, 1, 2, 3, 4, 5, 7, 8, 10, 11, 7, 12, 8, 8};
    for (int i = 0; i < int(std::size(expected)); ++i) {
        EXPECT_EQ(int(LoadProgressResult::Map(StorageOutcome(i))), expected[i]) << i;
    }
}

TEST_F(PlayerSaveServiceTest, TheJournalIsOnDiskBeforeTheServerHearsOfTheSave) {
    struct Witness : SaveServer {
        engine::Task<StorageSaveResponse> SaveAsync(std::string account, int32_t number, std::string json,
                                                    engine::CancellationToken token) override {
            // Copies the preferences before the base class does anything, so whatever is seen here
            // was written before the request went out.
            seen = data->Preferences();
            return SaveServer::SaveAsync(account, number, json, token);
        }
        engine::test::TemporaryData* data;
        std::string seen;
    };
    auto witness = std::make_shared<Witness>();
    witness->data = &data;
    DatabaseSaveStorage other(
        witness, [] { return "7"; }, std::make_shared<PlayerPrefsSaveJournal>(), [] { return int64_t(5); }, "1.8");
    // The load supplies the number to count from: the server is at 0, so the save goes out as 1.
    // No frame runs before the copy is examined, so the load must finish and the save must start
    // within these calls.
    other.LoadAsync({}).Forget();
    other.Open();
    other.Save("text");
    const engine::Json seen = engine::ParseJson(witness->seen);
    // Bytes is the length of "text", and CreatedAt is the 5 from the clock above.
    EXPECT_EQ(seen["save_journal_v1"], R"({"AccountId":"7","SaveId":1,"CreatedAt":5,"Bytes":4,"AppVersion":"1.8"})");
    // The unsent save is JSON held as a string inside the preferences, hence the second parse.
    EXPECT_EQ(engine::ParseJson(seen["unsent_save_v1_7"].get<std::string>())["Document"], "text");
    frames.Run(50);
    // Once the server has confirmed the save, both keys are gone.
    EXPECT_EQ(data.Preferences(), "{}");
}

TEST(PlayerPrefsSaveJournal, DropsWhatItCannotRead) {
    engine::test::TemporaryData data;
    PlayerPrefsSaveJournal journal;
    EXPECT_EQ(journal.TryRead(), std::nullopt);
    SaveJournalEntry entry{"7", 42, 1'767'225'600'000, 100, "1.8"};
    UnsentSave save{"7", R"({"data":{}})", {"1", "2"}};
    journal.Write(entry, save);
    EXPECT_EQ(journal.TryRead(), entry);
    // Shares no hash with the first save, so it is kept beside it and doesn't replace it, although
    // the account is the same.
    const UnsentSave ofOtherServer{"7", "{}", {"3"}};
    journal.Write(entry, ofOtherServer);
    EXPECT_EQ(journal.TryReadUnsent("7", "1"), save);
    EXPECT_EQ(journal.TryReadUnsent("7", "3"), ofOtherServer);
    EXPECT_EQ(journal.TryReadUnsent("8", "1"), std::nullopt);
    // A text that breaks off in the middle counts as no unsent save and must not throw.
    Preferences::SetText(PlayerPrefsSaveJournal::UnsentKey("7"), R"({"Document":"{\"da)");
    EXPECT_EQ(journal.TryReadUnsent("7", "1"), std::nullopt);

    // Valid JSON without the other fields gives no entry but stays stored, whereas the broken text
    // further down is removed when it is read.
    Preferences::SetText(PlayerPrefsSaveJournal::Key, R"({"SaveId":5})");
    EXPECT_EQ(journal.TryRead(), std::nullopt);
    EXPECT_TRUE(Preferences::Has(PlayerPrefsSaveJournal::Key));
    Preferences::SetText(PlayerPrefsSaveJournal::Key, R"({"SaveId")");
    EXPECT_EQ(journal.TryRead(), std::nullopt);
    EXPECT_FALSE(Preferences::Has(PlayerPrefsSaveJournal::Key));
}

TEST_F(PlayerSaveServiceTest, SettingsStayOnTheDevice) {
    Load();
    auto& settings = DataBase::PlayerData().settings;
    std::string defaults =
        R"({"Audio":{"SoundEnabled":true,"SoundVolume":1.0,"MusicEnabled":true,"MusicVolume":1.0,)"
        R"("EnvironmentEnabled":true,"EnvironmentVolume":1.0,"MasterEnabled":true,"MasterVolume":1.0},)"
        R"("Loadout":{"Main":0,"Secondary":0,"CloseCombat":0,"Utility":0},)"
        R"("ControlSettings":{"MouseSensitivity":1.0,"IsToggleAutoShooting":true,"IsToggleAutoAim":true,)"
        R"("IsToggleCrouch":false,"IsToggleAim":false,"IsToggleRun":false},)"
        R"("GraphicsSettings":{"QualityLevel":1,"FrameRate":144}})";
    settings.Save();
    EXPECT_EQ(Preferences::GetText("GameData"), defaults);

    int updates = 0;
    auto subscription = settings.controlSettings.OnUpdate.Subscribe([&] { ++updates; });
    // Run is already false, so this raises no update; only the change to true is counted.
    settings.controlSettings.SetToggleRun(false);
    settings.controlSettings.SetToggleRun(true);
    EXPECT_EQ(updates, 1);
    settings.loadout.SetWeapon(WeaponCategory::Utility, WeaponKey::Molotov);
    // There is no slot for category 7. The call must do no harm, and reading that category after a
    // reload gives None.
    settings.loadout.SetWeapon(WeaponCategory(7), WeaponKey::Bow);
    DataBase::PlayerData().SaveAll();
    auto loaded = SaveLoadData::LoadSettings();
    EXPECT_TRUE(loaded.controlSettings.isToggleRun);
    EXPECT_EQ(loaded.loadout.GetWeapon(WeaponCategory::Utility), WeaponKey::Molotov);
    EXPECT_EQ(loaded.loadout.GetWeapon(WeaponCategory(7)), WeaponKey::None);

    // An empty object, a null and a null field all end in the defaults, so saving again writes the
    // full text.
    for (const char* text : {"{}", "null", R"({"Audio":{"SoundVolume":null}})"}) {
        Preferences::SetText("GameData", text);
        SaveLoadData::LoadSettings().Save();
        EXPECT_EQ(Preferences::GetText("GameData"), defaults);
    }
}

TEST_F(PlayerSaveServiceTest, DamagedSettingsDoNotKeepThePlayerOut) {
    Preferences::SetText("GameData", R"({"Audio":)");
    // Read directly, damaged settings throw. The load of the progress must survive that, go on
    // with the defaults and leave the damaged text where it is.
    EXPECT_THROW(SaveLoadData::LoadSettings(), engine::JsonError);
    EXPECT_EQ(Load(), LoadProgressOutcome::Ok);
    EXPECT_EQ(DataBase::PlayerData().settings.graphicsSettings.frameRate, 144);
    EXPECT_EQ(Preferences::GetText("GameData"), R"({"Audio":)");
    EXPECT_TRUE(log.Contains("[SaveLoadData] The settings are unreadable"));
}

TEST_F(PlayerSaveServiceTest, MarksOfAnalyticsAreSavedOnce) {
    Load();
    frames.Run(50);
    // Sets the mark without sending anything. SaveEvent then finds it there and doesn't save
    // either, so the count stays at the one save of the new player.
    EXPECT_TRUE(AnalyticsSave::TryAddEvent("FIRST_START"));
    AnalyticsSave::SaveEvent("FIRST_START");
    frames.Run(50);
    EXPECT_EQ(server->received.size(), 1u);
    AnalyticsSave::SaveEvent("FIRST_FINISH");
    frames.Run(50);
    EXPECT_EQ(server->received.size(), 2u);
    EXPECT_TRUE(AnalyticsSave::HasEvent("FIRST_FINISH"));

    // With no service installed, Save gives up with a log line.
    PlayerSaveService::Install(nullptr);
    Progress().Save();
    EXPECT_TRUE(log.Contains("[SaveLoadData] Save skipped: client data services are not installed."));
}

}  // namespace
