/*
 * Turns the routes of a seat into endpoints, keeping their order, and picks one for each attempt.
 * Every route resolves to either an endpoint or a text that says why it can't be used, so one bad
 * route doesn't spoil the others.
 */
#include "game/net/gameserver/GameServerRoutes.h"

#include "engine/http/Url.h"
#include "engine/text/EnumNames.h"
#include "engine/text/Unicode.h"

#include <algorithm>

namespace Project::Net::GameServer {

using Contracts::RouteKind;
using Contracts::ServerRoute;

// Accepts only ws and wss, and encrypts only for wss. The original text is kept as the address for
// logs.
static GameServerRoutes::Resolution FromUrl(RouteKind kind, const std::string& text) {
    const std::optional<engine::Url> url = engine::Url::Parse(text);
    if (!url) return {{}, fmt::format("bad url \"{}\"", text)};
    const bool isSecure = url->scheme == "wss";
    if (!isSecure && url->scheme != "ws") return {{}, fmt::format("url must use ws or wss: \"{}\"", text)};
    // The target includes the query, which therefore counts towards the limit: 127 characters
    // pass, 128 don't.
    if (url->target.size() > GameServerRoutes::MaxWebSocketPathLength) {
        return {{},
                fmt::format("path is longer than {}: \"{}\"", GameServerRoutes::MaxWebSocketPathLength, url->target)};
    }
    return {GameServerEndpoint{kind, url->host, url->port, true, isSecure, url->target, text}, ""};
}

static GameServerRoutes::Resolution FromHostAndPort(const ServerRoute& route) {
    const std::string host = route.host.value_or("");
    const int32_t port = route.port.value_or(0);
    // A missing port reads as 0 and fails here. The range check also makes the narrowing to 16
    // bits below lossless.
    if (engine::IsBlank(host) || port < 1 || port > 65535) {
        return {{}, fmt::format("bad host or port \"{}:{}\"", host, route.port ? std::to_string(port) : "")};
    }
    return {
        GameServerEndpoint{
            .kind = RouteKind::Udp, .host = host, .port = uint16_t(port), .address = fmt::format("{}:{}", host, port)},
        ""};
}

std::string GameServerEndpoint::ToString() const { return fmt::format("{} {}", kind, address); }

GameServerRoutes::Resolution GameServerRoutes::Resolve(const ServerRoute& route, const RouteEnvironment& environment) {
    switch (route.kind) {
        case RouteKind::Relay:
        // A missing URL becomes an empty text and is left to the parser to judge.
        case RouteKind::Direct: return FromUrl(route.kind, route.url.value_or(""));
        case RouteKind::Udp:
            if (!environment.supportsUdp) return {{}, "UDP is not available on this platform"};
            return FromHostAndPort(route);
        case RouteKind::Discord:
            // The function doubles as the platform check: when it is unset, routes of this kind
            // are skipped.
            if (!environment.discordUrl) return {{}, "not a Discord client"};
            if (engine::IsBlank(route.path.value_or(""))) return {{}, "empty path"};
            return FromUrl(route.kind, environment.discordUrl(*route.path));
        case RouteKind::Unknown: break;
    }
    return {{}, "unknown kind"};
}

std::vector<GameServerEndpoint> GameServerRoutes::Usable(const std::vector<ServerRoute>& routes,
                                                         const RouteEnvironment& environment,
                                                         std::vector<std::string>& skipped) {
    std::vector<GameServerEndpoint> endpoints;
    for (const ServerRoute& route : routes) {
        Resolution resolution = Resolve(route, environment);
        if (resolution.endpoint) {
            endpoints.push_back(std::move(*resolution.endpoint));
        } else {
            // The kind is put in front, so the line makes sense in a joined list.
            skipped.push_back(fmt::format("{}: {}", route.kind, resolution.problem));
        }
    }
    return endpoints;
}

const GameServerEndpoint& GameServerRoutes::ForAttempt(const std::vector<GameServerEndpoint>& endpoints, int attempt) {
    // Needs at least one endpoint, which Connect ensures. With two, attempts 1, 2 and 3 give
    // indexes 0, 1 and 1.
    return endpoints.at(size_t(std::clamp(attempt, 1, int(endpoints.size())) - 1));
}

}  // namespace Project::Net::GameServer
