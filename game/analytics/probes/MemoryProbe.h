// Measures the process's memory and the device's, and adds the figures to analytics events. What is added is also
// written into the log. For the main thread.
#pragma once

#include "game/analytics/collector/AnalyticsProperties.h"
#include "game/analytics/collector/RAnalyticsEventName.h"

class MemoryProbe {
public:
    static void AddSnapshot(AnalyticsProperties& properties, RAnalyticsEventName point);
    static void AddDeviceFacts(AnalyticsProperties& properties, RAnalyticsEventName point);
    /// Nothing is told of the processor yet.
    static void AddArchitecture(AnalyticsProperties& /*properties*/) {}
    static void AddRenderSettings(AnalyticsProperties& properties);

    /// The figures of the moment. Names that end in "_bytes" stand for sizes.
    static AnalyticsProperties ReadSnapshot();
};
