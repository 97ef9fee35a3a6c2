// A request may come again, because its answer was lost on the way. It is then answered again, and not done again.
#pragma once

#include <deque>
#include <functional>
#include <string>
#include <unordered_map>

namespace Project::Backend {

class Answers {
public:
    /// The answer that this request has had, else that of the work. `request` is everything in which two can differ.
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
