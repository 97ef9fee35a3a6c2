// Sounds as files, to listen to outside the game.
#pragma once

#include "engine/audio/AudioClip.h"

class WavUtility {
public:
    /// The bytes of a WAV file with 16-bit samples.
    static std::string FromAudioClip(const engine::AudioClip& clip);
};
