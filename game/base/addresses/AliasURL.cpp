/*
 * Maps service origins to paths and builds WebSocket addresses on the host of the page that opened
 * the app. PageAddress holds the shared page address, which has to be set before GetPageHost or
 * GetDiscordWebSocketLink can give a result.
 */
#include "game/base/addresses/AliasURL.h"

#include "engine/core/Log.h"
#include "engine/http/Url.h"
#include "engine/text/Unicode.h"
#include "game/base/addresses/URIAddresses.h"

#include <algorithm>
#include <vector>

using engine::Log;

const std::map<std::string, std::string>& AliasURL::Aliases() {
    static const auto& aliases = *new auto([] {
        // A fresh set with the default hosts, so overrides made in URIAddresses::Hosts() don't
        // reach this map.
        const ServiceHosts hosts;
        std::vector<std::string> origins{hosts.configsUsa,
                                         hosts.configsRu,
                                         hosts.configsDev,
                                         hosts.analytics,
                                         hosts.testLogs,
                                         hosts.ipToCountry,
                                         hosts.ipGeolocation,
                                         "https://api.halvex.example",
                                         "https://storage.halvex.example"};
        for (const std::string host :
             {"game-usa.halvex.example", "game-ru.halvex.example", "game-dev.halvex.example", "halvex-games.example"}) {
            // Game servers are reached by both schemes, and both origins get the same path.
            origins.insert(origins.end(), {"https://" + host, "wss://" + host});
        }
        std::map<std::string, std::string> paths;
        for (const std::string& origin : origins) {
            const size_t host = origin.find("//") + 2;
            std::string& path = paths[origin] = origin.substr(host, origin.rfind('.') - host);
            std::ranges::replace(path, '.', '/');
        }
        return paths;
    }());
    return aliases;
}

std::string& AliasURL::PageAddress() {
    // Never freed, so the reference stays valid even while the process shuts down.
    static auto& address = *new std::string;
    return address;
}

std::string AliasURL::GetPageHost() {
    if (const auto page = engine::Url::Parse(PageAddress())) return page->host;
    Log::Error("AliasURL: failed to parse page host from absoluteURL = {}\nIt is not an absolute URL", PageAddress());
    return "";
}

std::string AliasURL::GetDiscordWebSocketLink(std::string urlOrPath) {
    if (engine::IsBlank(urlOrPath)) return "";
    const std::string host = GetPageHost(), place = "<pagehost>";
    // Comes before the scheme check, so without a page even a complete wss address gives an empty
    // string.
    if (host.empty()) {
        Log::Error("AliasURL: empty page host for Discord WebSocket URL. absoluteURL = {}", PageAddress());
        return "";
    }
    // Continues behind the inserted host, so the inserted text is not searched again.
    for (size_t at = 0; (at = urlOrPath.find(place, at)) != std::string::npos; at += host.size()) {
        urlOrPath.replace(at, place.size(), host);
    }
    for (const char* scheme : {"wss://", "ws://"}) {
        if (engine::StartsWithIgnoringCase(urlOrPath, scheme)) return urlOrPath;
    }
    return "wss://" + host + (urlOrPath.starts_with('/') ? "" : "/") + urlOrPath;
}
