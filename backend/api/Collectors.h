// Endpoints for what apps report outside of gameplay: analytics events, and the list of testers' devices.
#pragma once

#include "backend/Database.h"
#include "engine/server/Server.h"

namespace Project::Backend {

/// Events are accepted and dropped; the devices of testers are remembered.
void ServeCollectors(engine::Server& server, Database& database);

}  // namespace Project::Backend
