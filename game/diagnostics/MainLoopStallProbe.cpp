/*
 * Measures the time between ticks and remembers the latest gap of at least one second, with its
 * end. The readers also look at the gap still open, so they report a stall before the next tick
 * has recorded it.
 */
#include "game/diagnostics/MainLoopStallProbe.h"

#include "engine/frame/Time.h"
#include "engine/math/Rounding.h"

#include <optional>

using engine::Time;

namespace {

std::optional<double> lastTick;
double lastStallSeconds = 0;
std::optional<double> lastStallEnd;

/// 0 outside of a stall.
double PendingStallSeconds() {
    const double gap = lastTick ? Time::Real() - *lastTick : 0;
    return gap >= MainLoopStallProbe::StallThresholdSeconds ? gap : 0;
}

}  // namespace

void MainLoopStallProbe::Tick() {
    // The gap has to be taken before lastTick is overwritten, or it would be about 0.
    const double gap = PendingStallSeconds();
    lastTick = Time::Real();
    if (gap == 0) return;
    lastStallSeconds = gap;
    lastStallEnd = lastTick;
}

int32_t MainLoopStallProbe::LastStallMs() {
    const double pending = PendingStallSeconds();
    return engine::RoundToInt((pending > 0 ? pending : lastStallSeconds) * 1000);
}

int32_t MainLoopStallProbe::LastStallMsAgo() {
    if (PendingStallSeconds() > 0) return 0;
    return lastStallEnd ? engine::RoundToInt((Time::Real() - *lastStallEnd) * 1000) : -1;
}
