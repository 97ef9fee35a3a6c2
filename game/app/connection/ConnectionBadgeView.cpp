/*
 * Polls the badge presenter every frame and copies its state into the scene objects. It first
 * tells the presenter whether the badge would be out of place, then shows or hides the badge and
 * its details. Clicks go straight to the presenter, and their effect is drawn by a later update.
 */
#include "game/app/connection/ConnectionBadgeView.h"

#include "engine/math/Rounding.h"
#include "game/app/AppLayer.h"
#include "game/app/ClientApp.h"
#include "game/localisation/LocalizationManager.h"
#include "game/ui/UiController.h"

namespace Project::App {

using namespace engine;

namespace {

/// Only an idle player in the main menu needs the badge. Elsewhere something else shows the connection state.
bool IsOutOfPlace() {
    const auto app = ClientApp::App();
    // Before the app's flow is running there is no menu to show the badge in.
    if (!app || !app->Flow() || !app->Flow()->IsRunning()) return true;
    if (app->loading->Visible() || app->status->Window()) return true;
    const auto ui = UiController::Instance();
    // If there is no UI controller, this check does not suppress the badge.
    return ui && (!ui->IsOnMainScreen() || ui->HasOpenWindows());
}

}  // namespace

void ConnectionBadgeView::Begin() {
    _badgeButton->clicked.Subscribe(*this, [this] { _presenter->ToggleDetails(); });
    _retryButton->clicked.Subscribe(*this, [this] { _presenter->RetryNow(); });
    // Both stay hidden until OnUpdate has found a presenter, which the click handlers use without
    // a check.
    _badge->SetActive(false);
    _details->SetActive(false);
}

void ConnectionBadgeView::OnUpdate() {
    if (!_presenter) {
        // The services may appear later than this view, so the lookup is repeated each frame until
        // it succeeds.
        if (!ClientApp::RealtimeServices()) return;
        _presenter = ClientApp::RealtimeServices()->badge;
    }
    // Takes effect at the presenter's next Tick, which is where the visibility changes.
    _presenter->SetSuppressed(IsOutOfPlace());
    const bool areDetailsOpen = _presenter->Visible() && _presenter->DetailsOpen();
    _badge->SetActive(_presenter->Visible());
    _details->SetActive(areDetailsOpen);
    // The texts are needed only while the details are open.
    if (!areDetailsOpen) return;
    _reasonText->SetText(ReasonText());
    _statusText->SetText(StatusText());
    _retryLabel->SetText(LocalizationManager::GetText("Connection.Problem.Retry"));
    _retryButton->SetInteractable(_presenter->CanRetry());
}

std::string ConnectionBadgeView::ReasonText() const {
    switch (_presenter->Reason()) {
        case ConnectionBadgeReason::NoInternet: return LocalizationManager::GetText("Connection.Badge.NoInternet");
        case ConnectionBadgeReason::Maintenance: return LocalizationManager::GetText("Connection.Badge.Maintenance");
        case ConnectionBadgeReason::OtherCopy:
            return LocalizationManager::GetText("Connection.Problem.OpenedElsewhere.Title");
        case ConnectionBadgeReason::Checking:
        // Checking shares the server text, so the badge has a reason to show before the first
        // diagnosis arrives.
        case ConnectionBadgeReason::ServerUnavailable: break;
    }
    return LocalizationManager::GetText("Connection.Badge.ServerUnavailable");
}

std::string ConnectionBadgeView::StatusText() const {
    const ConnectionBadgeReason reason = _presenter->Reason();
    // No countdown here: the player has to take the link back with the retry button.
    if (reason == ConnectionBadgeReason::OtherCopy) return "";
    const auto next = _presenter->NextAttemptIn();
    if (!next || *next < 1) return LocalizationManager::GetText("Connection.Badge.Connecting");

    // Rounded up, so 4.2 seconds left reads as 5.
    const int seconds = ToWhole<int>(std::ceil(*next));
    const auto& diagnosis = _presenter->Diagnosis();
    // The reason is Maintenance only if a diagnosis is present, so the pointer-like access needs
    // no check of its own.
    if (reason == ConnectionBadgeReason::Maintenance && diagnosis->maintenance) {
        if (const auto until = diagnosis->maintenance->LocalUntil("HH:mm")) {
            return LocalizationManager::GetText("Connection.Badge.UntilRetryIn", *until, seconds);
        }
    }
    return LocalizationManager::GetText("Connection.Badge.RetryIn", seconds);
}

}  // namespace Project::App
