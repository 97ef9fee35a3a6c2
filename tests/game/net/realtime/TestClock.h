// A stepped clock for the connections.
#pragma once

#include "game/net/realtime/IRealtimeClock.h"

namespace Project::Net::Realtime {

struct TestClock final : IRealtimeClock {
    double now = 100;
    double Now() const override { return now; }
};

}  // namespace Project::Net::Realtime
