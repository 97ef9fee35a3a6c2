// Which tutorials a player has finished.
#pragma once

#include <boost/describe/class.hpp>

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

struct TutorialData {
    std::vector<std::string> completeTutorials;  ///< in the order in which they were finished

    void Complete(std::string_view key) { completeTutorials.emplace_back(key); }
    bool HasCompleted(std::string_view key) const { return std::ranges::count(completeTutorials, key) > 0; }
    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(TutorialData, (), (completeTutorials))
