/*
 * Reads the environment and starts the server log with everything that feeds it. Initialize
 * configures the log first and gives up if that failed; then it adds the identity, connects the
 * engine log, writes a start event and creates the runner object. Last come the two ways out:
 * quitting writes a final event and shuts the log down, and a terminate handler records an
 * uncaught exception before the process aborts.
 */
#include "game/diagnostics/serverlog/ServerLogBootstrap.h"

#include "engine/device/DeviceProfile.h"
#include "engine/frame/AppEvents.h"
#include "engine/json/Json.h"
#include "engine/scene/SceneObject.h"
#include "engine/storage/Files.h"
#include "engine/text/Unicode.h"
#include "game/diagnostics/serverlog/EngineLogBridge.h"
#include "game/diagnostics/serverlog/ServerLogRunner.h"
#include "game/diagnostics/serverlog/ServerLogWriter.h"

#include <cstdlib>

namespace Project::ServerLogging {

namespace {

std::string ReadVariable(const char* name) {
    const char* value = std::getenv(name);
    // An unset variable and an empty one are treated alike.
    return value ? value : "";
}

std::filesystem::path ResolveDirectory() {
    const std::string directory = ReadVariable("GS_LOG_DIR");
    return directory.empty() ? engine::DataFolder() / "Logs" : std::filesystem::path(directory);
}

/// The engine's own log goes to standard error, which is usually redirected to a file.
std::string ConsoleLog() {
    std::error_code none;
    // Gives an empty path where the link can't be read, for example on a system without /proc.
    return std::filesystem::read_symlink("/proc/self/fd/2", none);
}

/// A manually configured server has its public address in a file.
void ApplyInstanceIdentity() {
    const auto text = engine::ReadFile(engine::DataFolder() / "GameServerSettings.json");
    if (!text) return;
    // A missing GameServerInfo or PORT, or malformed text, ends in the handler below. A missing
    // ADDRESS is accepted: the lines then have a port but no server id.
    try {
        const engine::Json info = engine::ParseJson(*text).at("GameServerInfo");
        ServerLog::SetInstanceIdentity(info.at("PORT").get<int>(), info.value("ADDRESS", ""));
    } catch (const std::exception&) {  // lines are written without it
    }
}

void CreateRunner() {
    try {
        auto& runner = engine::SceneObject::Create("ServerLogRunner");
        runner.KeepAcrossScenes();
        // The object has been told to outlive scene changes, so the runner isn't lost with the
        // first scene.
        runner.Add<ServerLogRunner>();
    } catch (const std::exception& failure) {
        ServerLog::Error("logging_runner_failed", failure);
    }
}

void HandleQuitting() {
    // Has to come before Shutdown, after which lines are dropped. The uptime loses its fraction:
    // 59.9 seconds are written as 59.
    ServerLog::Info("process_quitting",
                    {{"reason", "application_quitting"}, {"uptime_s", int64_t(engine::Time::Real())}});
    ServerLog::Shutdown(std::chrono::seconds(2));
}

std::terminate_handler previousHandler = nullptr;

[[noreturn]] void HandleUnhandledException() {
    try {
        // Throwing the exception again is how its type and message are reached. Terminate can also
        // be called without one, and then the event goes out with no failure attached.
        if (auto failure = std::current_exception()) std::rethrow_exception(failure);
        ServerLog::EmitFatalSync("unhandled_exception", nullptr, {{"terminating", true}});
    } catch (const std::exception& failure) {
        ServerLog::EmitFatalSync("unhandled_exception", &failure, {{"terminating", true}});
    } catch (...) {
        // Something that isn't a std::exception was thrown, so there is no message to report.
        ServerLog::EmitFatalSync("unhandled_exception", nullptr, {{"terminating", true}});
    }
    // The handler that was there before still gets its turn. The abort covers the case that there
    // was none or that it returned, which a terminate handler must not do.
    if (previousHandler) previousHandler();
    std::abort();
}

}  // namespace

ServerLogLevel ServerLogBootstrap::ParseLevel(std::string_view text) {
    const std::string word = engine::ToLower(engine::Trim(text));
    if (word == "trace") return ServerLogLevel::Trace;
    if (word == "debug") return ServerLogLevel::Debug;
    if (word == "warn" || word == "warning") return ServerLogLevel::Warn;
    if (word == "error") return ServerLogLevel::Error;
    if (word == "critical" || word == "fatal") return ServerLogLevel::Critical;
    // Unknown words and empty text end up here, so a misspelt level still gives a usable log.
    return ServerLogLevel::Info;
}

void ServerLogBootstrap::Initialize() {
    if (ReadVariable("GS_LOG_ENABLE") != "1") return;
    // "1" mirrors from Trace upwards, "critical" in any case mirrors from Critical upwards, and
    // any other value turns the mirror off.
    const std::string mirror = ReadVariable("GS_LOG_STDOUT");
    const bool isCriticalOnly = engine::EqualIgnoringCase(mirror, "critical");
    const auto& device = engine::DeviceProfile::Current();
    ServerLog::Configure({.directory = ResolveDirectory(),
                          .version = device.appVersion,
                          .minLevel = ParseLevel(ReadVariable("GS_LOG_LEVEL")),
                          .mirrorsToStdout = mirror == "1" || isCriticalOnly,
                          .mirrorMinLevel = isCriticalOnly ? ServerLogLevel::Critical : ServerLogLevel::Trace});
    // Configure swallows its exceptions, so this is the way to learn that it failed. Nothing below
    // is installed then.
    if (!ServerLog::IsConfigured()) return;
    // Done before the first event below, so that it carries the port already.
    ApplyInstanceIdentity();
    EngineLogBridge::Install();
    ServerLog::Info("server_process_started", {{"platform", device.platform},
                                               {"batch_mode", device.isBatchMode},
                                               {"build", device.buildId},
                                               {"path", ConsoleLog()}});
    CreateRunner();
    engine::AppEvents::Quitting().SubscribeForever(HandleQuitting);
    // The former handler is kept for HandleUnhandledException to call.
    previousHandler = std::set_terminate(HandleUnhandledException);
}

}  // namespace Project::ServerLogging
