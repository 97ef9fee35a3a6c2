/*
 * Decides whether to open the update notice, with the local checks first and the store's answer
 * after them. It then waits for a quiet lobby, and records the showing just before it opens the
 * window.
 */
#include "game/startup/update/UpdateNoticeLauncher.h"

#include "engine/storage/Preferences.h"
#include "engine/text/TimeText.h"
#include "game/config/AppUpdateGate.h"
#include "game/startup/update/AndroidAppUpdater.h"
#include "game/ui/UiController.h"

using engine::Preferences;
using engine::Time;

namespace {

bool& ShownThisSession() {
    static bool isShown = false;
    return isShown;
}

std::string Today() { return engine::FormatTime(Time::Utc(), "yyyy-MM-dd"); }

bool IsLobbyIdle() {
    auto ui = UiController::Instance();
    return ui && ui->IsOnMainScreen() && !ui->HasOpenWindows();
}

}  // namespace

engine::Task<> UpdateNoticeLauncher::Run() {
    if (!_window || AppUpdateGate::Requirement() != AppUpdateRequirement::Optional || ShownThisSession()) co_return;
    if (Preferences::GetText(LastShownDayKey) == Today()) co_return;
    if (co_await AndroidAppUpdater::GetAvailability() != PlayUpdateAvailability::Available) co_return;

    co_await engine::DelayReal(LobbySettleSeconds, LifetimeToken());
    // With the clock at 101 after the settling second, the wait ends at 131 at the latest. Either
    // condition can end it, hence the second idle check.
    const double end = Time::Real() + QueueWaitSeconds;
    co_await engine::WaitUntil([end] { return IsLobbyIdle() || Time::Real() >= end; }, LifetimeToken());
    if (!IsLobbyIdle()) co_return;

    // Marked only now, so an attempt that gave up above does not use up the day.
    ShownThisSession() = true;
    Preferences::SetText(LastShownDayKey, Today());
    Preferences::Save();
    _window->Open();
}
