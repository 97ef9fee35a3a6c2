// The log of the game servers: events with typed fields, for machines to read.
//
//     ServerLog::Info("room_created", {{"room", id}, {"mode", mode}, {"max", capacity}});
#pragma once

#include "engine/text/EnumNames.h"

#include <chrono>
#include <concepts>
#include <exception>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

namespace Project::ServerLogging {

enum class ServerLogLevel : int32_t { Trace, Debug, Info, Warn, Error, Critical };

struct LogField {
    LogField(std::string_view key, std::string_view value) : key(key), value(value) {}
    LogField(std::string_view key, const std::string& value) : key(key), value(std::string_view(value)) {}
    /// Null leaves the field out.
    LogField(std::string_view key, const char* value)
        : key(key), value(value ? std::string_view(value) : std::string_view()) {}
    LogField(std::string_view key, bool value) : key(key), value(value) {}
    LogField(std::string_view key, double value) : key(key), value(value) {}
    template <std::signed_integral T>
    LogField(std::string_view key, T value) : key(key), value(int64_t(value)) {}
    template <std::unsigned_integral T>
    LogField(std::string_view key, T value) : key(key), value(uint64_t(value)) {}
    /// The member's name.
    template <engine::DescribedEnum E>
    LogField(std::string_view key, E value)
        : key(key),
          value(engine::FindEnumMember(engine::MembersOf<E>(), int64_t(value))
                    ? engine::FindEnumMember(engine::MembersOf<E>(), int64_t(value))->name
                    : std::string_view()) {}

    std::string_view key;
    std::variant<std::string_view, int64_t, uint64_t, double, bool> value;
};

struct ServerLogSettings;

class ServerLog {
public:
    using Fields = std::initializer_list<LogField>;

    // Thread-safe; never block or fail. No-ops while the log is off.
    static void Trace(std::string_view event, Fields fields = {}) { Write(ServerLogLevel::Trace, event, fields); }
    static void Debug(std::string_view event, Fields fields = {}) { Write(ServerLogLevel::Debug, event, fields); }
    static void Info(std::string_view event, Fields fields = {}) { Write(ServerLogLevel::Info, event, fields); }
    static void Warn(std::string_view event, Fields fields = {}) { Write(ServerLogLevel::Warn, event, fields); }
    static void Error(std::string_view event, Fields fields = {}) { Write(ServerLogLevel::Error, event, fields); }
    static void Error(std::string_view event, const std::exception& failure, Fields fields = {}) {
        Write(ServerLogLevel::Error, event, fields, &failure);
    }
    static void Write(ServerLogLevel level, std::string_view event, Fields fields,
                      const std::exception* failure = nullptr);

    static ServerLogLevel MinLevel();
    /// Errors are always enabled once the log is on.
    static bool IsEnabled(ServerLogLevel level);

    /// Turns the log on. Does nothing when it is on already, or when its files can't be prepared.
    static void Configure(const ServerLogSettings& settings);
    static bool IsConfigured();
    /// Adds the server's public identity to every later line. Only the first port counts.
    static void SetInstanceIdentity(int port, std::string_view address);
    static void Flush(std::chrono::milliseconds timeout);
    static void Shutdown(std::chrono::milliseconds timeout);

    /// For a process that is about to die: written before this returns, and the last line of all.
    static void EmitFatalSync(std::string_view event, const std::exception* failure, Fields fields = {});
    /// This thread is writing a line right now, so whatever it logs meanwhile must not come back here.
    static bool Inside();
};

}  // namespace Project::ServerLogging
