// The documents that an app loads before anything else, and the look-ups that tell it its country.
#pragma once

#include "engine/server/Server.h"

namespace Project::Backend {

/// Every configuration folder holds the same documents, by their path in it. PlayerSettings.json gets the addresses of
/// this backend, as they are at each request.
void ServeConfigFiles(engine::Server& server, const std::string& backendUrl,
                      std::map<std::string, std::string> documents);

}  // namespace Project::Backend
