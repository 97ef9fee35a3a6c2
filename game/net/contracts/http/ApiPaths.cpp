/*
 * Fills path templates: WithSegment replaces placeholders and WithQuery appends parameters, both
 * with escaped values.
 */
#include "game/net/contracts/http/ApiPaths.h"

#include "engine/http/Url.h"

namespace Project::Contracts {

using engine::Url;

std::string ApiPaths::WithQuery(std::string_view path, Parameters parameters) {
    std::string full(path);
    for (auto& [name, value] : parameters) {
        if (!value) continue;
        // A path that already has a query, such as /a?x=1, goes on with '&'.
        full += full.find('?') == std::string::npos ? '?' : '&';
        full += Url::Escape(name) + '=' + Url::Escape(*value);
    }
    return full;
}

std::string ApiPaths::WithSegment(std::string_view path, std::string_view name, std::string_view value) {
    std::string full(path), place = '{' + std::string(name) + '}', text = Url::Escape(value);
    // Searching on after the inserted text keeps a value that contains the placeholder from being
    // replaced endlessly.
    for (size_t at = full.find(place); at != std::string::npos; at = full.find(place, at + text.size())) {
        full.replace(at, place.size(), text);
    }
    return full;
}

}  // namespace Project::Contracts
