// Opens pages outside of the app.
#pragma once

#include <functional>
#include <string>

namespace engine {

class Browser {
public:
    /// Throws when this is no web address, or when there is nothing to open it with.
    static void Open(const std::string& address);

    /// Lets a test see what would be opened; an empty function restores the player's browser.
    static void UseOpener(std::function<void(const std::string& address)> opener);
};

}  // namespace engine
