/*
 * Plays a round's music by the countdown. The status event decides whether the clock is followed
 * and refills the list of pieces when a round begins; the time event then starts a piece and takes
 * it off that list.
 */
#include "game/hud/status/MusicRoundController.h"

#include "game/base/inhouse/InstanceSlot.h"
#include "game/base/terms/GameShoteorStatus.h"

using namespace engine;

static constexpr auto& Newest = InstanceSlot<MusicRoundController>;

Ref<MusicRoundController> MusicRoundController::Instance() { return Newest(); }

void MusicRoundController::OnCreate() {
    // A second controller replaces the first, whose whole object is destroyed.
    if (Newest()) Newest()->Object().Destroy();
    Newest() = this;
    _audioSource = Object().Get<AudioSource>();
    _currentMusics = _musics;
}

void MusicRoundController::OnEnable() {
    _stateChanged = GameShoteorStatus::OnChangeState().Subscribe([this](auto state) { OnChangeState(state); });
    _timeChanged = GameShoteorStatus::OnChangeTime().Subscribe([this](int32_t time) { OnChangeTime(time); });
}

void MusicRoundController::OnDisable() {
    _stateChanged.End();
    _timeChanged.End();
}

void MusicRoundController::OnChangeState(ShooterModeStatus state) {
    _isActive = state == ShooterModeStatus::GameRun;
    if (_isActive) _currentMusics = _musics;
    if (state == ShooterModeStatus::GameStartPause) _audioSource->Stop();
}

void MusicRoundController::OnChangeTime(int32_t time) {
    if (!_isActive) return;
    // The clock counts down, so a piece set for 30 still starts at 29 if the 30 was skipped. At
    // most one starts per tick, the first in the list's order.
    const auto due = std::ranges::find_if(_currentMusics, [&](const auto& music) { return music.StartTime >= time; });
    if (due == _currentMusics.end()) return;
    due->Clip.SetInAudio(*_audioSource);
    _audioSource->Play();
    // Removed so that the next tick doesn't start it again, and only after its clip has been used.
    _currentMusics.erase(due);
}
