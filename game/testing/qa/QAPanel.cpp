/*
 * Drives a tester's panel with buttons for ads, consent and stored preferences, a status text and
 * a running copy of the log. OnStart ties each assigned button to a log line and an action, then
 * starts the routine that refreshes the status. The log view works apart from it: OnEnable
 * subscribes to the engine log, Append gathers the text, and OnUpdate shows it at intervals. The
 * ad service is looked up at each use, as it may be absent.
 */
#include "game/testing/qa/QAPanel.h"

#include "engine/scene/Scenes.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Names.h"
#include "engine/text/TimeText.h"
#include "engine/ui/Label.h"
#include "engine/ui/controls/PushButton.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/events/EventSystem.h"
#include "game/ads/AgeGate.h"
#include "game/sdk/ads/AdMobService.h"
#include "game/startup/update/AppUpdateService.h"

using namespace engine;

namespace {

void HideBanner() {
    if (const auto ads = AdMobService::Instance()) ads->HideBanner();
}

void HideMREC() {
    if (const auto ads = AdMobService::Instance()) ads->HideMREC();
}

void ShowInterstitial() {
    const auto ads = AdMobService::Instance();
    if (!ads) return QALog::Log("AdMobService == null");
    // Asking first means that a refusal leaves a line in the log, not a click without a result.
    ads->CanShowInterstitial() ? ads->ShowInterstitial() : QALog::Log("Interstitial not ready or cooldown");
}

void ShowRewarded() {
    const auto ads = AdMobService::Instance();
    if (!ads) return QALog::Log("AdMobService == null");
    ads->CanShowRewarded() ? ads->ShowRewarded() : QALog::Log("Rewarded not ready");
}

void ResetSaves() {
    // With the key gone, the status text shows "(not selected)" at its next refresh.
    Preferences::Delete(AgeGatePopup::Key);
    Preferences::Save();
}

void ResetConsent() {
    const auto consent = Scenes::FindFirst<AdMobConsent>();
    if (!consent) return QALog::Log("AdMobConsent not found in scene");
    consent->GatherConsent([](const std::string& error) {
        // An empty string means that there was no error, so nothing is logged.
        if (!error.empty()) QALog::Log("[UMP] " + error);
    });
}

/// The service checks by itself when it starts, and takes no requests.
void CheckUpdate() {
    if (!AppUpdateService::Instance()) QALog::Log("AppUpdateService not found");
}

const char* Prefix(LogType type) {
    if (type == LogType::Error || type == LogType::Exception) return "[ERR] ";
    return type == LogType::Warning ? "[WRN] " : "[LOG] ";
}

}  // namespace

void QAConsoleUI::OnCreate() {
    // Created only where the scene has none, so a scene with its own event system keeps just that
    // one.
    if (!Scenes::FindFirst<EventSystem>()) SceneObject::Create("Events").Add<EventSystem>();
}

void QAConsoleUI::OnStart() {
    // The line is logged before the action runs, so messages from the action come after the click
    // that caused them. Unassigned buttons are skipped, which lets a panel carry only some of
    // them.
    const auto bind = [this](
                          const Ref<PushButton>& button, const char* line, void (*action)() = [] {}) {
        if (!button) return;
        button->clicked.Subscribe(*this, [line, action] {
            QALog::Log(line);
            action();
        });
    };
    bind(btnShowBannerTop, "Show Banner (Top)");
    bind(btnHideBanner, "Hide Banner", HideBanner);
    bind(btnShowMREC, "Show MREC (BottomRight)");
    bind(btnHideMREC, "Hide MREC", HideMREC);
    bind(btnShowInterstitial, "Try Show Interstitial", ShowInterstitial);
    bind(btnShowRewarded, "Try Show Rewarded", ShowRewarded);
    bind(btnResetSaves, "Reset stored preferences (age gate)", ResetSaves);
    bind(btnResetConsent, "Reset UMP consent and re-request", ResetConsent);
    bind(btnCheckUpdate, "CheckForUpdate()", CheckUpdate);

    if (const auto ads = AdMobService::Instance()) {
        ads->OnInterstitialClosed.Subscribe(*this, [] { QALog::Log("Interstitial closed"); });
        ads->OnRewardedClosed.Subscribe(*this, [] { QALog::Log("Rewarded closed"); });
        ads->OnUserEarnedReward.Subscribe(*this, [] { QALog::Log("User earned reward"); });
    }
    StartRoutine(KeepStateFresh());
}

Routine QAConsoleUI::KeepStateFresh() {
    co_yield RoutineWait::Seconds(0.5);
    while (true) {
        UpdateState();
        co_yield RoutineWait::Seconds(1);
    }
}

void QAConsoleUI::UpdateState() {
    if (!stateText) return;
    const auto ads = AdMobService::Instance();
    // The service is tested before each readiness call, so without it both ads read as not ready.
    stateText->SetText(fmt::format("Interstitial ready: {}\nRewarded ready: {}\nAge group: {}",
                                   engine::FlagText(ads && ads->CanShowInterstitial()),
                                   engine::FlagText(ads && ads->CanShowRewarded()),
                                   Preferences::GetText(AgeGatePopup::Key, "(not selected)")));
}

void QALog::OnEnable() {
    _logged = engine::Log::ReceivedOnMainThread().Subscribe([this](const LogLine& line) { Append(line); });
}

void QALog::Append(const LogLine& line) {
    _text += fmt::format("{} {}{}\n", FormatLocalTime(Time::Utc(), "HH:mm:ss").value_or(""), Prefix(line.type),
                         line.message);
    // Counts messages, not line breaks inside them. Past the limit the whole text gives way to the
    // marker, which counts as one line: with a limit of 3, the fourth message trims, and two more
    // fit before the next trim.
    if (++_lines > maxLines) {
        _text = "[trimmed]\n";
        _lines = 1;
    }
    _isDirty = true;
}

void QALog::OnUpdate() {
    // A change that comes too early stays marked and is shown when the second is over, so a burst
    // of fifty lines costs one text update. Unscaled time keeps the view going while game time is
    // slowed or stopped.
    if (!_isDirty || Time::UnscaledNow() < _nextUiUpdate) return;
    _nextUiUpdate = Time::UnscaledNow() + 1;
    _isDirty = false;
    if (logText) logText->SetText(_text);
    if (!scroll) return;
    Layout::RebuildChanged();  // the new lines move the bottom
    scroll->SetNormalizedPosition({0, 0});
}
