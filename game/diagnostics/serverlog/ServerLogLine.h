// Formats one server log event as a line of JSON.
#pragma once

#include "game/diagnostics/serverlog/ServerLog.h"

#include <exception>
#include <span>

namespace Project::ServerLogging {

/// The process identity included in every line.
struct ServerLogIdentity {
    std::string version = "unknown";
    std::string instance;  ///< 32 digits, new for each run
    int port = 0;          ///< left out while it is 0
    std::string server;    ///< left out while it is empty
};

class ServerLogLine {
public:
    static constexpr std::string_view SchemaVersion = "1";

    /// Ends with a line feed.
    static std::string Build(const ServerLogIdentity& identity, uint64_t sequence, ServerLogLevel level,
                             std::string_view event, std::span<const LogField> fields,
                             const std::exception* failure = nullptr);
    static std::string_view LevelName(ServerLogLevel level);
    /// A twelve-digit id for an address that doesn't reveal it.
    static std::string ServerId(std::string_view address, int port);
};

/// Redacts secrets from third-party text before it is logged.
class LogRedaction {
public:
    static bool ContainsSecret(std::string_view text);
    static std::string_view Sanitize(std::string_view text);
};

}  // namespace Project::ServerLogging
