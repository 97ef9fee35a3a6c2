// Measures the round trip to the game server, using the keep-alive pings.
#pragma once

#include "engine/text/TimeText.h"

#include <deque>
#include <optional>

class PingCalculator {
public:
    void MarkPingSent();
    /// Pongs arrive in ping order. Returns the new average.
    int16_t MarkPongReceived();
    /// Of the latest round trips, in milliseconds.
    int16_t GetAvrgPing() const;

    int32_t TotalPongs() const { return _totalPongs; }
    std::optional<engine::UtcTime> LastPongUtc() const { return _lastPongUtc; }

private:
    std::deque<engine::UtcTime> _pending;  ///< when the unanswered ones were sent
    std::deque<int16_t> _roundTrips;
    int32_t _totalPongs = 0;
    std::optional<engine::UtcTime> _lastPongUtc;
};
