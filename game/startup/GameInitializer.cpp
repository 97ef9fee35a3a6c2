/*
 * Runs startup as a chain of coroutines and passes each update on to the client's services.
 * OnCreate launches Init, which turns exceptions into a failure screen, and Start takes the steps
 * in order: app layer, loading screen, SDK, sign-in, storages, listed components, then a scene.
 * The order carries data: sign-in loads the profile that the settings step reads, and the tutorial
 * prepared after sign-in runs only at the end. A scene chosen through StartIn skips the tutorial.
 */
#include "game/startup/GameInitializer.h"

#include "engine/device/DeviceProfile.h"
#include "engine/text/Names.h"
#include "engine/text/Unicode.h"
#include "game/analytics/StartupFlowAnalytics.h"
#include "game/analytics/outside/FirebaseInit.h"
#include "game/analytics/outside/FirebaseRemoteConfigLoader.h"
#include "game/analytics/probes/AppLifecycleTracker.h"
#include "game/app/AppLayer.h"
#include "game/app/ClientApp.h"
#include "game/app/connection/NoticeQueue.h"
#include "game/config/NetworkConfigLoader.h"
#include "game/diagnostics/DebugMode.h"
#include "game/diagnostics/MainThreadStallWatchdog.h"
#include "game/diagnostics/NetworkStateWatcher.h"
#include "game/diagnostics/console/ConsoleViewer.h"
#include "game/loading/LoadScreen.h"
#include "game/loading/LoadScreenManager.h"
#include "game/loading/Splashscreen.h"
#include "game/match/maps/MapAssetsDependencyLoader.h"
#include "game/profile/DataBase.h"
#include "game/sdk/NetGate.h"
#include "game/sdk/TessaroInit.h"
#include "game/skins/CharacterSkinsStorage.h"
#include "game/startup/SignInSteps.h"
#include "game/startup/StartOfflineScene.h"
#include "game/tutorial/FirstSessionTutorial.h"
#include "game/weapons/core/WeaponStorege.h"

using engine::Log;
using engine::Task;
using Project::App::ClientApp;
using Project::Scripts::Analytics::Facades::StartupFlowAnalytics;
using Tessaro::TessaroInit;

namespace {

// Shared by the whole process and never cleared, so once a start has finished, Init turns any
// further one away.
bool hasStarted = false;

std::string& ChosenScene() {
    // Created on first use and never destroyed, so it can be used during static initialization and
    // at exit.
    static auto& scene = *new std::string;
    return scene;
}

/// Around every step that the start waits for.
void LogTime(const char* event) { DebugMode::Log("[TIME CHECK] {} {}", float(engine::Time::Real()), event); }

/// None for the values that are built in.
std::optional<std::string> LoadWeaponConfig() {
    const std::string& balance = NetworkConfigLoader::Instance().Configs().weaponBalance;
    // Text can be present and still hold nothing: "{}" isn't blank but parses to an empty value,
    // so the built-in values are used as well.
    if (!engine::IsBlank(balance) && !engine::ParseJson(balance).empty()) return balance;
    Log::Info("[GameInitializer] LoadWeaponConfig: Weapon balance is empty; using WeaponData defaults.");
    return {};
}

}  // namespace

void GameInitializer::StartIn(std::string scene) { ChosenScene() = std::move(scene); }
bool GameInitializer::IsInitialized() { return hasStarted; }

void GameInitializer::OnCreate() {
    StartupFlowAnalytics::AppStart();
    const auto& device = engine::DeviceProfile::Current();
    Log::Info("[TestLog] GameInitializer.Init started. Platform={}, isBatchMode={}, logPath={}", device.platform,
              engine::FlagText(device.isBatchMode), ConsoleViewer::CurrentLogFilePath().string());
    DebugMode::Enabled = true;
    Init().Forget();
}

Task<> GameInitializer::Init() {
    if (IsInitialized()) {
        Log::Error("Attempt to initialize the game when it has already been initialized");
        co_return;
    }
    // Start ends by loading another scene, and this object must outlive that to go on ticking the
    // services.
    Object().KeepAcrossScenes();
    try {
        co_await Start();
    } catch (const engine::OperationCanceled&) {
        // Passed on before the general handler, so a cancelled start isn't reported as a failed
        // one.
        throw;  // the app ends
    } catch (const std::exception& error) {
        Log::Error("Error Init: {}", engine::Describe(error));
        StartupFlowAnalytics::LoadingFailed(AnalyticsErrorCode::InternalException, error.what());
        // An early failure can come before the load screen exists. The splash screen is told in
        // either case.
        if (LoadScreen::IsInit()) LoadScreen::Show(std::string(error.what()));
        Splashscreen::Failed(SplashStage::Startup, AnalyticsErrorCode::InternalException);
    }
}

Task<> GameInitializer::Start() {
    ClientApp::InstallAppLayer();
    // The scene's values become the defaults, set before the service starts. SignInSteps later
    // asks the same loader for the mode and variant.
    FirebaseRemoteConfigLoader::ConfigureABTestDefaults(_abTestMode, _abTestAcceptedVariant);
    ABTestService::Init();

    LogTime("AWAIT Yield");
    co_await engine::NextFrame(LifetimeToken());
    LogTime("COMPLETED Yield");

    LogTime("AWAIT ShowLoadingScreen");
    co_await ShowLoadingScreen();
    LogTime("COMPLETED ShowLoadingScreen");
    Splashscreen::Waiting(SplashStage::Startup);

    LogTime("AWAIT InitializeRoom/Client");
    // On false nothing below runs: no scene is loaded and IsInitialized() stays false.
    if (!co_await InitializeClient()) {
        Splashscreen::Failed(SplashStage::Startup, AnalyticsErrorCode::NotInitialized);
        co_return;
    }
    LogTime("COMPLETED InitializeRoom/Client");

    InitializeListed();
    SetupApplicationSettings();
    DebugMode::Log("Initialization is completed");
    // Set before the event is raised, so that handlers which ask IsInitialized() get true.
    hasStarted = true;
    OnInitialized.Raise();
    StartupFlowAnalytics::InitializationCompleted();

    // InitializeClient prepared no tutorial in this case, so the branch must leave before
    // RunAsync.
    if (!ChosenScene().empty()) {
        Splashscreen::Hide();
        LoadScreenManager::LoadScene(ChosenScene());
        co_return;
    }
    Splashscreen::Stage(LoadStage::Prepare);
    // Each exit of the tutorial leads to the same offline scene; Battle only adds a request for a
    // first connection in Deathmatch.
    if (co_await FirstSessionTutorial::RunAsync(_tutorial, LifetimeToken()) == TutorialExit::Battle) {
        StartOfflineScene::RequestFirstConnection(GameModeType::Deathmatch);
    }
    Splashscreen::Hide();
    LoadScreenManager::LoadScene(StartOfflineScene::BuildIndex);
}

Task<> GameInitializer::ShowLoadingScreen() {
    DebugMode::Log("Await LoadScreen Init");
    co_await engine::WaitUntil(&LoadScreen::IsInit, LifetimeToken());
    LoadScreen::Show(std::string());
}

/// False when the start ends here, and the player has been told why.
Task<bool> GameInitializer::InitializeClient() {
    Splashscreen::Stage(LoadStage::Sdk);
    LogTime("AWAIT InitializeTessaroSdk");
    co_await InitializeTessaroSdk();
    LogTime("COMPLETED InitializeTessaroSdk");

    Splashscreen::Stage(LoadStage::Auth);
    NetGate::InitPlayerName();
    LogTime("AWAIT InitializeAuthorizationAndLoadProgress");
    if (!co_await SignInSteps::Run(FindFirebase(), LifetimeToken())) co_return false;
    LogTime("COMPLETED InitializeAuthorizationAndLoadProgress");

    // Prepared before the storages load and kept in _tutorial until Start runs it.
    if (ChosenScene().empty()) {
        _tutorial = FirstSessionTutorial::Prepare(_tutorialSettings, TutorialLaunchMode::Auto, LifetimeToken());
    }

    LogTime("AWAIT InitializeWeaponStorage");
    co_await InitializeStorages();
    LogTime("COMPLETED InitializeWeaponStorage");
    // Not awaited, so the map assets don't hold up the start.
    MapAssetsDependencyLoader::BeginLoad().Forget();
    co_return true;
}

Task<> GameInitializer::InitializeTessaroSdk() {
    DebugMode::Log("Await TessaroInit Init");
    co_await engine::WaitUntil(&TessaroInit::IsInitialized, LifetimeToken());
    LoadScreen::SetMainTxt(LoadScreen::TextOf("Loading"));
    DebugMode::Log("TessaroInit is Init");
}

/// Other code can find the catalogues immediately and check whether they are loaded.
Task<> GameInitializer::InitializeStorages() {
    // Both tasks are created before SetStaticData but awaited after it, so the catalogues are
    // registered before this coroutine waits for them.
    auto skins = _characterSkinsStorage->Init();
    auto weapons = _weaponStorege->Init(LoadWeaponConfig());
    DataBase::SetStaticData({.weaponStorege = _weaponStorege,
                             .characterSkinsStorage = _characterSkinsStorage,
                             .ratingSpriteCollection = _ratingSpriteCollection,
                             .mobileControlsLayouts = _mobileControlsLayouts});
    co_await skins;
    co_await weapons;
    // Weapons are required: the exception ends in Init's handler and stops the start. Skins that
    // aren't loaded only leave out the analytics event.
    if (!_weaponStorege->IsLoaded()) throw std::runtime_error("Weapon storage initialization failed.");
    if (_characterSkinsStorage->IsLoaded()) StartupFlowAnalytics::AddressablesLoaded();
}

// Returns the first match. Null is allowed: SignInSteps::Run then neither starts Firebase nor
// waits for its settings.
engine::Ref<FirebaseInit> GameInitializer::FindFirebase() const {
    for (const auto& entry : _listInitializable) {
        if (auto firebase = entry.As<FirebaseInit>()) return firebase;
    }
    return nullptr;
}

void GameInitializer::InitializeListed() {
    for (const auto& entry : _listInitializable) {
        if (auto initializable = entry.As<IInitializable>()) {
            // An entry without the interface is logged and passed over, and the rest still get
            // their Init.
            initializable->Init();
        } else {
            Log::Error("{} does not implement IInitializable", entry->Object().name);
        }
    }
}

void GameInitializer::SetupApplicationSettings() {
    DataBase::PlayerData().settings.graphicsSettings.Apply();
    // Limits the time step after a slow frame: with the limit of 0.1, a stall of 0.5 seconds
    // advances the game by 0.1.
    if (TessaroInit::Instance()->IsMobile()) engine::Time::SetMaxDelta(MobileMaximumDeltaTime);
}

// Updates can arrive while startup is still installing the services, hence the test before each
// tick. The notices are flushed last, so those sent during the ticks are handled in the same
// update.
void GameInitializer::OnUpdate() {
    NetworkStateWatcher::Tick();
    if (auto api = ClientApp::ApiServices()) api->Tick();
    if (auto realtime = ClientApp::RealtimeServices()) realtime->Tick();
    if (auto app = ClientApp::App()) app->Tick();
    Project::App::NoticeQueue::Flush();
}

void GameInitializer::OnPause(bool paused) {
    MainThreadStallWatchdog::ReportPause(paused);
    AppLifecycleTracker::ReportPause(paused);
    if (!paused) ResumeServices();
}

void GameInitializer::OnFocus(bool focused) {
    if (focused) ResumeServices();
}

// Called for the end of a pause and for regained focus, so one return to the app can bring two
// calls.
void GameInitializer::ResumeServices() {
    if (auto api = ClientApp::ApiServices()) api->OnResumed();
    if (auto realtime = ClientApp::RealtimeServices()) realtime->OnResumed();
}
