/*
 * Exports the built-in rules into a temporary folder, spoils or changes files there, and checks
 * what HostRules::Load makes of them. Load gives the documents by file name or throws, and Mistake
 * turns the exception into its message so that tests can compare it. The fixture exports anew for
 * each test, so a test may leave its folder in any state.
 */
#include "content/config/HostRules.h"

#include "content/Content.h"
#include "content/DataFiles.h"
#include "engine/json/Json.h"
#include "game/weapons/core/balance/WeaponBalanceConfig.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

using namespace engine;

namespace {

class HostRulesTest : public testing::Test {
protected:
    HostRulesTest() {
        Content::Register();
        HostRules::Export(folder);
    }

    // A file that can't be read ends the test here through value(), rather than passing for empty
    // rules.
    Json Read(const std::string& file) const { return ParseJson(ReadFile(folder / file).value()); }

    /// Empty when the rules are sound.
    std::string Mistake() const {
        try {
            HostRules::Load(folder);
            return "";
        } catch (const std::exception& error) {
            return error.what();
        }
    }

    test::TemporaryData data;
    // Built from data.path, so data has to stay declared before it.
    const std::filesystem::path folder = data.path / "rules";
};

}  // namespace

TEST_F(HostRulesTest, TakeTheFolderInPlaceOfTheBuiltInFiles) {
    EXPECT_EQ(Mistake(), "") << "its own export";
    // A file that is gone must be replaced by the built-in one, while the changed
    // GameSettings.json must be served as it stands.
    std::filesystem::remove(folder / "RoomSettings.json");
    Json settings = Read("GameSettings.json");
    settings["DeathmatchConfig"]["dethmatchTime"] = 77;
    WriteFile(folder / "GameSettings.json", ToText(settings));
    create_directory(folder / ".git");
    // The text isn't valid JSON, so taking this file for one of the rules would be noticed even
    // before it is served.
    WriteFile(folder / ".git/config.json", "{");

    const auto documents = HostRules::Load(folder);
    EXPECT_EQ(documents.at("GameSettings.json"), ToText(settings));
    EXPECT_EQ(documents.at("RoomSettings.json"), DataFiles::In("config")["RoomSettings.json"]);
    EXPECT_FALSE(documents.contains(".git/config.json")) << "everything served is public";
}

TEST_F(HostRulesTest, GiveNewWeaponsTheirBuiltInNumbers) {
    const Json all = Read("WeaponBalance.json");
    Json kept = all;
    // Plays a host's file that was written before this weapon existed.
    kept["Weapons"].erase("SCAR");
    // Differs from the export to show that filling in the missing weapon leaves the host's own
    // numbers alone.
    kept["Weapons"]["M16"]["PoolCapacity"] = 7;
    WriteFile(folder / "WeaponBalance.json", ToText(kept));

    const Json served = ParseJson(HostRules::Load(folder).at("WeaponBalance.json"));
    EXPECT_EQ(served["Weapons"]["SCAR"], all["Weapons"]["SCAR"]);
    EXPECT_EQ(served["Weapons"]["M16"]["PoolCapacity"], 7);
}

TEST_F(HostRulesTest, NameTheFileAndTheMemberOfAMistake) {
    // The file is named without its extension, the changes are laid over its exported content, and
    // the mistake is a part of the expected message.
    struct Case {
        const char *file, *changes, *mistake;
    };
    // The rules really spell the member dethmatchTime, so the usual spelling deathmatchTime is the
    // unknown name here. A null for the whole DeathmatchConfig is reported at the member inside
    // it.
    const Case cases[]{
        {"GameSettings", R"({"DeathmatchConfig": {"dethmatchTime": "60"}})", "dethmatchTime expects a whole number"},
        {"GameSettings", R"({"DeathmatchConfig": {"dethmatchTime": 90.5}})", "dethmatchTime expects a whole number"},
        {"GameSettings", R"({"DeathmatchConfig": {"deathmatchTime": 60}})", "no member deathmatchTime, but startPl"},
        {"GameSettings", R"({"DeathmatchConfig": {"dethmatchTime": null}})", "dethmatchTime expects a value"},
        {"GameSettings", R"({"DeathmatchConfig": null})", "DeathmatchConfig.dethmatchTime expects 1 or more"},
        {"GameSettings", R"({"Room1x1Config": {"startDelayTime": -3}})", "Room1x1Config.startDelayTime expects no neg"},
        {"GameSettings", R"({"RatingConfigs": null})", "RatingConfigs is missing"},
        {"RoomSettings", R"({"players": {"duel": 3}})", "players.duel expects 2"},
        {"RoomSettings", R"({"players": {"deathmach": 4}})", "no member deathmach, but lobby"},
        {"PlayerSettings", R"({"COMPAT_KEY": 1})", "COMPAT_KEY expects a text"},
        {"PlayerSettings", R"({"COMPAT_KEY": null})", "COMPAT_KEY expects a text"},
        {"LaunchConfig", R"({"ShowDebugConsole": "yes"})", "ShowDebugConsole expects true or false"},
        {"Announcements/Daily", R"({"JSONs": {"EN": "{\"utcTime\": \"six\"}"}})", "JSONs.EN: six is not a time"},
        {"Announcements/Daily", R"({"JSONs": {"EN": "{\"title\": \"Soon\"}"}})", "JSONs.EN: utcTime expects a time"},
        {"WeaponBalance", R"({"Weapons": {"SCAR": null, "Scar": {}}})",
         "Weapons: missing fields [], unknown fields [Scar]"},
        {"WeaponBalance", R"({"Weapons": {"SCAR": {"PoolCapacity": 87.5}}})", "SCAR.PoolCapacity has an invalid value"},
        {"WeaponBalance", R"({"Weapons": {"SCAR": {"Settings": {"TimeBetweenAttack": -1}}}})",
         "Weapons.SCAR.Settings.TimeBetweenAttack expects no negative number"}};
    for (const auto& [file, changes, mistake] : cases) {
        const std::filesystem::path path = folder / (std::string(file) + ".json");
        const std::string before = ReadFile(path).value();
        Json json = ParseJson(before);
        // Unlike a merge patch, this can write a null.
        std::function<void(Json&, const Json&)> lay = [&](Json& on, const Json& from) {
            // Objects are entered and other values replaced, so {"Weapons": {"SCAR":
            // {"PoolCapacity": 87.5}}} changes one number and keeps its neighbours. The operator
            // [] adds a name that isn't there, which is how the misspelled members get in.
            for (auto& [name, value] : from.items()) value.is_object() ? lay(on[name], value) : void(on[name] = value);
        };
        lay(json, ParseJson(changes));
        WriteFile(path, ToText(json));
        // The message has to begin with the path of the file, so that a host knows which one to
        // correct.
        EXPECT_THAT(Mistake(), testing::AllOf(testing::StartsWith(path.string()), testing::HasSubstr(mistake)));
        // Puts the file back, so each case has a single mistake and the check after the loop finds
        // sound rules again.
        WriteFile(path, before);
    }
    EXPECT_EQ(Mistake(), "");
    // The content is a plain empty object, so only the file's name can be the mistake.
    WriteFile(folder / "GameSetings.json", "{}");
    EXPECT_THAT(Mistake(), testing::HasSubstr("GameSetings.json is none of the rules"));
}
