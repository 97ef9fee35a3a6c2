#include "game/world/audio/RemoteSoundsController.h"

#include <algorithm>

void RemoteSoundsController::OnCreate() {
    _nextStep = _footstepDelay;
    _characterMotionSoundPlayer->Init(_audioPlayer);
}

void RemoteSoundsController::AddMoveHorizontalOffset(float distance) {
    if (CalculateNextStep(distance) && !_isCrouch) _characterMotionSoundPlayer->PlayFootstep();
}

void RemoteSoundsController::AddMoveVerticalOffset(float distance) {
    if (CalculateNextStep(distance) && _isClimbing) _characterMotionSoundPlayer->PlayClimbing();
}

bool RemoteSoundsController::CalculateNextStep(float distance) {
    _nextStep -= distance;
    if (_nextStep >= 0) return false;
    _nextStep = _footstepDelay;
    return true;
}

void RemoteSoundsController::Landing(float distance) {
    const float heard = distance - _distanceToPlayLanding;
    if (heard > 0) _characterMotionSoundPlayer->PlayLanding(std::min(heard * 0.5f, 1.f));
}
