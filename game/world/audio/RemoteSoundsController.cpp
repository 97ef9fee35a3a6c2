/*
 * Turns observed distances into steps through the counter in BodySounds.
 */
#include "game/world/audio/RemoteSoundsController.h"

void RemoteSoundsController::AddMoveHorizontalOffset(float distance) {
    // The distance is counted even while crouching; only the sound is left out.
    if (CalculateNextStep(distance) && !_isCrouch) _characterMotionSoundPlayer->PlayFootstep();
}

void RemoteSoundsController::AddMoveVerticalOffset(float distance) {
    if (CalculateNextStep(distance) && _isClimbing) _characterMotionSoundPlayer->PlayClimbing();
}
