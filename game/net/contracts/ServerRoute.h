// One way by which a client can reach a game server.
#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>

#include <cstdint>
#include <optional>
#include <string>

namespace Project::Contracts {

enum class RouteKind { Unknown, Relay, Direct, Udp, Discord };
BOOST_DESCRIBE_ENUM(RouteKind, Unknown, Relay, Direct, Udp, Discord)

/// Which members apply depends on the kind.
struct ServerRoute {
    RouteKind kind{};
    std::optional<std::string> url;
    std::optional<std::string> host;
    std::optional<int32_t> port;
    std::optional<std::string> path;
};
BOOST_DESCRIBE_STRUCT(ServerRoute, (), (kind, url, host, port, path))

}  // namespace Project::Contracts
