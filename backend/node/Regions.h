// The one region of a machine, which apps measure like any other.
#pragma once

#include "backend/node/Node.h"

namespace Project::Backend {

inline constexpr const char* localRegion = "local";

/// The backend's address is read at each greeting.
void ServeRegions(Node& node, const std::string& backendUrl);

}  // namespace Project::Backend
