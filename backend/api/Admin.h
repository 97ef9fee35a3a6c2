// Admin endpoints of the running backend, over HTTP on the same port. Tests use them to provoke what players can run
// into.
#pragma once

#include "backend/Gate.h"
#include "backend/node/Node.h"

namespace Project::Backend {

/// For the help text of the program.
extern const char* const adminHelp;

void ServeAdmin(engine::Server& server, const std::string& key, Gate& gate, Node& node, Sessions& sessions);

}  // namespace Project::Backend
