// The process-wide log. Lines may come from any thread; subscribe to receive them.
#pragma once

#include "engine/core/StackTrace.h"

#include <fmt/format.h>

#include <exception>
#include <string>
#include <string_view>

namespace engine {

template <class... Args>
class Event;

/// Tools read these numbers.
enum class LogType { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

struct LogLine {
    LogType type;
    std::string message;
    std::string stack;  ///< of errors and exceptions
};

class Log {
public:
    template <class... Args>
    static void Info(fmt::format_string<Args...> format, Args&&... args) {
        Write({LogType::Log, fmt::format(format, std::forward<Args>(args)...), {}});
    }
    template <class... Args>
    static void Warning(fmt::format_string<Args...> format, Args&&... args) {
        Write({LogType::Warning, fmt::format(format, std::forward<Args>(args)...), {}});
    }
    template <class... Args>
    static void Error(fmt::format_string<Args...> format, Args&&... args) {
        Write({LogType::Error, fmt::format(format, std::forward<Args>(args)...), StackTrace()});
    }

    /// Logged as "context: TypeName: message"; without a context the prefix is left out.
    static void Exception(const std::exception& error, std::string_view context = {});
    static void Exception(std::exception_ptr error, std::string_view context = {});

    static void Write(const LogLine& line);

    /// Raised on the thread that logs, before the log call returns.
    static Event<const LogLine&>& Received();
    /// Raised on the main thread, for lines of other threads at its next frame.
    static Event<const LogLine&>& ReceivedOnMainThread();

    /// Whether lines also go to stderr (on by default). Those of a full disk then go to stdout, too.
    static void SetEcho(bool echo);
    /// Whether those lines begin with the time in UTC, after "error: " or "warning: " (off by default).
    static void SetTimestamps(bool areShown);
};

}  // namespace engine
