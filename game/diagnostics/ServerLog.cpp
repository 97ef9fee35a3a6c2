/*
 * Flattens an event and its fields into one line, such as "room_created room=5 max=8", and passes
 * it to the engine's log as an error, a warning or plain information.
 */
#include "game/diagnostics/ServerLog.h"

#include "engine/core/Log.h"

namespace Project::ServerLogging {

void ServerLog::Write(ServerLogLevel level, std::string_view event, Fields fields) {
    if (level < ServerLogLevel::Info) return;
    std::string line(event);
    for (const LogField& field : fields) {
        std::visit([&](const auto& value) { line += fmt::format(" {}={}", field.key, value); }, field.value);
    }
    if (level >= ServerLogLevel::Error) return engine::Log::Error("{}", line);
    if (level == ServerLogLevel::Warn) return engine::Log::Warning("{}", line);
    engine::Log::Info("{}", line);
}

}  // namespace Project::ServerLogging
