/*
 * Stores headers in a vector searched from the front, comparing names without regard to case, so
 * they keep the order in which they were first set.
 */
#include "engine/http/HttpHeaders.h"

#include <strings.h>

namespace engine {

namespace {

bool IsSameName(std::string_view a, std::string_view b) {
    return a.size() == b.size() && strncasecmp(a.data(), b.data(), a.size()) == 0;
}

}  // namespace

void HttpHeaders::Set(std::string name, std::string value) {
    for (auto& header : _headers) {
        if (IsSameName(header.first, name)) {
            // Position and spelling of the existing name stay as they were.
            header.second = std::move(value);
            return;
        }
    }
    _headers.emplace_back(std::move(name), std::move(value));
}

const std::string* HttpHeaders::Find(std::string_view name) const {
    for (auto& header : _headers) {
        if (IsSameName(header.first, name)) return &header.second;
    }
    return nullptr;
}

}  // namespace engine
