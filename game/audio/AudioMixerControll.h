// Converts between player volumes (0 to 1) and mixer decibels.
#pragma once

#include "engine/audio/AudioMixer.h"

class AudioMixerControll {
public:
    static float VolumeToDb(double volume);
    static float DbToVolume(double db);

    static void SetSoundVolume(double volume, std::string_view parameter, engine::AudioMixer& mixer);
    /// 0 when the mixer has no such parameter.
    static float GetSoundVolume(std::string_view parameter, const engine::AudioMixer& mixer);
};
