// A clock of the connections that only the test moves.
#pragma once

#include "game/net/realtime/IRealtimeClock.h"

namespace Project::Net::Realtime {

struct TestClock final : IRealtimeClock {
    double now = 100;
    double Now() const override { return now; }
};

}  // namespace Project::Net::Realtime
