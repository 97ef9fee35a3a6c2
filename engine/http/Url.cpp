#include "engine/http/Url.h"

#include <curl/curl.h>

#include <charconv>
#include <memory>

namespace engine {

namespace {

using Handle = std::unique_ptr<CURLU, decltype(&curl_url_cleanup)>;

std::string Part(const Handle& url, CURLUPart part) {
    char* text = nullptr;
    if (curl_url_get(url.get(), part, &text, 0) != CURLUE_OK) return {};
    std::string copy = text;
    curl_free(text);
    return copy;
}

bool IsPlain(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '.' ||
           c == '_' || c == '~';
}

}  // namespace

std::optional<Url> Url::Parse(const std::string& text) {
    Handle handle(curl_url(), curl_url_cleanup);
    if (curl_url_set(handle.get(), CURLUPART_URL, text.c_str(), CURLU_NON_SUPPORT_SCHEME) != CURLUE_OK) return {};

    Url url;
    url.scheme = Part(handle, CURLUPART_SCHEME);
    for (char& c : url.scheme) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    url.host = Part(handle, CURLUPART_HOST);
    if (url.host.empty()) return {};
    if (url.host.starts_with('[')) url.host = url.host.substr(1, url.host.size() - 2);

    std::string port = Part(handle, CURLUPART_PORT);
    url.port = url.scheme == "https" || url.scheme == "wss" ? 443 : 80;
    std::from_chars(port.data(), port.data() + port.size(), url.port);

    url.target = Part(handle, CURLUPART_PATH);
    if (url.target.empty()) url.target = "/";
    std::string query = Part(handle, CURLUPART_QUERY);
    if (!query.empty()) url.target += "?" + query;
    return url;
}

std::string Url::Escape(std::string_view text) {
    static constexpr char digits[] = "0123456789ABCDEF";
    std::string escaped;
    for (char c : text) {
        if (IsPlain(c)) {
            escaped += c;
        } else {
            auto byte = static_cast<unsigned char>(c);
            escaped += {'%', digits[byte >> 4], digits[byte & 15]};
        }
    }
    return escaped;
}

std::string Url::Unescape(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        unsigned value = 0;
        const char* end = text.data() + i + 3;
        if (text[i] == '%' && i + 2 < text.size() && std::from_chars(end - 2, end, value, 16).ptr == end) {
            plain += static_cast<char>(value);
            i += 2;
        } else {
            plain += text[i];
        }
    }
    return plain;
}

}  // namespace engine
