/*
 * Decides at launch whether the bridge is wanted, keeps it alive across scenes and carries
 * commands over to the main thread. Run prepares the log, the analytics and the command table,
 * then adds the component whose OnCreate opens the server. Other threads put calls into a locked
 * queue, and OnUpdate empties it each frame. The shared state outlives the component, so a bridge
 * that is stopped and started again within one process keeps its run id and frame count.
 */
#include "game/testing/bridge/BridgeHost.h"

#include "engine/crypto/SecureRandom.h"
#include "engine/device/Android.h"
#include "engine/device/DeviceProfile.h"
#include "engine/frame/AppEvents.h"
#include "engine/math/Rounding.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Unicode.h"
#include "game/config/GameLaunchSettings.h"
#include "game/testing/bridge/BridgeCall.h"
#include "game/testing/bridge/BridgeLog.h"
#include "game/testing/bridge/BridgeServer.h"
#include "game/testing/bridge/commands/BridgeAds.h"
#include "game/testing/bridge/commands/BridgeAnalytics.h"
#include "game/testing/bridge/commands/BridgeCloudLog.h"
#include "game/testing/bridge/commands/BridgeCombat.h"
#include "game/testing/bridge/commands/BridgeFlow.h"
#include "game/testing/bridge/commands/BridgeGame.h"
#include "game/testing/bridge/commands/BridgeInput.h"
#include "game/testing/bridge/commands/BridgeTester.h"
#include "game/testing/bridge/commands/BridgeTools.h"
#include "game/testing/bridge/commands/BridgeUi.h"
#include "game/testing/bridge/commands/BridgeWait.h"
#include "game/testing/bridge/commands/BridgeWeapons.h"

#include <atomic>
#include <mutex>

using engine::Android;
using engine::Preferences;

namespace {

// Ping reads the atomic fields from connection threads while the main thread writes them. The
// queue of calls has the lock instead.
struct State {
    const std::string runId = engine::NewGuidDigits().substr(0, 8);
    // Taken when the state is first used, so uptime counts from then and not from the start of the
    // process.
    const double start = engine::Time::Real();
    std::atomic<double> lastFrame = start;
    std::atomic<int> frame = 0;
    std::atomic<bool> isFocused = true;
    std::atomic<bool> isPaused = false;
    std::atomic<bool> isForAgent = false;

    engine::Ref<BridgeHost> instance;
    double frameSeconds = 0;  ///< the usual length of a frame

    std::atomic<int> port = 0;
    // Written before the server starts.
    std::string startedBy, platform, device;

    std::mutex lock;
    std::vector<std::shared_ptr<BridgeCall>> calls;  ///< wait for the main thread
};

State& Bridge() {
    // Never freed, so threads that still use it at exit don't find it destroyed.
    static auto& state = *new State;
    return state;
}

bool TakeStartOnce() {
    if (Preferences::GetInt(BridgeHost::StartOnceKey) == 0) return false;
    // Removed and saved before the bridge starts, so the request holds for one launch even if the
    // game crashes later.
    Preferences::Delete(BridgeHost::StartOnceKey);
    Preferences::Save();
    return true;
}

/// A flag at the start of the app counts only in builds for testers.
bool RequestedByAdb() {
    // A failure to read the launch parameters is logged and counts as no request, so it can't stop
    // the game from starting.
    try {
        if (!Android::HasLaunchExtra("agent_bridge")) return false;
        if (Android::HasMetaData("agent_bridge_adb")) return true;
        engine::Log::Warning("[AgentBridge] запуск с agent_bridge проигнорирован: сборка не APK для тестов");
    } catch (const std::exception& error) {
        engine::Log::Warning("[AgentBridge] параметр запуска не прочитан: {}", error.what());
    }
    return false;
}

bool RequestedByAdbProperty() {
    try {
        return engine::Trim(Android::SystemProperty("debug.halvex.bridge")) == "1";
    } catch (const std::exception& error) {
        engine::Log::Warning("[AgentBridge] флаг debug.halvex.bridge не прочитан: {}", error.what());
        return false;
    }
}

/// Null when nobody wants the bridge.
const char* LaunchReason() {
    // Has to stay first: it uses up the flag even when another reason would do. Further down, it
    // could be skipped and the flag would start the bridge on some later launch.
    if (TakeStartOnce()) return "перезапуск командой app.restart";
    if (GameLaunchSettings::Instance().StartAgentBridge) return "настройка сборки";
    if (BridgeHost::StartOnLaunch()) return "тестовое окно";
    if (RequestedByAdb()) return "запуск по ADB";
    if (RequestedByAdbProperty()) return "флаг debug.halvex.bridge";
    return nullptr;
}

void RegisterCommands() {
    BridgeCommands::Register();
    BridgeLog::Register();
    BridgeAnalytics::Register();
    BridgeUi::Register();
    BridgeWait::Register();
    BridgeInput::Register();
    BridgeGame::Register();
    BridgeFlow::Register();
    BridgeTools::Register();
    BridgeCloudLog::Register();
    BridgeCombat::Register();
    BridgeWeapons::Register();
    BridgeAds::Register();
    BridgeTester::Register();
}

}  // namespace

void BridgeHost::StartIfRequested() {
    // Leaves before LaunchReason, so a run in batch mode doesn't use up the start-once flag.
    if (engine::DeviceProfile::Current().isBatchMode) return;
    if (const char* reason = LaunchReason()) Run(reason, true);
}

bool BridgeHost::Run(const std::string& reason, bool forAgent) {
    State& bridge = Bridge();
    // With a host already there, the new reason and forAgent are ignored. A host that found no
    // free port still counts, so this returns false until Stop has removed it.
    if (bridge.instance) return IsRunning();
    bridge.isForAgent = forAgent;
    // Installed before the server, so that log lines written while it starts are captured too.
    BridgeLog::Install();
    BridgeAnalytics::Install();
    // The table survives Stop, so it is filled only on the first run.
    if (BridgeCommands::IsEmpty()) RegisterCommands();
    bridge.startedBy = reason;
    bridge.platform = engine::DeviceProfile::Current().platform;
    bridge.device = engine::DeviceProfile::Current().deviceId;
    auto& object = engine::SceneObject::Create("AgentBridge");
    object.KeepAcrossScenes();
    // Comes last, because OnCreate opens the server, and its threads read the command table and
    // the strings above without a lock.
    object.Add<BridgeHost>();
    return IsRunning();
}

void BridgeHost::Stop() {
    if (auto host = Bridge().instance) host->Object().Destroy();
}

// Both parts are needed: after a failed start or a shutdown the host can exist without a server.
bool BridgeHost::IsRunning() { return Bridge().instance && Bridge().instance->_server; }
bool BridgeHost::IsAgentSession() { return IsRunning() && Bridge().isForAgent; }
int BridgeHost::Port() { return Bridge().port; }
const std::string& BridgeHost::StartedBy() { return Bridge().startedBy; }

bool BridgeHost::StartOnLaunch() { return Preferences::GetInt(StartOnLaunchKey) == 1; }

void BridgeHost::SetStartOnLaunch(bool start) {
    Preferences::SetInt(StartOnLaunchKey, start);
    Preferences::Save();
}

void BridgeHost::StartOnceOnNextLaunch() {
    Preferences::SetInt(StartOnceKey, 1);
    Preferences::Save();
}

void BridgeHost::Enqueue(std::shared_ptr<BridgeCall> call) {
    std::lock_guard guard(Bridge().lock);
    Bridge().calls.push_back(std::move(call));
}

engine::Json BridgeHost::Ping() {
    // Each value is read on its own, so the answer is not a snapshot of a single moment.
    const State& bridge = Bridge();
    return {{"bridge", Version},
            {"run", bridge.runId},
            {"port", bridge.port.load()},
            {"startedBy", bridge.startedBy},
            {"agentSession", bridge.isForAgent.load()},
            {"platform", bridge.platform},
            {"device", bridge.device},
            {"frame", Frame()},
            {"secondsSinceLastFrame", engine::RoundToEven(SecondsSinceLastFrame(), 2)},
            {"uptime", engine::RoundToEven(Uptime(), 1)},
            {"focused", bridge.isFocused.load()},
            {"paused", bridge.isPaused.load()}};
}

const std::string& BridgeHost::RunId() { return Bridge().runId; }
double BridgeHost::Uptime() { return engine::Time::Real() - Bridge().start; }
int BridgeHost::Frame() { return Bridge().frame; }
double BridgeHost::SecondsSinceLastFrame() { return engine::Time::Real() - Bridge().lastFrame; }

// 0 until the first frame has been measured.
double BridgeHost::FramesPerSecond() { return Bridge().frameSeconds > 0 ? 1 / Bridge().frameSeconds : 0; }

BridgeHost::BridgeHost() = default;
BridgeHost::~BridgeHost() = default;

void BridgeHost::OnCreate() {
    State& bridge = Bridge();
    bridge.instance = this;
    // Otherwise the time since the last frame would count from the creation of the state, or from
    // the last frame of an earlier host.
    bridge.lastFrame = engine::Time::Real();
    // The range is 7900 to 7904. If none can be had, the host stays without a server.
    _server = BridgeServer::TryStart(FirstPort, PortAttempts, BridgeCommands::Handle);
    if (!_server) {
        engine::Log::Warning("[AgentBridge] порты {}-{} заняты, мост выключен", FirstPort,
                             FirstPort + PortAttempts - 1);
        return;
    }
    bridge.port = _server->Port;
    engine::Log::Info("[AgentBridge] слушает 127.0.0.1:{}, запуск {}, включил: {}. Команды: /help", _server->Port,
                      bridge.runId, bridge.startedBy);
    _quitting = engine::AppEvents::Quitting().Subscribe([this] { Shutdown(); });
}

void BridgeHost::OnUpdate() {
    State& bridge = Bridge();
    bridge.lastFrame = engine::Time::Real();
    ++bridge.frame;
    const double newest = engine::Time::UnscaledDelta();
    // The first frame is taken whole, each later one moves the average by a tenth of the
    // difference: after a usual 0.016 s, one frame of 0.116 s gives 0.026 s.
    bridge.frameSeconds += (newest - bridge.frameSeconds) * (bridge.frameSeconds > 0 ? 0.1 : 1);
    BridgeAds::ApplyPending();
    BridgeCombat::Tick();
    // Repeats until the queue is found empty, so a call that arrives while others run still starts
    // in this frame.
    while (true) {
        std::vector<std::shared_ptr<BridgeCall>> calls;
        {
            std::lock_guard guard(bridge.lock);
            // Takes the whole batch under the lock and runs it outside, so connection threads can
            // go on adding calls while commands execute.
            calls.swap(bridge.calls);
        }
        if (calls.empty()) return;
        for (const auto& call : calls) call->Run();
    }
}

void BridgeHost::OnPause(bool paused) { Bridge().isPaused = paused; }
void BridgeHost::OnFocus(bool focused) { Bridge().isFocused = focused; }

void BridgeHost::OnDestroy() {
    Shutdown();
    // Clears the reference only if it still means this host, so that a newer one is not forgotten.
    if (Bridge().instance == engine::Ref<BridgeHost>(this)) Bridge().instance = nullptr;
}

// Reached both when the app quits and when the component is destroyed. The first call drops the
// server, and a later one finds none and returns before the cleanup.
void BridgeHost::Shutdown() {
    _quitting.End();
    if (!_server) return;
    _server.reset();
    BridgeInput::Release();
    BridgeLog::Uninstall();
    BridgeAnalytics::Uninstall();
    BridgeCombat::Uninstall();
    engine::Log::Info("[AgentBridge] мост выключен");
}
