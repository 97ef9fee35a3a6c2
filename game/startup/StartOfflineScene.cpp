/*
 * Waits for the network configuration, applies the match settings in it, and hands the game server
 * services to the app layer, which runs the flow from there. Start installs the services before
 * its wait, so OnUpdate can already tick them while the configuration loads. The mode for the
 * first connection is kept outside the component and is used up when the flow starts. OnDestroy
 * takes the same services out again.
 */
#include "game/startup/StartOfflineScene.h"

#include "engine/device/DeviceProfile.h"
#include "engine/text/Names.h"
#include "game/analytics/probes/MatchPerformanceProbe.h"
#include "game/app/AppLayer.h"
#include "game/app/ClientApp.h"
#include "game/app/PolygonReturnAfterRestart.h"
#include "game/config/NetworkConfigLoader.h"
#include "game/diagnostics/DebugMode.h"
#include "game/diagnostics/MainLoopStallProbe.h"
#include "game/diagnostics/console/ConsoleViewer.h"
#include "game/loading/Splashscreen.h"
#include "game/match/modes/GameSettings.h"
#include "game/match/players/MultiplayerManager.h"

using engine::Log;
using Project::App::ClientApp;
using Project::App::StartIntent;

namespace {

// Lives as long as the process, so a request made before this scene exists is still there when it
// starts. Lobby doubles as "nothing requested".
GameModeType& FirstConnectionMode() {
    static GameModeType mode = GameModeType::Lobby;
    return mode;
}

// Reads and clears the request in one step. After RequestFirstConnection(Deathmatch) the first
// call gives AfterTutorial, and the next one finds Lobby and asks PolygonReturnAfterRestart
// instead.
StartIntent TakeStartIntent() {
    switch (std::exchange(FirstConnectionMode(), GameModeType::Lobby)) {
        case GameModeType::Deathmatch: return StartIntent::AfterTutorial;
        case GameModeType::Lobby:
            return Project::App::PolygonReturnAfterRestart::ShouldReturn() ? StartIntent::PolygonRestore
                                                                           : StartIntent::Startup;
        // Any other requested mode is used up too, and ends as an ordinary start.
        default: return StartIntent::Startup;
    }
}

}  // namespace

void StartOfflineScene::RequestFirstConnection(GameModeType mode) { FirstConnectionMode() = mode; }

engine::Task<> StartOfflineScene::Start() {
    const auto& device = engine::DeviceProfile::Current();
    Log::Info("StartOfflineScene.Start started. Platform={}, isBatchMode={}, logPath={}", device.platform,
              engine::FlagText(device.isBatchMode), ConsoleViewer::CurrentLogFilePath().string());
    InstallGameServerServices();
    Splashscreen::Waiting(SplashStage::Connection);
    Splashscreen::Stage(LoadStage::Settings);

    const auto& config = NetworkConfigLoader::Instance();
    // There is no time limit here. The wait is bound to this component's lifetime, because the
    // lines after it use its members.
    co_await engine::WaitUntil([&config] { return config.loadComplete(); }, LifetimeToken());
    DebugMode::Log("Start parse gameConfig");
    // The sprite collection is dereferenced unchecked, so the scene must have set it.
    GameSettings::Apply(config.Configs().gameSettings, *_ratingSpriteCollection);
    DebugMode::Log("Finish parse gameConfig");
    StartForClient();
}

// Without a manager the services stay null. Start goes on regardless, and StartForClient then
// reports the failed startup once the configuration is there.
void StartOfflineScene::InstallGameServerServices() {
    auto manager = MultiplayerManager::Instance();
    if (!manager) {
        Log::Error("StartOfflineScene: NetworkManager.Singleton == null, вход по билету недоступен");
        return;
    }
    _gameServerServices = Project::App::GameServerServices::ForScene(*manager);
    ClientApp::InstallGameServer(_gameServerServices);
}

void StartOfflineScene::StartForClient() {
    auto app = ClientApp::App();
    if (app && _gameServerServices) {
        // The request is taken only on this path, so a start that fails below leaves it pending.
        app->StartFlow(_gameServerServices, TakeStartIntent());
        return;
    }
    Log::Error("StartOfflineScene: app layer or game server services are missing, the client does not start");
    Splashscreen::Failed(SplashStage::Startup, AnalyticsErrorCode::NotInitialized);
}

void StartOfflineScene::StartForClient(GameModeType mode) {
    using namespace Project::Contracts;
    const auto commands = ClientApp::Commands();
    if (!commands) return Log::Error("StartForClient({}): the app layer is not installed", mode);
    // The lobby is no mode to play and has a command of its own; the rest go through Play in their
    // wire form.
    if (GameModes::ToWire(mode) == GameMode::Lobby) {
        commands->GoToLobby("debug");
    } else {
        commands->Play(GameModes::ToWire(mode), PlaySource::ModeButton, "debug");
    }
}

void StartOfflineScene::StartForServer() { Log::Error("The game server runs only in the server build"); }

void StartOfflineScene::OnUpdate() {
    MainLoopStallProbe::Tick();
    MatchPerformanceProbe::Tick();
    if (_gameServerServices) _gameServerServices->Tick();
}

void StartOfflineScene::OnDestroy() {
    // Names the services being removed, and is skipped if none were installed.
    if (_gameServerServices) ClientApp::UninstallGameServer(_gameServerServices);
    _gameServerServices = nullptr;
}
