// The game's chattier log lines, written only while they are switched on.
#pragma once

#include "engine/core/Log.h"

// Passes messages on to the engine log while Enabled is true and drops them otherwise. The three
// levels share the switch, so errors sent through here are silent too. Arguments are evaluated
// even when nothing is written.
class DebugMode {
public:
    static inline bool Enabled = false;

    template <class... Args>
    static void Log(fmt::format_string<Args...> format, Args&&... args) {
        if (Enabled) engine::Log::Info(format, std::forward<Args>(args)...);
    }
    template <class... Args>
    static void LogWarning(fmt::format_string<Args...> format, Args&&... args) {
        if (Enabled) engine::Log::Warning(format, std::forward<Args>(args)...);
    }
    template <class... Args>
    static void LogError(fmt::format_string<Args...> format, Args&&... args) {
        if (Enabled) engine::Log::Error(format, std::forward<Args>(args)...);
    }
};
