// Sounds for an externally moved body, derived from its observed motion.
#pragma once

#include "game/world/audio/BodySounds.h"

class RemoteSoundsController : public BodySounds {
public:
    /// By what the body moved over the ground, or up and down a ladder.
    void AddMoveHorizontalOffset(float distance);
    void AddMoveVerticalOffset(float distance);
    void Jump() { _characterMotionSoundPlayer->PlayJump(); }
    void Die() { _audioPlayer->PlayClip(_die, false); }

    void SetIsCrouch(bool enabled) { _isCrouch = enabled; }
    void SetIsClimbing(bool enabled) { _isClimbing = enabled; }

private:
    bool _isCrouch = false;
    bool _isClimbing = false;
};
