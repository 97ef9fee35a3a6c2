// Which routes to a game server a client can use.
#include "game/net/gameserver/GameServerRoutes.h"

#include <gmock/gmock.h>

namespace Project::Net::GameServer {

using Contracts::RouteKind;
using Contracts::ServerRoute;
using testing::ElementsAre;
using testing::IsEmpty;

// Puts the whole result into one text: the problem if the route can't be used, otherwise the
// address, host, port and path, and whether it is encrypted.
std::string Resolve(const ServerRoute& route) {
    const auto [endpoint, problem] = GameServerRoutes::Resolve(route, {});
    if (!endpoint) return problem;
    return fmt::format("{} {}:{}{}{}", endpoint->address, endpoint->host, endpoint->port, endpoint->webSocketPath,
                       endpoint->useEncryption ? " encrypted" : "");
}

TEST(GameServerRoutes, AreResolvedOrExplained) {
    auto url = [](std::string text) { return ServerRoute{.kind = RouteKind::Direct, .url = std::move(text)}; };
    auto udp = [](std::string host, int port) {
        return ServerRoute{.kind = RouteKind::Udp, .host = std::move(host), .port = port};
    };
    // Without a port, wss means 443. The query stays part of the path, and an address without a
    // path gets "/".
    EXPECT_EQ(Resolve(url("wss://play.example/x?y=1")), "wss://play.example/x?y=1 play.example:443/x?y=1 encrypted");
    EXPECT_EQ(Resolve(url("ws://play.example:7777")), "ws://play.example:7777 play.example:7777/");
    EXPECT_EQ(Resolve(url("http://play.example")), "url must use ws or wss: \"http://play.example\"");
    EXPECT_EQ(Resolve(url("play")), "bad url \"play\"");
    // The slash and 126 letters make a path of exactly 127, the longest that is accepted. One more
    // letter is refused.
    const std::string longest = "ws://a/" + std::string(126, 'x');
    EXPECT_THAT(Resolve(url(longest)), testing::StartsWith("ws://a/"));
    EXPECT_THAT(Resolve(url(longest + "x")), testing::StartsWith("path is longer than 127: \"/xxx"));
    EXPECT_EQ(Resolve(udp("play.example", 7777)), "play.example:7777 play.example:7777");
    EXPECT_EQ(Resolve(udp("play.example", 65536)), "bad host or port \"play.example:65536\"");
    EXPECT_EQ(Resolve(udp(" ", 1)), "bad host or port \" :1\"");
    // A route without a port is described with nothing after the colon, unlike one whose port is
    // out of range.
    EXPECT_EQ(Resolve({.kind = RouteKind::Udp, .host = "a"}), "bad host or port \"a:\"");
    EXPECT_EQ(Resolve({.kind = RouteKind::Discord, .path = "/x"}), "not a Discord client");
    EXPECT_EQ(Resolve({}), "unknown kind");
}

TEST(GameServerRoutes, AreTriedInOrder) {
    std::vector<std::string> skipped;
    // The bad route in the middle is left out with its kind and problem noted, and the others keep
    // their order.
    const auto endpoints = GameServerRoutes::Usable({{.kind = RouteKind::Udp, .host = "a", .port = 1},
                                                     {.kind = RouteKind::Udp, .host = "a", .port = 0},
                                                     {.kind = RouteKind::Relay, .url = "ws://b"}},
                                                    {}, skipped);
    EXPECT_THAT(skipped, ElementsAre("Udp: bad host or port \"a:0\""));
    std::vector<std::string> tried;
    // Attempts count from 1. With two endpoints, attempt 3 stays with the last one instead of
    // starting over.
    for (int attempt : {1, 2, 3}) tried.push_back(GameServerRoutes::ForAttempt(endpoints, attempt).address);
    EXPECT_THAT(tried, ElementsAre("a:1", "ws://b", "ws://b"));
    EXPECT_THAT(GameServerRoutes::Usable({{}}, {}, skipped), IsEmpty());
}

}  // namespace Project::Net::GameServer
