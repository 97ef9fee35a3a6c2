/*
 * Reports the layouts of touch controls and adds the layout in use to match events. Built-in
 * layouts go by their id and all others as "custom", through LayoutWire. AddAutoCombat adds the
 * automatic shooting and aiming that belong to a layout, both when one is selected and for a
 * match.
 */
#include "game/analytics/ControlsAnalytics.h"

#include "engine/device/DeviceProfile.h"
#include "game/analytics/collector/RAnalytics.h"
#include "game/input/layouts/MobileControlsLayoutService.h"

namespace Project::Scripts::Analytics::Facades {

namespace {

using Event = RAnalyticsEventName;
using Category = AnalyticsCategories;

/// Players name their own layouts; those names are never sent.
std::string LayoutWire(const std::string& id) { return MobileControlsLayoutService::IsBuiltIn(id) ? id : "custom"; }

// Looks the settings up by id, so the caller decides which layout they describe, whether or not it
// is the selected one.
void AddAutoCombat(AnalyticsProperties& properties, const std::string& id) {
    const auto autoCombat = MobileControlsLayoutService::GetAutoCombat(id);
    properties["auto_shooting"] = AnalyticsFlag(autoCombat.shooting);
    properties["auto_aim"] = AnalyticsFlag(autoCombat.aim);
}

}  // namespace

void ControlsAnalytics::EditorOpened() { RAnalytics::Track(Event::ControlsEditorOpened, Category::ControlsLayout); }

void ControlsAnalytics::LayoutCreated(int32_t customCount) {
    RAnalytics::Track(Event::ControlsLayoutCreated, Category::ControlsLayout,
                      {.properties = {{"custom_count", std::to_string(customCount)}}});
}

void ControlsAnalytics::LayoutSelected(const std::string& previousId, const std::string& id) {
    // A switch between two of the player's own layouts gives "custom" on both sides, so it looks
    // the same as reselecting one.
    AnalyticsProperties properties{{"layout", LayoutWire(id)}, {"prev_layout", LayoutWire(previousId)}};
    // Describes the new layout only; the settings of the previous one aren't sent.
    AddAutoCombat(properties, id);
    RAnalytics::Track(Event::ControlsLayoutSelected, Category::ControlsLayout, {.properties = std::move(properties)});
}

void ControlsAnalytics::AddMatchProperties(AnalyticsProperties& properties) {
    // Without a touch layout the keys stay absent, which sets such matches apart from those with a
    // layout whose automatic settings are off.
    if (!engine::DeviceProfile::Current().IsPhone()) return;
    const std::string id = MobileControlsLayoutService::SelectedId();
    properties["controls_layout"] = LayoutWire(id);
    AddAutoCombat(properties, id);
}

}  // namespace Project::Scripts::Analytics::Facades
