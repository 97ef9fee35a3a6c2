/*
 * Counts down the distance to the next footstep and makes landings louder with the height of the
 * fall.
 */
#include "game/world/audio/BodySounds.h"

void BodySounds::OnCreate() {
    _nextStep = _footstepDelay;
    _characterMotionSoundPlayer->Init(_audioPlayer);
}

bool BodySounds::CalculateNextStep(float distance) {
    _nextStep -= distance;
    if (_nextStep >= 0) return false;
    _nextStep = _footstepDelay;
    return true;
}

void BodySounds::Landing(float distance) {
    const float heard = distance - _distanceToPlayLanding;
    // With the default threshold, a 1.3 m fall plays at 0.5, and 2.3 m or more at full volume.
    if (heard > 0) _characterMotionSoundPlayer->PlayLanding(std::min(heard * 0.5f, 1.f));
}
