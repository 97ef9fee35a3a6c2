/*
 * Reports that the mandatory update was shown, together with what the store says of it, and
 * launches the update on a click.
 */
#include "game/startup/update/UpdateRequiredScreen.h"

#include "game/analytics/AppUpdateAnalytics.h"
#include "game/config/AppUpdateGate.h"
#include "game/startup/update/AndroidAppUpdater.h"

using Project::Scripts::Analytics::Facades::AppUpdateAnalytics;

void UpdateRequiredScreen::OnCreate() {
    _updateButton->clicked.Subscribe(*this, [this] { OnUpdateClicked(); });
}

engine::Task<> UpdateRequiredScreen::ReportShown() {
    // The store is asked first because its answer is part of the report. Nothing of the screen is
    // used afterwards.
    const auto availability = co_await AndroidAppUpdater::GetAvailability();
    AppUpdateAnalytics::RequiredShown(AppUpdateGate::RequiredVersion(), availability, AppUpdateGate::Source());
}

void UpdateRequiredScreen::OnUpdateClicked() {
    // Stays disabled until a flow is reported, so that repeated taps do not launch twice.
    _updateButton->SetInteractable(false);
    AndroidAppUpdater::Launch(AppUpdateGate::StoreUrl(), [button = _updateButton](AppUpdateLaunchFlow flow) {
        AppUpdateAnalytics::Started(AppUpdateRequirement::Required, AppUpdateGate::RequiredVersion(), flow);
        if (button) button->SetInteractable(true);
    }).Forget();
}
