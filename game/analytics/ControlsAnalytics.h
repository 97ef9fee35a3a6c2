// Reports to analytics how players arrange the controls on their screens.
#pragma once

#include "game/analytics/collector/AnalyticsProperties.h"

namespace Project::Scripts::Analytics::Facades {

class ControlsAnalytics {
public:
    static void EditorOpened();
    static void LayoutCreated(int32_t customCount);
    static void LayoutSelected(const std::string& previousId, const std::string& id);

    /// Adds the controls in use; nothing for keyboard and mouse.
    static void AddMatchProperties(AnalyticsProperties& properties);
};

}  // namespace Project::Scripts::Analytics::Facades
