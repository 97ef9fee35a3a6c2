// Routes a request to its handler.
#pragma once

#include "engine/server/Server.h"

#include <vector>

namespace engine::detail {

struct Route {
    std::string method;             ///< empty for a websocket
    std::vector<std::string> path;  ///< its parts between the slashes
    Server::Handler handler;
    Server::SocketHandler socketHandler;
};

struct RouteMatch {
    const Route* route = nullptr;
    int status = 404;  ///< the response status when no route matches
};

class Routes {
public:
    void Add(std::string method, std::string_view path, Server::Handler handler, Server::SocketHandler socketHandler);

    /// Fills in the request's path and parameters.
    RouteMatch Find(std::string_view target, bool isSocket, ServerRequest& request) const;

private:
    std::vector<Route> _routes;
};

}  // namespace engine::detail
