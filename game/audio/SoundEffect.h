// One sound at a place in the world. Comes from a pool and goes back when it has been heard.
#pragma once

#include "game/audio/AudioPlayer.h"
#include "game/audio/AudioSourceProxy.h"

class SoundEffect : public engine::Component {
public:
    /// As if it came from there, or as if it had no place.
    void Play(const AudioPlayer::AudioClipSetting& setting, const engine::Vector3& position, bool spatial);
    void Return();

    engine::Event<SoundEffect&> OnReturnEvent;

    void OnUpdate() override;

private:
    double _returnTime = 0;
};
