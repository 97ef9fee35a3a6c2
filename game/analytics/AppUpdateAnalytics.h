// Reports to analytics how players respond to the update prompt.
#pragma once

#include "game/base/terms/AppUpdateRequirement.h"

#include <string>

namespace Project::Scripts::Analytics::Facades {

// Groups stateless reports about the update prompt, each of which sends one event with the running
// and the wanted version.
class AppUpdateAnalytics {
public:
    // An empty source is reported as "launch_config".
    static void RequiredShown(const std::string& requiredVersion, PlayUpdateAvailability availability,
                              const std::string& source);
    static void NoticeShown(const std::string& targetVersion);
    // Call it once the flow is known, since a failed launch is reported here too.
    static void Started(AppUpdateRequirement requirement, const std::string& targetVersion, AppUpdateLaunchFlow flow);
    static void Dismissed(const std::string& targetVersion);
};

}  // namespace Project::Scripts::Analytics::Facades
