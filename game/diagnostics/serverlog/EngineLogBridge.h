// Forwards the engine log to the server log: warnings and errors with their text, secrets redacted; other lines without
// their text. Floods are cut off and counted.
#pragma once

#include "engine/core/Log.h"

namespace Project::ServerLogging {

class EngineLogBridge {
public:
    // From any thread
    static void Install();
    static void Uninstall();
    static void Handle(const engine::LogLine& line);
};

}  // namespace Project::ServerLogging
