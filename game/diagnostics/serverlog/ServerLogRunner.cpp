/*
 * Runs two routines for as long as the component lives: one warns every 30 seconds until the
 * configuration is ready, the other logs a health line every 60. Both read the shared
 * ServerLogState, whose flags and providers are filled in elsewhere. In the health line, -1 stands
 * for a figure that could not be had.
 */
#include "game/diagnostics/serverlog/ServerLogRunner.h"

#include "engine/net/NetworkManager.h"
#include "game/diagnostics/ProcFiles.h"
#include "game/diagnostics/serverlog/ServerLog.h"
#include "game/diagnostics/serverlog/ServerLogState.h"

namespace Project::ServerLogging {

namespace {

constexpr double ConfigWatchSeconds = 30;
constexpr double HealthSeconds = 60;

/// Falls back to "unknown" values when there is no provider or no result.
template <class Stats>
Stats Ask(const std::function<Stats()>& provider) {
    // A throwing provider costs only its own figures; Emit still writes the line.
    try {
        if (provider) return provider();
    } catch (const std::exception&) {  // the pulse goes on
    }
    // The member initialisers make each figure -1, which keeps "not known" apart from a real 0.
    return {};
}

int ClientCount() {
    const auto manager = engine::NetworkManager::Instance();
    return manager && manager->IsServer() && manager->IsListening() ? int(manager->ConnectedClients().size()) : -1;
}

}  // namespace

ServerLogState& ServerLogState::Current() {
    // Never freed, so threads that still run at exit do not meet a destroyed object.
    static auto& state = *new ServerLogState;
    return state;
}

void ServerLogRunner::OnStart() {
    StartRoutine(WatchConfig());
    StartRoutine(Pulse());
}

void ServerLogRunner::OnQuit() { ServerLog::Flush(std::chrono::seconds(1)); }

engine::Routine ServerLogRunner::WatchConfig() {
    while (!ServerLogState::Current().isConfigReady) {
        co_yield engine::RoutineWait::RealSeconds(ConfigWatchSeconds);
        // Checked again after the wait: if the configuration arrives at second 40, there is a
        // warning at 30 and none at 60.
        if (ServerLogState::Current().isConfigReady) co_return;
        ServerLog::Warn("config_wait_pending", {{"waited_ms", int64_t(engine::Time::Real() * 1000)}});
    }
}

engine::Routine ServerLogRunner::Pulse() {
    while (true) {
        co_yield engine::RoutineWait::RealSeconds(HealthSeconds);
        Emit();
    }
}

void ServerLogRunner::Emit() {
    // Tested first, so the providers are not called for a line nobody wants.
    if (!ServerLog::IsEnabled(ServerLogLevel::Info)) return;
    const ServerLogState& state = ServerLogState::Current();
    const RoomStats rooms = Ask(state.roomStats);
    const SendQueueStats queue = Ask(state.sendQueueStats);
    // The shift turns bytes into whole mebibytes: 300,000,000 becomes 286.
    ServerLog::Info("gs_health", {{"room_count", rooms.rooms},
                                  {"player_count", rooms.players},
                                  {"client_count", ClientCount()},
                                  {"tx_q_peak", queue.peak},
                                  {"tx_q_mean", queue.mean},
                                  {"tx_q_cap", queue.capacity},
                                  {"uptime_s", int64_t(engine::Time::Real())},
                                  {"master_link", state.isMasterLinkUp.load()},
                                  {"streak", state.heartbeatSkipStreak.load()},
                                  {"pending", state.pendingJoins.load()},
                                  {"heap_mb", HeapBytes() >> 20}});
}

}  // namespace Project::ServerLogging
