// What is heard of a body that somebody else moves, by how it is seen to move.
#pragma once

#include "game/world/audio/CharacterMotionSoundPlayer.h"

class RemoteSoundsController : public engine::Component {
public:
    // Set by the scene
    engine::Ref<AudioPlayer> _audioPlayer;
    engine::Ref<CharacterMotionSoundPlayer> _characterMotionSoundPlayer;
    float _footstepDelay = 1;             ///< metres from one step to the next
    float _distanceToPlayLanding = 0.3f;  ///< the height of a fall that is not heard
    AudioPlayer::AudioClipSetting _die;

    /// By what the body moved over the ground, or up and down a ladder.
    void AddMoveHorizontalOffset(float distance);
    void AddMoveVerticalOffset(float distance);
    void Jump() { _characterMotionSoundPlayer->PlayJump(); }
    void Landing(float distance);
    void Die() { _audioPlayer->PlayClip(_die, false); }

    void SetIsCrouch(bool enabled) { _isCrouch = enabled; }
    void SetIsClimbing(bool enabled) { _isClimbing = enabled; }

    void OnCreate() override;

private:
    bool CalculateNextStep(float distance);

    float _nextStep = 0;
    bool _isCrouch = false;
    bool _isClimbing = false;
};
