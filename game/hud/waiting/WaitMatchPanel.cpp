/*
 * Shows a pulsing "waiting for players" header with the player count, or a start title with a
 * countdown that ticks at its end. SetState chooses between the two, and the header text, the
 * pulse and the ticking all depend on the state it stores. SetPlayersCount keeps its numbers in
 * either state, so the header is right again when waiting resumes.
 */
#include "game/hud/waiting/WaitMatchPanel.h"

#include "game/audio/AudioUiController.h"
#include "game/base/inhouse/StringExtensions.h"
#include "game/localisation/LocalizedTextBinding.h"

#include <numbers>

static constexpr int32_t TickingSeconds = 5;

void WaitMatchPanel::OnCreate() {
    _headerAlpha = _textHeader->color.a;
    SetActiveTimeToStart(false);
}

void WaitMatchPanel::OnUpdate() {
    // The sine swings once a second and is mapped from -1..1 to 0..1, so the header fades between
    // 40% and 100% of its alpha from the scene. That alpha was saved in OnCreate, because this
    // overwrites the label's own.
    const auto pulse = float(std::sin(2 * std::numbers::pi * engine::Time::UnscaledNow()) + 1) / 2;
    _textHeader->color.a = _headerAlpha * (_state == PanelState::Waiting ? 0.4f + 0.6f * pulse : 1);
}

void WaitMatchPanel::SetState(PanelState state) {
    _state = state;
    if (_waitingHint) _waitingHint->Object().SetActive(state == PanelState::Waiting);
    if (state == PanelState::Starting) LocalizedTextBinding::SetText(_textHeader, "Game_start");
    UpdateTextHeader();
}

void WaitMatchPanel::SetPlayersCount(int32_t current, int32_t max) {
    _playersCurrent = current;
    _playersMax = max;
    UpdateTextHeader();
}

void WaitMatchPanel::UpdateTextHeader() {
    if (_state != PanelState::Waiting) return;
    LocalizedTextBinding::SetText(_textHeader, [current = _playersCurrent, max = _playersMax] {
        return fmt::format("{} {}/{}", LocalizationManager::GetText("Waiting_for_players"), current, max);
    });
}

void WaitMatchPanel::SetPlayersToStart(int32_t count) {
    LocalizedTextBinding::SetText(_waitingHint, "Hud.WaitingHint", count);
}

void WaitMatchPanel::SetActiveTimeToStart(bool enabled) {
    _timerPanel->SetActive(enabled);
    // Forgets the last second, so that a new countdown starting at the same number ticks again.
    if (!enabled) _lastCountdownSecond = -1;
}

void WaitMatchPanel::SetTimeToStart(float seconds) {
    // Rounded up: 4.2 seconds left show as 5, and 0 appears only when the time is up.
    const auto second = int32_t(std::ceil(seconds));
    _textTime->SetText(Quorvane::StringExtensions::ToMinSecFormat(second));

    // Stored before the other checks, so a second that first arrives while nothing counts down
    // doesn't tick later.
    const bool isNew = std::exchange(_lastCountdownSecond, second) != second;
    const bool isCounting = _state == PanelState::Starting && _timerPanel->IsActive();
    if (!isNew || !isCounting || second < 0 || second > TickingSeconds) return;
    if (const auto sounds = AudioUiController::Instance()) sounds->PlaySound(AudioUiController::UiSoundType::Choose);
}
