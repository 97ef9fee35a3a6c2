// Tells the place where the game is published what players do. Android wants to know nothing.
#pragma once

#include <string>

namespace Tessaro {

class AnalyticManager {
public:
    virtual ~AnalyticManager() = default;
    virtual void SendAnalyticCustom(const std::string& /*nameEvent*/, const std::string& /*value*/) {}
};

}  // namespace Tessaro
