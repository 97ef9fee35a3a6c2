// Turns the server log on where the environment asks for it:
//
//     GS_LOG_ENABLE=1        without it there is no such log
//     GS_LOG_DIR=folder      where its files are; Logs in the data folder when not given
//     GS_LOG_STDOUT=1        every line goes to standard output too; "critical": only those
//     GS_LOG_LEVEL=warning   the lowest level that is written; info when not given
#pragma once

#include "game/diagnostics/serverlog/ServerLog.h"

namespace Project::ServerLogging {

class ServerLogBootstrap {
public:
    /// Before the first scene.
    static void Initialize();
    static ServerLogLevel ParseLevel(std::string_view text);
};

}  // namespace Project::ServerLogging
