// The sources of a scene's music.
#pragma once

#include "game/audio/AudioSourceProxy.h"

class MusicEnvironment : public engine::Component {
public:
    // Set by the scene
    std::vector<engine::Ref<AudioSourceProxy>> _audios;

    void Play(const engine::AudioClipPtr& clip);
    void Stop();
};
