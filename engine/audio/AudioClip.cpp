/*
 * Creates clips and renders their wave function into samples.
 */
#include "engine/audio/AudioClip.h"

#include <cmath>
#include <stdexcept>

namespace engine {

AudioClipPtr AudioClip::Create(std::string name, double seconds, Wave wave) {
    // Written as a negation so that NaN is rejected too.
    if (!(seconds > 0)) throw std::invalid_argument("The sound " + name + " has no length");
    return AudioClipPtr(new AudioClip(std::move(name), seconds, std::move(wave)));
}

AudioClip::AudioClip(std::string name, double seconds, Wave wave)
    : name(std::move(name)), length(seconds), _wave(std::move(wave)) {}

std::vector<float> AudioClip::Samples() const {
    // Half a second gives 22050 samples; a length that rounds to 0 still gives one.
    std::vector<float> samples(std::max<size_t>(1, std::lround(length * SampleRate)));
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = _wave(double(i) / SampleRate);
    return samples;
}

}  // namespace engine
