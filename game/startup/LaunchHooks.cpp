#include "game/startup/LaunchHooks.h"

#include "engine/scene/Scenes.h"
#include "game/analytics/LowMemoryTracker.h"
#include "game/analytics/MatchKillTracker.h"
#include "game/analytics/MatchStageTracker.h"
#include "game/diagnostics/ConsoleViewer.h"
#include "game/diagnostics/MainThreadStallWatchdog.h"
#include "game/diagnostics/UThread.h"
#include "game/diagnostics/serverlog/ServerLogBootstrap.h"
#include "game/startup/KeepScreenAwake.h"
#include "game/startup/config/ConfigVersions.h"
#include "game/startup/config/GameLaunchSettings.h"
#include "game/startup/localisation/ProjectSdkLocalization.h"
#include "game/testing/AccountReset.h"
#include "game/testing/TesterMode.h"
#include "game/testing/ThirdPartyAnalytics.h"
#include "game/testing/TimeShift.h"
#include "game/testing/bridge/BridgeHost.h"

// Each in its place: a tester's settings hold before anybody reads what they change.

void LaunchHooks::BeforeFirstScene() {
    TesterMode::LoadAtLaunch();
    UThread::Init();
    engine::SceneObject::Create("Console").Add<ConsoleViewer>();
    ConfigVersions::Preload();
    ProjectSdkLocalization::Initialize();
    Project::ServerLogging::ServerLogBootstrap::Initialize();
    AccountReset::ApplyAtLaunch();
    GameLaunchSettings::Preload();
    KeepScreenAwake::Install();
    TimeShift::Load();
    ThirdPartyAnalytics::SubscribeAtLaunch();
    LowMemoryTracker::Subscribe();
    MatchKillTracker::Subscribe();
    MatchStageTracker::Subscribe();
    BridgeHost::StartIfRequested();

    static auto& firstLoad = *new engine::Subscription;
    firstLoad = engine::Scenes::SceneLoaded().Subscribe([](const auto&, engine::SceneMode) {
        firstLoad = {};
        AfterFirstScene();
    });
}

void LaunchHooks::AfterFirstScene() {
    MainThreadStallWatchdog::Install();
    TesterMode::LogAtLaunch();
}
