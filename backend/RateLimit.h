// Rate limit for a player's actions that reach others: an initial burst, then one per period.
#pragma once

#include "engine/frame/Time.h"
#include "game/net/contracts/Refusal.h"

#include <algorithm>
#include <cmath>

namespace Project::Backend {

class RateLimit {
public:
    RateLimit(int burst, double periodSeconds) : _period(periodSeconds), _credit(periodSeconds * (burst - 1)) {}

    /// As it was made.
    bool IsUnused() const { return _paidUntil <= engine::Time::Real(); }
    /// Refuses with "rate_limited" and the time to wait.
    void Take() {
        const double now = engine::Time::Real();
        const double wait = _paidUntil - _credit - now;
        if (wait > 0) throw Contracts::Refusal::TooOften(int64_t(std::ceil(wait * 1000)));
        _paidUntil = std::max(_paidUntil, now) + _period;
    }

private:
    double _period;
    double _credit;
    double _paidUntil = 0;
};

}  // namespace Project::Backend
