// Tells the analytics, once in a process, that a player stayed for a while.
#pragma once

class BounceRateTracker {
public:
    static constexpr double RetainedThresholdSeconds = 30;

    static void ArmOnce();
};
