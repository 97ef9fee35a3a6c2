// A game server's identity for the node and for players.
#pragma once

#include "game/net/contracts/ServerKeys.h"
#include "game/net/contracts/ServerRoute.h"

#include <string>
#include <vector>

namespace Project::GameServerHosting {

struct ServerIdentity {
    std::string instanceId;
    std::string runId;  ///< of this process
    std::string region;
    std::string compatKey;      ///< of the build
    std::string netConfigHash;  ///< hash of its client network configuration
    std::string webUrl;         ///< by which players reach its websocket, such as a proxy's; without one, its own port
    std::string apiUrl;         ///< of the backend
    int playerCapacity = 0;
    Contracts::ServerKeys keys;
    std::vector<Contracts::ServerRoute> routes;  ///< by which players reach it
};

}  // namespace Project::GameServerHosting
