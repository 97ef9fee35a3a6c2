// Makes requests idempotent: one that is retried after a lost response gets the same response and is not executed
// again.
#pragma once

#include <deque>
#include <functional>
#include <string>
#include <unordered_map>

namespace Project::Backend {

class Answers {
public:
    /// Returns the cached response to this request, or else runs the work. `request` must hold everything that
    /// distinguishes two requests.
    std::string Once(const std::string& request, const std::function<std::string()>& work);

private:
    struct Given {
        std::string key;
        double at;
    };
    std::unordered_map<std::string, std::string> _answers;  ///< by the request's hash
    std::deque<Given> _given;                               ///< the oldest first
};

}  // namespace Project::Backend
