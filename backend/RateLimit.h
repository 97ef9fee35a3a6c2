// Rate limit for what a player asks for: an initial burst, then one per period.
#pragma once

#include "engine/frame/Time.h"
#include "game/net/contracts/Refusal.h"

#include <algorithm>
#include <cmath>
#include <map>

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

/// The same limit for each key, such as a player's id. Forgets those that are unused again.
template <class Key>
class RateLimits {
public:
    RateLimits(int burst, double periodSeconds) : _unused(burst, periodSeconds) {}

    void Take(const Key& key) {
        std::erase_if(_limits, [](const auto& entry) { return entry.second.IsUnused(); });
        _limits.try_emplace(key, _unused).first->second.Take();
    }

private:
    const RateLimit _unused;
    std::map<Key, RateLimit> _limits;
};

}  // namespace Project::Backend
