// Measures real time, also while the app is paused.
#pragma once

#include "engine/frame/Time.h"

#include <optional>

namespace engine {

class Stopwatch {
public:
    void Restart() { _startedAt = Time::Real(); }
    void Reset() { _startedAt.reset(); }

    bool IsRunning() const { return _startedAt.has_value(); }
    /// Whole milliseconds; 0 while not running. The epsilon covers rounding in summed frame times.
    int64_t ElapsedMs() const { return _startedAt ? int64_t((Time::Real() - *_startedAt) * 1000 + 1e-3) : 0; }

private:
    std::optional<double> _startedAt;
};

}  // namespace engine
