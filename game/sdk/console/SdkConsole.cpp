/*
 * Collects log lines in colour and shows them newest first, filtered by three toggles. LogCallback
 * stores each line, and UpdateLogs rebuilds the whole text from the list. Taps go through
 * TouchToSwitch, which starts one SwitchActivate routine to count them and flip the panel.
 */
#include "game/sdk/console/SdkConsole.h"

#include "engine/ui/Label.h"
#include "engine/ui/controls/PushButton.h"
#include "engine/ui/controls/Toggle.h"
#include "game/diagnostics/console/ConsolePanel.h"

using namespace engine;

namespace Tessaro {

namespace {

constexpr float TapWindowSeconds = 3;
constexpr double CloseDelaySeconds = 1;  ///< so that a tap too many does not close it again

}  // namespace

void ConsoleViewer::OnCreate() {
    static bool initialized = false;
    // The static flag outlives scenes, so a second viewer destroys itself before it subscribes,
    // and lines are not collected twice.
    if (std::exchange(initialized, true)) return Object().Destroy();
    Log::ReceivedOnMainThread().Subscribe(*this, [this](const LogLine& line) { LogCallback(line); });
    Object().KeepAcrossScenes();
}

void ConsoleViewer::LogCallback(const LogLine& line) {
    const char* color = line.type == LogType::Error ? "CD0303" : line.type == LogType::Warning ? "FFD800" : "FFFFFF";
    _logsList.push_back({line.type, fmt::format("<color=#{}>{}</color>\r\n", color, line.message)});
    if (Object().IsActive()) UpdateLogs();
}

void ConsoleViewer::UpdateLogs() {
    std::string text;
    // Built from the full list each time, so a changed toggle applies to older lines as well.
    for (auto message = _logsList.rbegin(); message != _logsList.rend(); ++message) {
        const auto& filter = message->type == LogType::Error     ? _error
                             : message->type == LogType::Warning ? _warning
                                                                 : _log;
        if (filter->IsOn()) text += message->text;
    }
    _logText->SetText(std::move(text));
}

void ConsoleViewer::SetTextSize(const std::string& text) { ConsolePanel::SetTextSize(*_logText, text); }

void ConsoleViewer::TouchToSwitch() {
    ++_touchCount;
    // Only the first tap starts the routine; later ones just raise the count that it watches.
    if (!std::exchange(_isCountingTaps, true)) StartRoutine(SwitchActivate());
}

Routine ConsoleViewer::SwitchActivate() {
    // The window runs from the first tap, not between taps. With a count of 4, the fourth tap
    // within 3 seconds ends the loop; otherwise both the count and the flag are reset.
    for (float seconds = 0; _touchCount < _touchToSwitchCount; co_yield {}) {
        seconds += Time::Delta();
        if (seconds <= TapWindowSeconds) continue;
        _touchCount = 0;
        _isCountingTaps = false;
        co_return;
    }
    SetActivate(!_logPanel->IsActive());
    // The counting flag stays set during the delay, so taps in that second do not start another
    // routine.
    if (_logPanel->IsActive()) {
        co_yield RoutineWait::Seconds(CloseDelaySeconds);
        _closeButton->SetInteractable(true);
    }
    _isCountingTaps = false;
}

void ConsoleViewer::SetActivate(bool enabled) {
    _logPanel->SetActive(enabled);
    _touchCount = 0;
    if (enabled) _closeButton->SetInteractable(false);
}

}  // namespace Tessaro
