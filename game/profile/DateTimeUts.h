// The game clock, which every rule about days and periods follows: the time in UTC, plus a tester's offset.
#pragma once

#include "engine/text/TimeText.h"

class DateTimeUts {
public:
    static constexpr engine::UtcTime Zero = engine::EarliestTime;
    static constexpr engine::UtcTime Max = engine::LatestTime;

    static engine::UtcTime Now();
    /// Midnight.
    static engine::UtcTime Today();
};
