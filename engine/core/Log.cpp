#include "engine/core/Log.h"

#include "engine/core/Event.h"
#include "engine/core/MainThread.h"
#include "engine/core/TypeName.h"

#include <fmt/chrono.h>

#include <atomic>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <ctime>

#include <unistd.h>

namespace engine {

namespace {

std::atomic<bool> echoes = true;
std::atomic<bool> hasTimestamps = false;

const char* Prefix(LogType type) {
    switch (type) {
        case LogType::Log: return "";
        case LogType::Warning: return "warning: ";
        default: return "error: ";
    }
}

std::string Timestamp() { return hasTimestamps ? fmt::format("{:%F %T}Z ", fmt::gmtime(std::time(nullptr))) : ""; }

/// A listener's exception must not reach the code that logs, and can't be logged itself.
void Tell(const Event<const LogLine&>& listeners, const LogLine& line) {
    listeners.RaiseGuarded(
        [](const std::exception& error) {
            fmt::print(stderr, "error: A listener of the log failed: {}\n", Describe(error));
        },
        line);
}

/// The log may lie on the disk that is full, so whoever started the program reads of that on its standard output,
/// unless the log is on the terminal anyway.
void TellOfFullDisk(const std::string& message) {
    static const auto& reason = *new std::string(std::strerror(ENOSPC));  // something may be logged at the very end
    if (message.find(reason) == message.npos || isatty(STDERR_FILENO)) return;
    fmt::print("{}\n", message);
    std::fflush(stdout);
}

std::string InContext(std::string_view context, const std::string& text) {
    return context.empty() ? text : fmt::format("{}: {}", context, text);
}

}  // namespace

void Log::Exception(const std::exception& error, std::string_view context) {
    Write({LogType::Exception, InContext(context, Describe(error)), StackTrace()});
}

void Log::Exception(std::exception_ptr error, std::string_view context) {
    Write({LogType::Exception, InContext(context, Describe(error)), StackTrace()});
}

void Log::Write(const LogLine& line) {
    if (echoes) {
        std::string text = fmt::format("{}{}{}\n", Prefix(line.type), Timestamp(), line.message);
        std::fwrite(text.data(), 1, text.size(), stderr);
        TellOfFullDisk(line.message);
    }
    Tell(Received(), line);
    if (!ReceivedOnMainThread().HasSubscribers()) return;
    if (MainThread::IsCurrent()) {
        Tell(ReceivedOnMainThread(), line);
    } else {
        MainThread::Post([line] { Tell(ReceivedOnMainThread(), line); });
    }
}

// Both live as long as the process: lines are written until its very end.
Event<const LogLine&>& Log::Received() {
    static auto& event = *new Event<const LogLine&>;
    return event;
}

Event<const LogLine&>& Log::ReceivedOnMainThread() {
    static auto& event = *new Event<const LogLine&>;
    return event;
}

void Log::SetEcho(bool echo) { echoes = echo; }
void Log::SetTimestamps(bool areShown) { hasTimestamps = areShown; }

}  // namespace engine
