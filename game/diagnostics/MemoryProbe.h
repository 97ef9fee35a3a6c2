// Adds what the device's memory looks like to analytics events. Nothing is measured yet.
#pragma once

#include "game/analytics/AnalyticsProperties.h"
#include "game/analytics/RAnalyticsEventName.h"

class MemoryProbe {
public:
    static void AddSnapshot(AnalyticsProperties& /*properties*/, RAnalyticsEventName /*point*/) {}
    static void AddDeviceFacts(AnalyticsProperties& /*properties*/, RAnalyticsEventName /*point*/) {}
    static void AddArchitecture(AnalyticsProperties& /*properties*/) {}
    static void AddRenderSettings(AnalyticsProperties& /*properties*/) {}
};
