// The headers of a request or response, in order. Names are case-insensitive.
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

class HttpHeaders {
public:
    HttpHeaders() = default;
    HttpHeaders(std::initializer_list<std::pair<std::string, std::string>> headers) : _headers(headers) {}

    /// Replaces a header of the same name.
    void Set(std::string name, std::string value);
    /// The value, or null.
    const std::string* Find(std::string_view name) const;

    auto begin() const { return _headers.begin(); }
    auto end() const { return _headers.end(); }

private:
    std::vector<std::pair<std::string, std::string>> _headers;
};

}  // namespace engine
