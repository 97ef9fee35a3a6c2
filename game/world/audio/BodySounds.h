// What is heard of any body that moves: a step each time it has gone far enough, and landings.
#pragma once

#include "game/world/audio/CharacterMotionSoundPlayer.h"

class BodySounds : public engine::Component {
public:
    // Set by the scene
    engine::Ref<AudioPlayer> _audioPlayer;
    engine::Ref<CharacterMotionSoundPlayer> _characterMotionSoundPlayer;
    float _footstepDelay = 1;             ///< metres from one step to the next
    float _distanceToPlayLanding = 0.3f;  ///< the height of a fall that is not heard
    AudioPlayer::AudioClipSetting _die;

    void Landing(float distance);

    void OnCreate() override;

protected:
    /// Adds to the way of the body. Whether a step is due after it.
    bool CalculateNextStep(float distance);

    float _nextStep = 0;  ///< metres that are left until then
};
