// The local player's own body sounds: steps, jumps, landings, hits and death.
#pragma once

#include "game/world/audio/BodySounds.h"

class OwnerController;

class OwnerSoundsController : public BodySounds {
public:
    // Set by the scene
    AudioPlayer::AudioClipSetting _damageTake;

    OwnerSoundsController() { _footstepDelay = 50; }

    void Init(OwnerController& body);
    void OnUpdate() override;

private:
    engine::Ref<OwnerController> _body;
};
