/*
 * Starts the configuration loader against a fake web server and checks what it ends up with when
 * files are good, missing, broken or ask for a newer version. The fixture serves a complete good
 * set, and a test replaces the file it is about before it calls Load. The cache lives in temporary
 * preferences, where a good start leaves its files for a later one to fall back on.
 */
#include "game/config/NetworkConfigLoader.h"

#include "engine/device/DeviceProfile.h"
#include "engine/storage/Preferences.h"
#include "game/config/AppUpdateGate.h"
#include "tests/game/support/FakeWeb.h"
#include "tests/support/TemporaryData.h"

namespace {

using namespace engine;
using Loader = NetworkConfigLoader;

class NetworkConfig : public testing::Test {
protected:
    NetworkConfig() {
        DeviceProfile::Current().appVersion = "1.9.0";
        web.pages["/v1/region"] = {R"({"country_code":"RU"})"};
        // The spaces around the address are deliberate: the loader has to trim them.
        Serve(Loader::PlayerConfigAddress, R"({"API_URL":" http://api ","NODE_URL":"ws://node","COMPAT_KEY":"key"})");
        Serve(Loader::RoomConfigAddress, "{}");
        Serve(Loader::GameSettingsAddress, "{}");
        Serve(Loader::LaunchConfigAddress, "{}");
        Serve(Loader::WeaponBalanceAddress, R"({"Weapons":{}})");
    }

    void Serve(const std::string& file, const std::string& text, int status = 200) {
        // The version in this path has to match the appVersion set in the constructor, or the
        // loader asks for pages that are not there.
        web.pages["/Kordel_Config/Prodaction_1.9.0A/" + file] = {text, status};
    }

    /// Whether the configuration was loaded in the end.
    bool Load() {
        // Adds a new loader, then runs frames until it is done or the time is up. A loader that is
        // not done remains and can still finish later.
        SceneObject::Create("Config").Add<Loader>();
        return frames.RunUntil([] { return Loader::Instance().loadComplete(); }, 30, 0.1);
    }

    const test::TemporaryData data;
    test::Frames frames;
    test::LogRecorder log;
    test::FakeWeb web;
};

TEST_F(NetworkConfig, NamesTheServicesAndIsKeptForLater) {
    ASSERT_TRUE(Load());
    EXPECT_EQ(Loader::MainConfigsAddress(), "http://web/Kordel_Config/Prodaction_1.9.0A/");
    EXPECT_EQ(Loader::Instance().ApiUrl(), "http://api");
    EXPECT_EQ(Loader::Instance().NodeUrl(), "ws://node");
    EXPECT_EQ(Loader::Instance().CompatKey(), "key");

    const auto cached = NetworkConfigCache::Load(Loader::MainConfigsAddress()).entry;
    ASSERT_TRUE(cached);
    EXPECT_EQ(cached->weaponBalance, R"({"Weapons":{}})");
    EXPECT_TRUE(data.Preferences().find("API_URL") != std::string::npos)
        << "on the disk at once, whatever happens next";
}

TEST_F(NetworkConfig, IsTakenFromTheLastGoodStartAsAWholeWhenAFileIsMissing) {
    // The old set has another API_URL than the one served. Getting the old one shows that a single
    // missing file discards the downloaded ones too, so that two sets are never mixed.
    NetworkConfigCache::Save("http://web/Kordel_Config/Prodaction_1.9.0A/",
                             {R"({"API_URL":"http://old"})", "{}", "{}", "{}", ""});
    // A file with nothing but a space counts as missing, even with status 200.
    Serve(Loader::GameSettingsAddress, " ");
    ASSERT_TRUE(Load());
    EXPECT_EQ(Loader::Instance().ApiUrl(), "http://old");
    EXPECT_TRUE(log.Contains("запуск по кэшу от 0 мин назад"));
}

TEST_F(NetworkConfig, IsAwaitedWhenThereIsNone) {
    Serve(Loader::RoomConfigAddress, "", 404);
    EXPECT_FALSE(Load());
    EXPECT_TRUE(log.Contains("[Splashscreen] Startup failed (ConfigEmpty)"));
    // The same loader has to finish once the file appears, without being started anew.
    Serve(Loader::RoomConfigAddress, "{}");
    EXPECT_TRUE(frames.RunUntil([] { return Loader::Instance().loadComplete(); }, 10, 0.1));
    EXPECT_EQ(Loader::Instance().ApiUrl(), "http://api");
    EXPECT_TRUE(NetworkConfigCache::Load(Loader::MainConfigsAddress()).entry);
    EXPECT_TRUE(log.Contains("Не удалось загрузить конфиг \"RoomSettings.json\""));
}

class NetworkConfigWeapons : public NetworkConfig, public testing::WithParamInterface<test::FakeWeb::Page> {};

TEST_P(NetworkConfigWeapons, CanBeMissingOrBroken) {
    // Unlike the other files, the weapon balance may be missing: the start goes on with an empty
    // one.
    Serve(Loader::WeaponBalanceAddress, GetParam().body, GetParam().status);
    ASSERT_TRUE(Load());
    EXPECT_EQ(Loader::Instance().Configs().weaponBalance, "");
}
// Two failed answers, a text cut off in the middle, and valid JSON that is an array and not an
// object.
INSTANTIATE_TEST_SUITE_P(All, NetworkConfigWeapons,
                         testing::Values(test::FakeWeb::Page{"", 404}, test::FakeWeb::Page{"", 503},
                                         test::FakeWeb::Page{"{\"half"}, test::FakeWeb::Page{"[]"}));

TEST_F(NetworkConfig, ToldOfANewerVersionStopsTheStart) {
    // Newer than the 1.9.0 of the fixture, so the start is blocked. The space at the end has to be
    // trimmed.
    Serve(Loader::LaunchConfigAddress, R"({"androidMinVersion":"1.9.1 "})");
    EXPECT_FALSE(Load());
    EXPECT_TRUE(AppUpdateGate::BlocksStartup());
    EXPECT_EQ(AppUpdateGate::RequiredVersion(), "1.9.1");
}

TEST_F(NetworkConfig, IsWorthNothingWithoutReadablePlayerSettings) {
    Serve(Loader::PlayerConfigAddress, R"({"API_URL":)");
    ASSERT_TRUE(Load()) << "the start stops later, for want of an address";
    EXPECT_EQ(Loader::Instance().ApiUrl(), "");
    EXPECT_TRUE(log.Contains("В PlayerSettings.json нет API_URL"));
    // A set without an address must not be kept, or a later start could fall back on it.
    EXPECT_FALSE(Preferences::Has(NetworkConfigCache::Key));
}

TEST_F(NetworkConfig, CachedFitsOnlyItsVersionAndItsFolder) {
    using Cache = NetworkConfigCache;
    URIAddresses::Hosts().configsRu = "http://ru";
    const std::string usa = URIAddresses::MainConfigsProdactionUSA();
    EXPECT_EQ(Cache::Load(usa).miss, Cache::MissNone);

    // The cache stores the texts as they are and does not check that they are readable.
    Cache::Save(usa, {"{}", "{}", "[]", "0", "no json"});
    EXPECT_TRUE(Cache::Load(URIAddresses::MainConfigsProdactionRU()).entry) << "both serve the same";
    EXPECT_EQ(Cache::Load(URIAddresses::MainConfigsEditor()).miss, Cache::MissOtherAddress);
    // 150 s are two and a half minutes, and the age counts whole ones.
    frames.Skip(150);
    EXPECT_EQ(Cache::Load(usa).entry->AgeMinutes(), 2);

    DeviceProfile::Current().appVersion = "1.9.1";
    EXPECT_EQ(Cache::Load(usa).miss, Cache::MissOtherVersion);
    // Cut off, not an object, and an object that lacks the other entries: each has to be reported
    // as damaged and not loaded in part.
    for (const char* damaged : {"{", "[]", R"({"PlayerConfig":"{}"})"}) {
        Preferences::SetText(Cache::Key, damaged);
        EXPECT_EQ(Cache::Load(usa).miss, Cache::MissCorrupted) << damaged;
    }
}

}  // namespace
