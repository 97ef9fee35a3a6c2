// Measures process and device memory, adds the figures to analytics events and logs them. Main thread only.
#pragma once

#include "game/analytics/collector/AnalyticsProperties.h"
#include "game/analytics/collector/RAnalyticsEventName.h"

class MemoryProbe {
public:
    static void AddSnapshot(AnalyticsProperties& properties, RAnalyticsEventName point);
    static void AddDeviceFacts(AnalyticsProperties& properties, RAnalyticsEventName point);
    /// CPU details are not reported yet.
    static void AddArchitecture(AnalyticsProperties& /*properties*/) {}
    static void AddRenderSettings(AnalyticsProperties& properties);

    /// The current figures. Keys ending in "_bytes" are sizes.
    static AnalyticsProperties ReadSnapshot();
};
