// The log of the game servers: events with typed fields, for machines to read.
//
//     ServerLog::Info("room_created", {{"room", id}, {"mode", mode}, {"max", capacity}});
#pragma once

#include "engine/text/EnumNames.h"

#include <concepts>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

namespace Project::ServerLogging {

// The order matters: Write compares levels with < and >=, so Trace and Debug are dropped and
// Critical is logged as an error.
enum class ServerLogLevel : int32_t { Trace, Debug, Info, Warn, Error, Critical };

// One key and a typed value, built implicitly from the braces of a call. Texts are only viewed,
// not copied, so they must live until Write returns; a temporary string made in the call's own
// arguments does. An enum value without a named member gives an empty text.
struct LogField {
    LogField(std::string_view key, std::string_view value) : key(key), value(value) {}
    LogField(std::string_view key, const std::string& value) : key(key), value(std::string_view(value)) {}
    // Without this overload a string literal would become a bool, since the built-in pointer
    // conversion beats the one to string_view.
    LogField(std::string_view key, const char* value) : key(key), value(std::string_view(value)) {}
    LogField(std::string_view key, bool value) : key(key), value(value) {}
    LogField(std::string_view key, double value) : key(key), value(value) {}
    // Without the integer templates an int would be ambiguous, as it converts equally well to bool
    // and double.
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

class ServerLog {
public:
    using Fields = std::initializer_list<LogField>;

    static void Debug(std::string_view event, Fields fields = {}) { Write(ServerLogLevel::Debug, event, fields); }
    static void Info(std::string_view event, Fields fields = {}) { Write(ServerLogLevel::Info, event, fields); }
    static void Warn(std::string_view event, Fields fields = {}) { Write(ServerLogLevel::Warn, event, fields); }
    static void Error(std::string_view event, Fields fields = {}) { Write(ServerLogLevel::Error, event, fields); }

    /// Goes to the engine's log; it has no files of its own yet.
    static void Write(ServerLogLevel level, std::string_view event, Fields fields);
};

}  // namespace Project::ServerLogging
