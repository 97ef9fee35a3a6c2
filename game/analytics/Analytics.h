// Named values for the analytics of the in-house SDK layer. Nothing collects them yet.
#pragma once

#include <string>

class Analytics {
public:
    static void SendEvent(const std::string& /*name*/, const std::string& /*value*/) {}
};
