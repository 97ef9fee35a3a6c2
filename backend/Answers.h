// A request may come again, because its answer was lost on the way. It is then answered again, and not done again.
#pragma once

#include <functional>
#include <map>
#include <string>

namespace Project::Backend {

class Answers {
public:
    /// The answer that this request has had, else that of the work. `request` is everything in which two can differ.
    std::string Once(const std::string& request, const std::function<std::string()>& work);

private:
    struct Answer {
        std::string text;
        double givenAt;
    };
    std::map<std::string, Answer> _answers;
};

}  // namespace Project::Backend
