// Keeps this device on the development server's list of testers' devices. There is no such server yet, so nobody is
// asked.
#pragma once

#include <string>

class TesterRegistry {
public:
    /// What the server knows of this device.
    static std::string ServerDescription() { return "не проверяли"; }

    /// Whether the device is being looked up in the list, and how the last time ended.
    static bool IsChecking() { return false; }
    static std::string CheckDescription() { return ""; }
};
