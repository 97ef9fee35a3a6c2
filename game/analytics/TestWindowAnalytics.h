// Reports to analytics who opens the testers' window.
#pragma once

#include "game/analytics/collector/RAnalytics.h"

namespace Project::Scripts::Analytics::Facades {

class TestWindowAnalytics {
public:
    static void Unlocked() {
        RAnalytics::Track(RAnalyticsEventName::TestWindowUnlocked, AnalyticsCategories::TestWindowUnlock);
    }
};

}  // namespace Project::Scripts::Analytics::Facades
