/*
 * Turns engine log lines into engine_log events for the server log. Install subscribes Handle
 * under a mutex, so a second call changes nothing. From then on each received line has to pass a
 * re-entry check, a level check and a rate limit shared by all threads. What is left is written
 * with as much of its text as redaction allows.
 */
#include "game/diagnostics/serverlog/EngineLogBridge.h"

#include "engine/core/Event.h"
#include "engine/frame/Time.h"
#include "game/diagnostics/serverlog/ServerLogLine.h"

#include <atomic>
#include <mutex>

namespace Project::ServerLogging {

namespace {

constexpr int MaxPerSecond = 20;

struct State {
    std::mutex installing;
    engine::Subscription receiving;
    std::atomic<double> windowStart = 0;
    std::atomic<int> count = 0;
    std::atomic<int> suppressed = 0;
};

State& Bridge() {
    // Allocated once and left alive, so a line that arrives during static destruction still finds
    // its counters.
    static auto& state = *new State;
    return state;
}

/// A window of one second begins with the first line after the last one has ended.
bool Allow() {
    State& bridge = Bridge();
    const double now = engine::Time::Real();
    double start = bridge.windowStart;
    // Several threads may see the window end at once; the exchange lets one of them reset the
    // counters and report the drops.
    if (now - start >= 1 && bridge.windowStart.compare_exchange_strong(start, now)) {
        bridge.count = 0;
        if (const int dropped = bridge.suppressed.exchange(0)) {
            ServerLog::Warn("engine_log_suppressed", {{"dropped", dropped}, {"window_ms", 1000}});
        }
    }
    // With 50 lines in one window, 20 pass and 30 are counted; the first line of a later window
    // reports dropped 30.
    if (++bridge.count <= MaxPerSecond) return true;
    ++bridge.suppressed;
    return false;
}

}  // namespace

void EngineLogBridge::Install() {
    const std::lock_guard guard(Bridge().installing);
    if (Bridge().receiving) return;
    Bridge().windowStart = engine::Time::Real();
    Bridge().receiving = engine::Log::Received().Subscribe(Handle);
}

void EngineLogBridge::Uninstall() {
    const std::lock_guard guard(Bridge().installing);
    Bridge().receiving = {};
}

void EngineLogBridge::Handle(const engine::LogLine& line) {
    if (ServerLog::Inside()) return;
    // Indexed by the numeric value of the type, so the order has to follow engine::LogType.
    static constexpr const char* Names[] = {"Error", "Assert", "Warning", "Log", "Exception"};
    const char* type = Names[int(line.type)];
    const bool isSerious = line.type != engine::LogType::Log;
    const ServerLogLevel level = !isSerious                              ? ServerLogLevel::Debug
                                 : line.type == engine::LogType::Warning ? ServerLogLevel::Warn
                                                                         : ServerLogLevel::Error;
    // The level is checked first, so that disabled lines use up none of the quota.
    if (!ServerLog::IsEnabled(level) || !Allow()) return;
    const size_t bytes = line.message.size();
    if (!isSerious) return ServerLog::Write(level, "engine_log", {{"type", type}, {"bytes", bytes}});
    const std::string_view message = LogRedaction::Sanitize(line.message);
    if (line.stack.empty() || LogRedaction::ContainsSecret(line.stack)) {
        return ServerLog::Write(level, "engine_log", {{"type", type}, {"bytes", bytes}, {"msg", message}});
    }
    ServerLog::Write(level, "engine_log", {{"type", type}, {"bytes", bytes}, {"msg", message}, {"stack", line.stack}});
}

}  // namespace Project::ServerLogging
