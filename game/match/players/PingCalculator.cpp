/*
 * Pairs pongs with pings by order alone: send times wait in a queue, and a pong takes the oldest.
 * The round trip joins a window of the latest ten, whose mean is the reported ping.
 */
#include "game/match/players/PingCalculator.h"

#include "game/analytics/probes/MatchPerformanceProbe.h"

#include <algorithm>
#include <cmath>
#include <numeric>

using namespace engine;

static constexpr size_t maxPingQueueCount = 10;
static constexpr size_t maxPendingPingsCount = 32;

void PingCalculator::MarkPingSent() {
    if (_pending.size() >= maxPendingPingsCount) _pending.pop_front();
    _pending.push_back(Time::Utc());
}

int16_t PingCalculator::MarkPongReceived() {
    const UtcTime now = Time::Utc();
    ++_totalPongs;
    _lastPongUtc = now;
    // A pong without a waiting ping still counts in the total and as the latest, but adds no round
    // trip.
    if (!_pending.empty()) {
        const std::chrono::duration<float, std::milli> roundTrip = now - _pending.front();
        _pending.pop_front();
        // Clamped before the narrowing: 40000 ms becomes 32767, and a negative difference becomes
        // 0.
        _roundTrips.push_back(int16_t(std::clamp(roundTrip.count(), 0.0f, 32767.0f)));
        MatchPerformanceProbe::AddRoundTrip(_roundTrips.back());
        if (_roundTrips.size() > maxPingQueueCount) _roundTrips.pop_front();
    }
    return GetAvrgPing();
}

int16_t PingCalculator::GetAvrgPing() const {
    if (_roundTrips.empty()) return 0;
    const auto sum = float(std::accumulate(_roundTrips.begin(), _roundTrips.end(), 0));
    // By default halves go to the even number, so 40 and 41 average to 40.
    return int16_t(std::nearbyint(sum / float(_roundTrips.size())));
}
