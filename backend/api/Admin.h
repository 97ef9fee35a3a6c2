// What whoever runs the backend can do to it while it runs, over HTTP on the same port. Tests provoke in this way what
// players meet.
#pragma once

#include "backend/Gate.h"
#include "backend/node/Node.h"

namespace Project::Backend {

/// For the help text of the program.
extern const char* const adminHelp;

void ServeAdmin(engine::Server& server, const std::string& key, Gate& gate, Node& node, Sessions& sessions);

}  // namespace Project::Backend
