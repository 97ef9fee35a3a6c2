/*
 * Drives the app's whole start-up on a stepped clock, with canned pages in place of its servers,
 * and checks where it ends: in an initialized game, in a problem window or at the update screen.
 * The fixture lays out the pages of a good start before scene 0 is loaded. A test may then spoil
 * some of them, load the scene and step frames until the game is ready or the time is up. Pages
 * are looked up anew for each request, so a test can mend them halfway and let the same start go
 * on.
 */
#include "content/Content.h"
#include "engine/assets/Assets.h"
#include "engine/device/DeviceProfile.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/Scenes.h"
#include "engine/sdk/Firebase.h"
#include "engine/sdk/MaxSdk.h"
#include "game/analytics/collector/RAnalytics.h"
#include "game/app/AppLayer.h"
#include "game/app/ClientApp.h"
#include "game/config/AppUpdateGate.h"
#include "game/diagnostics/console/ConsolePanel.h"
#include "game/profile/DataBase.h"
#include "game/sdk/LocalisationManager.h"
#include "game/startup/DebugConsoleActivator.h"
#include "game/startup/GameInitializer.h"
#include "game/startup/LaunchHooks.h"
#include "game/weapons/core/WeaponStorege.h"
#include "tests/game/support/FakeWeb.h"
#include "tests/support/TemporaryData.h"

namespace {

using namespace engine;
using Project::App::ClientApp;
using Project::App::ProblemKind;

/// Where the app looks for a file of its configuration.
std::string Config(const std::string& file) { return "/Kordel_Config/Prodaction_1.9.0A/" + file; }

constexpr const char* newPlayer = R"({"saveId":0,"hasData":false,"rating":0})";

/// The app's whole start-up, against fake web servers.
class Start : public testing::Test {
protected:
    Start() {
        DeviceProfile::Current().appVersion = "1.9.0";
        web.pages["/v1/region"] = {R"({"country_code":"US"})"};
        // API_URL has to be the host that FakeWeb answers for, since it finds a page by cutting
        // that prefix off the address.
        Serve("PlayerSettings.json", R"({"API_URL":"http://web","COMPAT_KEY":"key"})");
        for (const char* file : {"RoomSettings.json", "GameSettings.json", "LaunchConfig.json", "WeaponBalance.json"})
            Serve(file, "{}");
        // 3600000 ms is an hour, longer than any test here runs, so the token does not run out
        // midway.
        web.pages["/v1/auth/login"] = {
            R"({"token":"t","expiresInMs":3600000,"sessionId":"s","player":{"playerId":7,"name":"Ann","created":true}})"};
        web.pages["/v1/save"] = {newPlayer};
        Content::Register();
        LaunchHooks::BeforeFirstScene();
    }

    // Puts a whole new page in place, so an earlier status or delay of that file is gone too.
    void Serve(const std::string& file, const std::string& text) { web.pages[Config(file)] = {text}; }
    // Doubled braces are literal ones for fmt: the code "forbidden" gives
    // {"error":{"code":"forbidden"}}.
    void Refuse(const char* path, const char* code, int status) {
        web.pages[path] = {fmt::format(R"({{"error":{{"code":"{}"}}}})", code), status};
    }

    // Loads the first scene afresh, so pages and saved settings must be ready before the call. At
    // 0.05 s a frame, the default of 30 s is about 600 frames.
    bool Begin(double atMost = 30) {
        Scenes::Load(0);
        return GoOn(atMost);
    }
    // Keeps the scene as it is, so a start that has stopped or is waiting goes on from there.
    // False means only that the time ran out.
    bool GoOn(double atMost = 30) { return frames.RunUntil(&GameInitializer::IsInitialized, atMost, 0.05); }

    /// The text shown to the player, if any.
    std::optional<ProblemKind> Problem() const {
        // The app has to exist by now, so ask only after frames have run on the loaded scene.
        const auto& window = ClientApp::App()->status->Window();
        return window ? std::optional(window->kind) : std::nullopt;
    }

    const test::TemporaryData data;
    test::Frames frames;
    test::LogRecorder log;
    test::FakeWeb web;
};

TEST_F(Start, LeadsToALoadedProfileStepByStep) {
    PlayerSettings chosen;
    chosen.graphicsSettings.frameRate = 30;
    chosen.Save();
    ASSERT_TRUE(Begin());
    EXPECT_LT(Time::Real(), 2);
    EXPECT_EQ(FrameLoop::TargetFrameRate(), 30);
    EXPECT_EQ(DataBase::PlayerData().progress.playerRating, 0);
    EXPECT_TRUE(DataBase::StaticData().weaponStorege->IsLoaded());

    auto line = log.lines.begin();
    for (const char* text :
         {"GameInitializer.Init started.", "AWAIT Yield", "COMPLETED Yield", "AWAIT ShowLoadingScreen",
          "COMPLETED ShowLoadingScreen", "AWAIT InitializeRoom/Client", "AWAIT InitializeTessaroSdk",
          "TessaroInit is Init", "COMPLETED InitializeTessaroSdk", "AWAIT InitializeAuthorizationAndLoadProgress",
          "AuthorizationManager is Init", "Progress is loaded", "COMPLETED InitializeAuthorizationAndLoadProgress",
          "AWAIT InitializeWeaponStorage", "COMPLETED InitializeWeaponStorage", "COMPLETED InitializeRoom/Client",
          "Initialization is completed"}) {
        // Searches from the last match onwards, so the texts must appear in this order, while
        // other lines may lie between them.
        line = std::find_if(line, log.lines.end(),
                            [&](const LogLine& line) { return line.message.find(text) != std::string::npos; });
        ASSERT_NE(line, log.lines.end()) << text;
    }
}

TEST_F(Start, TellsTheAnalyticsOfEachStepWhoseItIs) {
    std::vector<AnalyticsEvent> events;
    // Subscribed before the scene loads, or app_start, which must be the first event, would be
    // missed.
    RAnalytics::Observed().SubscribeForever([&](const AnalyticsEvent& event, bool) { events.push_back(event); });
    ASSERT_TRUE(Begin()) << "the collector is away all the time";
    ASSERT_FALSE(events.empty());
    EXPECT_EQ(events.front().eventName, "app_start");
    for (const AnalyticsEvent& event : events) {
        EXPECT_FALSE(event.installId.empty() || event.sessionId.empty()) << event.eventName;
    }
}

TEST_F(Start, WaitsForThePlayerWhenALoginIsRefused) {
    const auto login = web.pages["/v1/auth/login"];
    Refuse("/v1/auth/login", "forbidden", 403);
    EXPECT_FALSE(Begin());
    EXPECT_EQ(Problem(), ProblemKind::SomethingWrong);
    // The page is mended before Retry, so that the new attempt meets a good answer.
    web.pages["/v1/auth/login"] = login;
    EXPECT_TRUE(ClientApp::App()->status->Retry());
    EXPECT_TRUE(GoOn());
}

TEST_F(Start, GoesOnFromARefusalThatIsDiagnosedLate) {
    const auto pages = web.pages;
    const auto tryAgain = [&](const char* path) {
        EXPECT_FALSE(GoOn());
        EXPECT_EQ(Problem(), ProblemKind::SomethingWrong) << path;
        web.pages[path] = pages.at(path);
        EXPECT_TRUE(ClientApp::App()->status->Retry());
    };
    // This answer takes 2 s, while the refusals come at once, so a refusal is there well before
    // it.
    web.pages["/health"] = {"{}", 200, 2};
    Refuse("/v1/auth/login", "not_found", 404);
    // Both are refused from the outset, but the save is asked for after the login, so its refusal
    // shows only once the login is mended.
    Refuse("/v1/save", "not_found", 404);
    Scenes::Load(0);
    tryAgain("/v1/auth/login");
    tryAgain("/v1/save");
    EXPECT_TRUE(GoOn());
}

TEST_F(Start, GoesOnWhenTheSessionCannotBeTakenBackAtOnce) {
    const auto pages = web.pages;
    Refuse("/v1/save", "session_replaced", 409);
    EXPECT_FALSE(Begin());
    // Taking the session back first meets a 500 for 3 s, then a 403, which must end in a window
    // with a working Retry.
    Refuse("/v1/auth/login", "internal", 500);
    ClientApp::App()->status->PlayHere();
    EXPECT_FALSE(GoOn(3));
    Refuse("/v1/auth/login", "forbidden", 403);
    EXPECT_FALSE(GoOn());
    EXPECT_EQ(Problem(), ProblemKind::SomethingWrong);
    web.pages = pages;
    EXPECT_TRUE(ClientApp::App()->status->Retry());
    EXPECT_TRUE(GoOn());
}

TEST_F(Start, TellsThatTheBackendIsSilentAndGoesOnByItself) {
    const auto login = web.pages["/v1/auth/login"];
    // Without a page the request gets no response at all, unlike a refusal, which carries a
    // status.
    web.pages.erase("/v1/auth/login");
    EXPECT_FALSE(Begin(12));
    EXPECT_TRUE(Problem() == ProblemKind::ServerUnavailable || Problem() == ProblemKind::NoInternet);
    web.pages["/v1/auth/login"] = login;
    // Nobody calls Retry here: the start has to repeat the login by itself and close the window.
    EXPECT_TRUE(GoOn(60));
    EXPECT_EQ(Problem(), std::nullopt);
}

TEST_F(Start, LetsThePlayerTakeTheSessionBack) {
    Refuse("/v1/save", "session_replaced", 409);
    EXPECT_FALSE(Begin());
    EXPECT_EQ(Problem(), ProblemKind::SessionReplaced);
    web.pages["/v1/save"] = {newPlayer};
    ClientApp::App()->status->PlayHere();
    EXPECT_TRUE(GoOn());
}

TEST_F(Start, EndsWithTheWishForAnUpdateWhenTheBackendRefusesThisVersion) {
    Refuse("/v1/auth/login", "update_required", 426);
    EXPECT_FALSE(Begin());
    EXPECT_TRUE(AppUpdateGate::BlocksStartup());
    EXPECT_EQ(AppUpdateGate::Source(), "api");
    EXPECT_TRUE(Scenes::Persistent().Roots().back()->name == "Update Required Screen");
    EXPECT_EQ(Problem(), std::nullopt);
}

TEST_F(Start, TellsThatThereIsNoConfigurationAndWaitsForIt) {
    // Takes away all pages at once, so not even the configuration gets a response.
    const auto pages = std::exchange(web.pages, {});
    EXPECT_FALSE(Begin(60));
    EXPECT_EQ(Problem(), ProblemKind::SomethingWrong);
    EXPECT_EQ(ClientApp::App()->status->Window()->code, "config_empty");
    web.pages = pages;
    EXPECT_TRUE(GoOn());
    EXPECT_EQ(Problem(), std::nullopt);
}

TEST_F(Start, AsksForTheUpdateAloneWhenTheConfigurationComesWithIt) {
    const auto pages = std::exchange(web.pages, {});
    EXPECT_FALSE(Begin(60));
    web.pages = pages;
    // 2.0.0 is above the app's 1.9.0, so the update is required. No problem window may be left
    // beside it, though the first 60 s passed without a configuration.
    Serve("LaunchConfig.json", R"({"AndroidMinVersion":"2.0.0"})");
    EXPECT_FALSE(GoOn());
    EXPECT_TRUE(AppUpdateGate::BlocksStartup());
    EXPECT_EQ(Problem(), std::nullopt);
}

TEST_F(Start, WithoutAnApiAddressEndsInWords) {
    Serve("PlayerSettings.json", R"({"API_URL":"  "})");
    EXPECT_FALSE(Begin());
    EXPECT_TRUE(log.Contains("Startup stopped: PlayerSettings.json has no API_URL."));
    EXPECT_EQ(Problem(), ProblemKind::SomethingWrong);
}

TEST_F(Start, GoesOnWithoutTheRemoteValues) {
    // An answer after 1000 s never comes within the test; the start has to give up after 10 s,
    // which the clock check below confirms.
    FirebaseApp::Answers().seconds = 1000;
    ASSERT_TRUE(Begin());
    EXPECT_GT(Time::Real(), 10);
    EXPECT_TRUE(log.Contains("Firebase settings were not ready in 10 seconds; using available defaults."));
}

// One service the start can do without, and the way to take it away. The cause is a plain function
// pointer, so its lambdas cannot capture; it runs after the fixture has laid out the good pages.
struct Lack {
    const char* name;
    void (*cause)(test::FakeWeb& web);
};
// GoogleTest finds this by the argument's type and prints the name instead of raw bytes.
void PrintTo(const Lack& lack, std::ostream* out) { *out << lack.name; }

struct StartWithout : Start, testing::WithParamInterface<Lack> {};

TEST_P(StartWithout, NeedsNobodyWhomTheGameCanDoWithout) {
    GetParam().cause(web);
    // Half the usual time: with the country 1000 s away, the start must go on without it.
    ASSERT_TRUE(Begin(15));
    EXPECT_EQ(Problem(), std::nullopt);
}

// The names become part of the test names, so they must be unique and hold only letters, digits
// and underscores.
INSTANTIATE_TEST_SUITE_P(
    All, StartWithout,
    testing::Values(
        Lack{"Country", [](test::FakeWeb& web) { web.pages.erase("/v1/region"); }},
        Lack{"QuickCountry", [](test::FakeWeb& web) { web.pages["/v1/region"].seconds = 1000; }},
        Lack{"WeaponBalance", [](test::FakeWeb& web) { web.pages[Config("WeaponBalance.json")] = {"", 404}; }},
        Lack{"Firebase",
             [](test::FakeWeb&) { FirebaseApp::Answers().dependencies = DependencyStatus::UnavailableOther; }},
        Lack{"Ads", [](test::FakeWeb&) { MaxSdk::Answers().initializes = false; }}),
    [](const auto& lack) { return lack.param.name; });

TEST_F(Start, TellsThatTheSdkLayerDidNotStart) {
    // The factory throws when the asset is loaded, which keeps the SDK layer from getting ready.
    Assets::Register<Tessaro::LocalisationDataSO>(
        "Localisation/Broken", {},
        []() -> std::shared_ptr<Tessaro::LocalisationDataSO> { throw std::runtime_error("no"); });
    EXPECT_FALSE(Begin(45));
    EXPECT_EQ(Problem(), ProblemKind::LoadingStalled);
}

TEST_F(Start, TellsAPlayerWhoseAccountCannotBeRemembered) {
    // With the data folder gone the new account cannot be stored, and the start must stop before
    // it asks for a login even once.
    std::filesystem::remove_all(DataFolder());
    EXPECT_FALSE(Begin());
    EXPECT_EQ(Problem(), ProblemKind::SomethingWrong);
    EXPECT_EQ(std::ranges::count(web.asked, "/v1/auth/login"), 0);
}

TEST_F(Start, OffersTheLogWhereTheConfigurationSaysSo) {
    Serve("LaunchConfig.json", R"({"ShowDebugConsole":true})");
    ASSERT_TRUE(Begin());
    const auto activator = Scenes::FindFirst<DebugConsoleActivator>();
    EXPECT_TRUE(activator->_debugConsole->IsActive());
    activator->_debugConsole->Get<PushButton>()->Click();
    EXPECT_TRUE(ConsolePanel::Find()->IsOpen());
}

TEST_F(Start, ShowsWhatWentWrongInside) {
    Scenes::Load(0);
    // Waits just until the app exists, so that the null entry gets into the list before the start
    // walks through it.
    ASSERT_TRUE(frames.RunUntil([] { return ClientApp::App() != nullptr; }));
    Scenes::FindFirst<GameInitializer>()->_listInitializable.push_back(nullptr);
    EXPECT_FALSE(GoOn());
    EXPECT_TRUE(log.Contains("Error Init: MissingReference"));
    EXPECT_EQ(Problem(), ProblemKind::SomethingWrong);
}

}  // namespace
