// What the local player hears of the own body: steps, jumps and landings, hits and the end.
#pragma once

#include "game/world/audio/CharacterMotionSoundPlayer.h"

class OwnerController;

class OwnerSoundsController : public engine::Component {
public:
    // Set by the scene
    engine::Ref<AudioPlayer> _audioPlayer;
    engine::Ref<CharacterMotionSoundPlayer> _characterMotionSoundPlayer;
    float _footstepDelay = 50;            ///< metres from one step to the next
    float _distanceToPlayLanding = 0.3f;  ///< the height of a fall that is not heard
    AudioPlayer::AudioClipSetting _damageTake;
    AudioPlayer::AudioClipSetting _die;

    void Init(OwnerController& body);
    void OnUpdate() override;

private:
    void Land(float height);
    bool IsStepDue(float distance);

    engine::Ref<OwnerController> _body;
    float _nextStep = 0;
};
