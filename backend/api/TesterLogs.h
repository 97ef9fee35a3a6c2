// Keeps the logs that testers' devices send, as FOLDER/DEVICE/RUN.log.
#pragma once

#include "engine/server/Server.h"

#include <filesystem>

namespace Project::Backend {

/// Anybody may send, so each run and the folder as a whole are bounded.
void ServeTesterLogs(engine::Server& server, std::filesystem::path folder);

}  // namespace Project::Backend
