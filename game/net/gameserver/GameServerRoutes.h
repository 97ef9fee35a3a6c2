// A seat's routes to a game server, as addresses that this client can connect to.
#pragma once

#include "game/net/contracts/ServerRoute.h"

#include <functional>
#include <vector>

namespace Project::Net::GameServer {

struct GameServerEndpoint {
    Contracts::RouteKind kind{};
    std::string host;
    uint16_t port = 0;
    bool useWebSockets = false;
    bool useEncryption = false;
    std::string webSocketPath;  ///< with its query
    std::string address;        ///< for people

    std::string ToString() const;
    bool operator==(const GameServerEndpoint&) const = default;
};

/// Which routes this build supports.
struct RouteEnvironment {
    bool supportsUdp = true;
    /// Makes an address of a route's path, in a build for that platform.
    std::function<std::string(const std::string& path)> discordUrl;
};

struct GameServerRoutes {
    static constexpr size_t MaxWebSocketPathLength = 127;

    struct Resolution {
        std::optional<GameServerEndpoint> endpoint;
        std::string problem;  ///< why there is none
    };
    static Resolution Resolve(const Contracts::ServerRoute& route, const RouteEnvironment& environment);

    /// In the order of the seat. Adds a line for each route that can't be taken.
    static std::vector<GameServerEndpoint> Usable(const std::vector<Contracts::ServerRoute>& routes,
                                                  const RouteEnvironment& environment,
                                                  std::vector<std::string>& skipped);

    /// Attempts count from 1. Extra attempts reuse the last address.
    static const GameServerEndpoint& ForAttempt(const std::vector<GameServerEndpoint>& endpoints, int attempt);
};

}  // namespace Project::Net::GameServer
