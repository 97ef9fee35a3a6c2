// For a line that any peer can cause at will, which would otherwise fill the disk: a hundred at once, then one a
// second.
//
//     if (static LogLimit limit; limit.Allows()) Log::Warning("Client {} sent nonsense", client);
#pragma once

#include "engine/core/Log.h"
#include "engine/frame/Time.h"

#include <algorithm>
#include <utility>

namespace engine {

class LogLimit {
public:
    bool Allows() {
        constexpr double burst = 100;
        const double now = Time::Real();
        if (_paidUntil > now + burst - 1) {
            ++_leftOut;
            return false;
        }
        _paidUntil = std::max(_paidUntil, now) + 1;
        if (_leftOut > 0) Log::Warning("{} lines like the next one were left out", std::exchange(_leftOut, 0));
        return true;
    }

private:
    double _paidUntil = 0;
    int _leftOut = 0;
};

}  // namespace engine
