/*
 * Converts player volumes to decibels on a logarithmic scale and back, and logs parameters that
 * the mixer lacks.
 */
#include "game/audio/AudioMixerControll.h"

#include <cmath>

namespace {

constexpr float baseOfLogarithm = 1.05f;
constexpr float silence = -80;

void ReportMissing(std::string_view parameter, const engine::AudioMixer& mixer) {
    engine::Log::Error("The parameter {} was not found in the mixer {}", parameter, mixer.name);
}

}  // namespace

// Volume 1 gives 0 dB and 0.5 gives ln 0.5 / ln 1.05, about -14.2 dB. Zero and below have no
// logarithm and give silence.
float AudioMixerControll::VolumeToDb(double volume) {
    return volume > 0 ? float(std::log(volume) / std::log(double(baseOfLogarithm))) : silence;
}

// Undoes VolumeToDb for volumes above about 0.02, which is 1.05 to the power of -80. Anything at
// or below -80 dB reads as 0.
float AudioMixerControll::DbToVolume(double db) {
    return db > silence ? float(std::pow(double(baseOfLogarithm), db)) : 0;
}

void AudioMixerControll::SetSoundVolume(double volume, std::string_view parameter, engine::AudioMixer& mixer) {
    if (!mixer.SetFloat(parameter, VolumeToDb(volume))) ReportMissing(parameter, mixer);
}

float AudioMixerControll::GetSoundVolume(std::string_view parameter, const engine::AudioMixer& mixer) {
    if (auto decibels = mixer.GetFloat(parameter)) return DbToVolume(*decibels);
    ReportMissing(parameter, mixer);
    return 0;
}
