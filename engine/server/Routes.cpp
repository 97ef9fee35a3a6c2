/*
 * Finds the route for a request target. The target is cut at the question mark, its path split at
 * the slashes and then decoded, and the parts are compared with each route in the order they were
 * added; the first fit wins. Values from the path and the query end up together in the request's
 * parameters.
 */
#include "engine/server/Routes.h"

#include "engine/http/Url.h"

namespace engine::detail {

namespace {

// Expects a slash in front, which it drops unchecked. "/a/b" gives "a" and "b", "/a/" gives "a"
// and an empty part, and "/" gives one empty part.
std::vector<std::string> SplitPath(std::string_view path) {
    std::vector<std::string> parts;
    while (!path.empty()) {
        path.remove_prefix(1);  // the slash in front
        std::string_view part = path.substr(0, path.find('/'));
        parts.emplace_back(part);
        path.remove_prefix(part.size());
    }
    return parts;
}

/// Whether the pattern matches; collects the values of its {names}.
bool Fits(const std::vector<std::string>& pattern, const std::vector<std::string>& path,
          std::map<std::string, std::string>& names) {
    for (size_t i = 0; i < pattern.size(); ++i) {
        const std::string& part = pattern[i];
        // Takes all that is left, even nothing: "/files/{name...}" gives "a/b" for "/files/a/b"
        // and an empty value for "/files". The 5 cut off are the braces and dots.
        if (part.starts_with('{') && part.ends_with("...}")) {
            std::string rest;
            for (size_t j = i; j < path.size(); ++j) rest += (j > i ? "/" : "") + path[j];
            names[part.substr(1, part.size() - 5)] = rest;
            return true;
        }
        if (i >= path.size()) return false;
        if (part.starts_with('{')) {
            names[part.substr(1, part.size() - 2)] = path[i];
        } else if (part != path[i]) {
            return false;
        }
    }
    return path.size() == pattern.size();
}

void ReadQuery(std::string_view query, std::map<std::string, std::string>& parameters) {
    while (!query.empty()) {
        std::string_view item = query.substr(0, query.find('&'));
        // The 1 is for the "&"; the minimum covers the last item, which has none.
        query.remove_prefix(std::min(query.size(), item.size() + 1));
        size_t equals = item.find('=');
        std::string name = Url::Unescape(item.substr(0, equals));
        if (!name.empty()) {
            parameters[name] = equals == std::string_view::npos ? "" : Url::Unescape(item.substr(equals + 1));
        }
    }
}

}  // namespace

void Routes::Add(std::string method, std::string_view path, Server::Handler handler,
                 Server::SocketHandler socketHandler) {
    _routes.push_back({std::move(method), SplitPath(path), std::move(handler), std::move(socketHandler)});
}

RouteMatch Routes::Find(std::string_view target, bool isSocket, ServerRequest& request) const {
    if (!target.starts_with('/')) return {.status = 400};
    size_t question = std::min(target.find('?'), target.size());
    std::vector<std::string> path = SplitPath(target.substr(0, question));
    for (std::string& part : path) {
        part = Url::Unescape(part);
        // Handlers may look for files under these names.
        if (part == ".." || part.find_first_of(std::string_view("/\\\0", 3)) != std::string::npos) {
            return {.status = 400};
        }
        // Appends, so the request must come in with an empty path.
        request.path += "/" + part;
    }
    std::map<std::string, std::string> query;
    if (question < target.size()) ReadQuery(target.substr(question + 1), query);

    RouteMatch match;
    for (const Route& route : _routes) {
        std::map<std::string, std::string> names;
        if (route.method.empty() != isSocket || !Fits(route.path, path, names)) continue;
        if (!isSocket && route.method != request.method && !(route.method == "GET" && request.method == "HEAD")) {
            // Goes on looking, as a later route may have the same path and the right method.
            match.status = 405;
            continue;
        }
        request.parameters = std::move(names);
        // Merging keeps what is there, so a query can't replace a value from the path.
        request.parameters.merge(query);
        return {.route = &route};
    }
    return match;
}

}  // namespace engine::detail
