// The one region of a machine, which apps measure like any other.
#pragma once

#include "backend/Node.h"

namespace Project::Backend {

inline constexpr const char* localRegion = "local";

void ServeRegions(engine::Server& server, Node& node);

}  // namespace Project::Backend
