/*
 * Checks how a web socket link is built from the address of the page and a URL or path, with the
 * page's host put in for each placeholder.
 */
#include "game/base/addresses/AliasURL.h"

#include <gtest/gtest.h>

namespace {

TEST(AliasURL, LeadsToTheHostOfThePage) {
    struct Case {
        const char* page;
        const char* urlOrPath;
        const char* link;
    };
    // Only the host reaches the links: scheme, port, path and query are dropped.
    constexpr const char* arena = "https://play.site.example:8443/arena?room=1";
    for (const auto& [page, urlOrPath, link] : {
             Case{arena, "wss://<pagehost>/ws", "wss://play.site.example/ws"},
             Case{arena, "/ws", "wss://play.site.example/ws"},
             Case{arena, "ws?from=<pagehost>&to=<pagehost>",
                  "wss://play.site.example/ws?from=play.site.example&to=play.site.example"},
             Case{arena, "WS://other/ws", "WS://other/ws"},
             Case{arena, " ", ""},
             Case{"", "/ws", ""},
             Case{"play.site.example", "ws://other/ws", ""},
         }) {
        // The address is shared state that outlasts a case, so each case sets its own. Without a
        // usable page address even a complete URL gives an empty link.
        AliasURL::PageAddress() = page;
        EXPECT_EQ(AliasURL::GetDiscordWebSocketLink(urlOrPath), link) << page << " " << urlOrPath;
    }
}

}  // namespace
