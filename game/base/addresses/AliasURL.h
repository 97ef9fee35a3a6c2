// The one point through which the addresses of our services pass, for a build that runs in a web page and may only call
// the page's own host. In this build they stay as they are.
#pragma once

#include <map>
#include <string>

class AliasURL {
public:
    /// Below which path of the page's host such a build would find each origin. Nothing reads it yet.
    static const std::map<std::string, std::string>& Aliases();

    /// The page that the app was opened from; empty when there is none.
    static std::string& PageAddress();

    static std::string GetLinkWithAlias(std::string url) { return url; }
    /// Empty, with an error in the log, when there is no page.
    static std::string GetPageHost();
    /// Takes a path on the page's host, or an address with "<pagehost>" in place of it. Empty when there is no page.
    static std::string GetDiscordWebSocketLink(std::string urlOrPath);
};
