// URL parsing and percent-encoding.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

struct Url {
    std::string scheme;  ///< lower case
    std::string host;    ///< an IPv6 address without its brackets
    uint16_t port = 0;   ///< defaults to the scheme's: 80 or 443
    std::string target;  ///< path and query, "/" when there are none

    /// None unless the text is an absolute URL with a host.
    static std::optional<Url> Parse(const std::string& text);

    /// Encodes all but letters, digits and -._~
    static std::string Escape(std::string_view text);
    /// Decodes %xx. Invalid escapes are left as they are.
    static std::string Unescape(std::string_view text);
};

}  // namespace engine
