// Tells the analytics how players arrange the controls on their screens.
#pragma once

#include "game/analytics/collector/AnalyticsProperties.h"

namespace Project::Scripts::Analytics::Facades {

class ControlsAnalytics {
public:
    static void EditorOpened();
    static void LayoutCreated(int32_t customCount);
    static void LayoutSelected(const std::string& previousId, const std::string& id);

    /// What is in use. Keyboard and mouse add nothing.
    static void AddMatchProperties(AnalyticsProperties& properties);
};

}  // namespace Project::Scripts::Analytics::Facades
