// Carries the engine's log into the server log: warnings and errors with their texts, without secrets, and of the rest
// only that it was there. A flood is cut off and counted.
#pragma once

#include "engine/core/Log.h"

namespace Project::ServerLogging {

class EngineLogBridge {
public:
    static void Install();
    static void Handle(const engine::LogLine& line);
};

}  // namespace Project::ServerLogging
