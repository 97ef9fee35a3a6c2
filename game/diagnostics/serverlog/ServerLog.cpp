/*
 * Holds the process-wide state of the server log and passes events to its writer. Configure
 * prepares the writer, identity and level, and publishes the writer last; a null writer means that
 * the log is off. Write builds a line from the current identity and the next sequence number and
 * enqueues it, while EmitFatalSync has the writer put it out directly. A flag for each thread
 * keeps logging from re-entering itself.
 */
#include "game/diagnostics/serverlog/ServerLog.h"

#include "engine/crypto/SecureRandom.h"
#include "game/diagnostics/serverlog/ServerLogWriter.h"

#include <atomic>

namespace Project::ServerLogging {

namespace {

/// What other threads may be using is replaced, and never freed.
struct LogOutput {
    std::atomic<ServerLogWriter*> writer = nullptr;
    std::atomic<const ServerLogIdentity*> identity = nullptr;
    std::atomic<ServerLogLevel> minLevel = ServerLogLevel::Info;
    std::atomic<uint64_t> sequence = 0;
    std::vector<std::shared_ptr<ServerLogWriter>> writers;
    std::vector<std::unique_ptr<const ServerLogIdentity>> identities;

    // The old identity is kept as well, since another thread may have loaded its pointer and still
    // be building a line from it.
    void Take(std::unique_ptr<const ServerLogIdentity> newIdentity) {
        identity = newIdentity.get();
        identities.push_back(std::move(newIdentity));
    }
};

LogOutput& Log() {
    static auto& state = *new LogOutput;
    return state;
}

// Belongs to the thread, so one thread writing a line doesn't silence the others.
thread_local bool isInside = false;

struct InsideMark {
    InsideMark() { isInside = true; }
    ~InsideMark() { isInside = false; }
};

std::string Build(ServerLogLevel level, std::string_view event, ServerLog::Fields fields,
                  const std::exception* failure = nullptr) {
    // Needs an identity to have been set. The number is raised before use, so the first line after
    // Configure has seq 1.
    return ServerLogLine::Build(*Log().identity.load(), ++Log().sequence, level, event, {fields.begin(), fields.size()},
                                failure);
}

}  // namespace

bool ServerLog::IsConfigured() { return Log().writer != nullptr; }
bool ServerLog::Inside() { return isInside; }
ServerLogLevel ServerLog::MinLevel() { return Log().minLevel; }

bool ServerLog::IsEnabled(ServerLogLevel level) {
    // With a minimum of Critical, Error still passes and Warn doesn't.
    return IsConfigured() && (level >= ServerLogLevel::Error || level >= MinLevel());
}

void ServerLog::Write(ServerLogLevel level, std::string_view event, Fields fields, const std::exception* failure) {
    ServerLogWriter* writer = Log().writer;
    // The writer is loaded once, so a Shutdown in between can't turn the pointer used below into
    // null.
    if (!writer || isInside || !IsEnabled(level)) return;
    const InsideMark mark;
    try {
        writer->Enqueue(Build(level, event, fields, failure), level);
    } catch (const std::exception&) {  // a log line must not crash the game
    }
}

void ServerLog::Configure(const ServerLogSettings& settings) {
    LogOutput& log = Log();
    if (log.writer) return;
    // Anything logged on this thread during the setup is dropped instead of reaching a
    // half-prepared log.
    const InsideMark mark;
    try {
        const auto writer = std::make_shared<ServerLogWriter>(
            settings, [](auto level, auto event, auto fields) { return Build(level, event, fields); });
        // Comes before Start, because the writer's callback builds lines too and they need the
        // identity.
        log.Take(std::make_unique<ServerLogIdentity>(ServerLogIdentity{
            .version = settings.version.empty() ? "unknown" : settings.version, .instance = engine::NewGuidDigits()}));
        log.minLevel = settings.minLevel;
        log.sequence = 0;
        writer->Start();
        writer->Enqueue(Build(ServerLogLevel::Info, "logging_started",
                              {{"min_level", ServerLogLine::LevelName(settings.minLevel)},
                               {"schema_version", ServerLogLine::SchemaVersion},
                               {"file", writer->MainPath().string()}}),
                        ServerLogLevel::Info);
        // The list owns the writer before other threads can see it. If a step above throws,
        // nothing is published and the log stays off.
        log.writers.push_back(writer);
        log.writer = writer.get();
    } catch (const std::exception&) {  // the server continues without a log
    }
}

void ServerLog::SetInstanceIdentity(int port, std::string_view address) {
    const ServerLogIdentity* known = Log().identity;
    if (!known || known->port > 0 || port < 1) return;
    // A changed copy replaces the identity, because other threads may be reading the present one.
    auto identity = std::make_unique<ServerLogIdentity>(*known);
    identity->port = port;
    if (!address.empty()) identity->server = ServerLogLine::ServerId(address, port);
    Log().Take(std::move(identity));
}

void ServerLog::Flush(std::chrono::milliseconds timeout) {
    if (ServerLogWriter* writer = Log().writer) writer->Flush(timeout);
}

void ServerLog::Shutdown(std::chrono::milliseconds timeout) {
    // The exchange turns the log off for new lines and makes sure that just one caller stops the
    // writer.
    if (ServerLogWriter* writer = Log().writer.exchange(nullptr)) writer->Stop(timeout);
}

void ServerLog::EmitFatalSync(std::string_view event, const std::exception* failure, Fields fields) {
    // There is no level check: a fatal line is written whatever the minimum is.
    ServerLogWriter* writer = Log().writer;
    if (!writer || isInside) return;
    const InsideMark mark;
    try {
        writer->WriteFatal(Build(ServerLogLevel::Critical, event, fields, failure));
    } catch (const std::exception&) {  // the process dies anyway
    }
}

}  // namespace Project::ServerLogging
