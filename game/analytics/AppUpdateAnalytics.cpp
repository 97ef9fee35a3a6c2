/*
 * Turns the steps of the update prompt into RAnalytics events. Versions gives each event the
 * running and the wanted version, and the two Wire functions turn enums into fixed texts. The
 * category separates required updates from optional ones: RequiredShown is always required,
 * NoticeShown and Dismissed are always optional, and Started decides by its argument.
 */
#include "game/analytics/AppUpdateAnalytics.h"

#include "engine/device/DeviceProfile.h"
#include "game/analytics/collector/RAnalytics.h"

namespace Project::Scripts::Analytics::Facades {

namespace {

using Event = RAnalyticsEventName;
using Category = AnalyticsCategories;

// The running version is read from the device profile at each call; callers may add further
// properties to the result before they send it.
AnalyticsProperties Versions(const std::string& wantedVersion) {
    return {{"current_version", engine::DeviceProfile::Current().appVersion}, {"wanted_version", wantedVersion}};
}

// Has three outcomes, not two: whatever is neither Unavailable nor Available becomes "unknown", so
// an undecided state isn't counted as "0".
const char* AvailabilityWire(PlayUpdateAvailability availability) {
    if (availability == PlayUpdateAvailability::Unavailable) return "0";
    return availability == PlayUpdateAvailability::Available ? "1" : "unknown";
}

// Any flow other than InApp and Store is sent as "failed", which would include a value added to
// the enum later.
const char* FlowWire(AppUpdateLaunchFlow flow) {
    if (flow == AppUpdateLaunchFlow::InApp) return "in_app";
    return flow == AppUpdateLaunchFlow::Store ? "store" : "failed";
}

}  // namespace

void AppUpdateAnalytics::RequiredShown(const std::string& requiredVersion, PlayUpdateAvailability availability,
                                       const std::string& source) {
    AnalyticsProperties properties = Versions(requiredVersion);
    // An empty source is reported as the launch config, so the property is never blank.
    properties["source"] = source.empty() ? "launch_config" : source;
    properties["play_has_update"] = AvailabilityWire(availability);
    RAnalytics::Track(Event::AppUpdateRequiredShown, Category::AppUpdateRequired,
                      {.properties = std::move(properties)});
}

void AppUpdateAnalytics::NoticeShown(const std::string& targetVersion) {
    RAnalytics::Track(Event::AppUpdateNoticeShown, Category::AppUpdateOptional,
                      {.properties = Versions(targetVersion)});
}

void AppUpdateAnalytics::Started(AppUpdateRequirement requirement, const std::string& targetVersion,
                                 AppUpdateLaunchFlow flow) {
    // Anything but Required falls under the optional category.
    const bool isRequired = requirement == AppUpdateRequirement::Required;
    AnalyticsProperties properties = Versions(targetVersion);
    properties["flow"] = FlowWire(flow);
    RAnalytics::Track(Event::AppUpdateStarted, isRequired ? Category::AppUpdateRequired : Category::AppUpdateOptional,
                      {.properties = std::move(properties)});
}

void AppUpdateAnalytics::Dismissed(const std::string& targetVersion) {
    RAnalytics::Track(Event::AppUpdateDismissed, Category::AppUpdateOptional, {.properties = Versions(targetVersion)});
}

}  // namespace Project::Scripts::Analytics::Facades
