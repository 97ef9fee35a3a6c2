/*
 * Ties the notice's two buttons to the updater and to closing, and reports to analytics when it is
 * shown, dismissed or acted on.
 */
#include "game/startup/update/UpdateNoticeWindow.h"

#include "game/analytics/AppUpdateAnalytics.h"
#include "game/config/AppUpdateGate.h"
#include "game/startup/update/AndroidAppUpdater.h"

using Project::Scripts::Analytics::Facades::AppUpdateAnalytics;

void UpdateNoticeWindow::OnCreate() {
    _updateButton->clicked.Subscribe(*this, [this] { OnUpdateClicked(); });
    _laterButton->clicked.Subscribe(*this, [this] { Close(); });
}

void UpdateNoticeWindow::Open() {
    Window::Open();
    AppUpdateAnalytics::NoticeShown(AppUpdateGate::TargetVersion());
}

void UpdateNoticeWindow::Close() {
    // Read before the base class closes the window, so that closing one that is not open does not
    // count as a dismissal.
    const bool wasOpen = IsActive();
    Window::Close();
    if (wasOpen) AppUpdateAnalytics::Dismissed(AppUpdateGate::TargetVersion());
}

void UpdateNoticeWindow::OnUpdateClicked() {
    _updateButton->SetInteractable(false);
    // Captures the button and not the window, and checks it, since the answer may come after both
    // are gone.
    AndroidAppUpdater::Launch(AppUpdateGate::StoreUrl(), [button = _updateButton](AppUpdateLaunchFlow flow) {
        AppUpdateAnalytics::Started(AppUpdateRequirement::Optional, AppUpdateGate::TargetVersion(), flow);
        if (button) button->SetInteractable(true);
    }).Forget();
}
