/*
 * Splits a URL into parts and handles percent-encoding, leaving the grammar to libcurl. Parse
 * loads the text into one handle, reads each part through Part, then fills in defaults for what
 * the URL omits. A fragment is not kept.
 */
#include "engine/http/Url.h"

#include <curl/curl.h>

#include <charconv>
#include <memory>

namespace engine {

namespace {

using Handle = std::unique_ptr<CURLU, decltype(&curl_url_cleanup)>;
using Text = std::unique_ptr<char, decltype(&curl_free)>;

std::string Part(const Handle& url, CURLUPart part) {
    char* text = nullptr;
    // libcurl reports an absent part, such as no port, as an error, so it becomes an empty string
    // here.
    if (curl_url_get(url.get(), part, &text, 0) != CURLUE_OK) return {};
    std::string copy = text;
    curl_free(text);
    return copy;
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
    // "[::1]" has 5 characters; the 3 from index 1 give "::1".
    if (url.host.starts_with('[')) url.host = url.host.substr(1, url.host.size() - 2);

    std::string port = Part(handle, CURLUPART_PORT);
    url.port = url.scheme == "https" || url.scheme == "wss" ? 443 : 80;
    // An empty port leaves the default in place, since from_chars writes nothing when it finds no
    // digits.
    std::from_chars(port.data(), port.data() + port.size(), url.port);

    url.target = Part(handle, CURLUPART_PATH);
    if (url.target.empty()) url.target = "/";
    std::string query = Part(handle, CURLUPART_QUERY);
    if (!query.empty()) url.target += "?" + query;
    return url;
}

std::string Url::Escape(std::string_view text) {
    if (text.empty()) return {};  // libcurl takes a length of 0 for an unknown one
    const Text escaped(curl_easy_escape(nullptr, text.data(), int(text.size())), curl_free);
    return escaped.get();
}

std::string Url::Unescape(std::string_view text) {
    if (text.empty()) return {};
    int length = 0;
    const Text plain(curl_easy_unescape(nullptr, text.data(), int(text.size()), &length), curl_free);
    // The length is passed because %00 decodes to a null byte, which would otherwise end the
    // string.
    return {plain.get(), size_t(length)};
}

}  // namespace engine
