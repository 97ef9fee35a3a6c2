// A pooled positional sound that returns to the pool when it finishes.
#pragma once

#include "game/audio/AudioPlayer.h"
#include "game/audio/AudioSourceProxy.h"

class SoundEffect : public engine::Component {
public:
    /// Plays as a 3D sound at that position, or as a 2D sound.
    void Play(const AudioPlayer::AudioClipSetting& setting, const engine::Vector3& position, bool spatial);
    void Return();

    engine::Event<SoundEffect&> OnReturnEvent;

    void OnUpdate() override;

private:
    double _returnTime = 0;
};
