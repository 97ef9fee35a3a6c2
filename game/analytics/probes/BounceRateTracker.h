// Reports to analytics, once per process, that the player stayed for a while.
#pragma once

class BounceRateTracker {
public:
    static constexpr double RetainedThresholdSeconds = 30;

    static void ArmOnce();
};
