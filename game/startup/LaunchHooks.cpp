/*
 * Sets up process-wide services in two batches, one before any scene and one when the first scene
 * has loaded. BeforeFirstScene runs its batch and then subscribes to SceneLoaded, whose handler
 * calls AfterFirstScene once. TesterMode and TesterRegistry take part in both: loaded or reset in
 * the first, logged or synced in the second.
 */
#include "game/startup/LaunchHooks.h"

#include "engine/scene/Scenes.h"
#include "game/analytics/outside/ThirdPartyAnalytics.h"
#include "game/analytics/probes/LowMemoryTracker.h"
#include "game/analytics/probes/MatchKillTracker.h"
#include "game/analytics/probes/MatchStageTracker.h"
#include "game/analytics/probes/PerfProbe.h"
#include "game/base/addresses/ConfigVersions.h"
#include "game/config/GameLaunchSettings.h"
#include "game/diagnostics/MainThreadStallWatchdog.h"
#include "game/diagnostics/TrimMemoryLog.h"
#include "game/diagnostics/UThread.h"
#include "game/diagnostics/cloudlog/CloudLog.h"
#include "game/diagnostics/console/ConsoleViewer.h"
#include "game/diagnostics/serverlog/ServerLogBootstrap.h"
#include "game/diagnostics/tester/TesterMode.h"
#include "game/diagnostics/tester/TesterRegistry.h"
#include "game/localisation/ProjectSdkLocalization.h"
#include "game/net/realtime/NetworkFaults.h"
#include "game/profile/TimeShift.h"
#include "game/startup/KeepScreenAwake.h"
#include "game/testing/AccountReset.h"
#include "game/testing/bridge/BridgeHost.h"
#include "game/testing/qa/window/TestWindow.h"

// Order matters: a tester's settings must apply before anything reads them.

void LaunchHooks::BeforeFirstScene() {
    Project::Net::Realtime::NetworkFaults::ResetOnLaunch();
    TesterMode::LoadAtLaunch();
    TesterRegistry::ResetOnLaunch();
    UThread::Init();
    // Created ahead of the hooks below, so the console's component exists while they run.
    engine::SceneObject::Create("Console").Add<ConsoleViewer>();
    ConfigVersions::Preload();
    ProjectSdkLocalization::Initialize();
    Project::ServerLogging::ServerLogBootstrap::Initialize();
    AccountReset::ApplyAtLaunch();
    GameLaunchSettings::Preload();
    KeepScreenAwake::Install();
    TimeShift::Load();
    ThirdPartyAnalytics::SubscribeAtLaunch();
    CloudLog::BeginAtLaunch();
    LowMemoryTracker::Subscribe();
    MatchKillTracker::Subscribe();
    MatchStageTracker::Subscribe();
    BridgeHost::StartIfRequested();

    // Static, so that the handler can reach its own subscription without a capture, and never
    // destroyed, so it stays valid up to process exit.
    static auto& firstLoad = *new engine::Subscription;
    firstLoad = engine::Scenes::SceneLoaded().Subscribe([](const auto&, engine::SceneMode) {
        // Giving up the subscription makes this a single run; later scene loads don't repeat the
        // hooks.
        firstLoad = {};
        AfterFirstScene();
    });
}

void LaunchHooks::AfterFirstScene() {
    MainThreadStallWatchdog::Install();
    TestWindow::Create();
    TesterMode::LogAtLaunch();
    TesterRegistry::SyncAtLaunch();
    PerfProbe::Install();
    TrimMemoryLog::Register();
}
