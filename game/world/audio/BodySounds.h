// Movement sounds for any body: distance-based footsteps, and landings.
#pragma once

#include "game/world/audio/CharacterMotionSoundPlayer.h"

class BodySounds : public engine::Component {
public:
    // Set by the scene
    engine::Ref<AudioPlayer> _audioPlayer;
    engine::Ref<CharacterMotionSoundPlayer> _characterMotionSoundPlayer;
    float _footstepDelay = 1;             ///< metres from one step to the next
    float _distanceToPlayLanding = 0.3f;  ///< shorter falls are silent
    AudioPlayer::AudioClipSetting _die;

    void Landing(float distance);

    void OnCreate() override;

protected:
    /// Adds to the distance travelled. Returns whether a step is due.
    bool CalculateNextStep(float distance);

    float _nextStep = 0;  ///< metres that are left until then
};
