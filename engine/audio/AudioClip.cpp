#include "engine/audio/AudioClip.h"

#include "engine/audio/Audio.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"

#include <cmath>
#include <stdexcept>
#include <thread>

namespace engine {

AudioClipPtr AudioClip::Create(std::string name, double seconds, Wave wave) {
    if (!(seconds > 0)) throw std::invalid_argument("The sound " + name + " has no length");
    return AudioClipPtr(new AudioClip(std::move(name), seconds, std::move(wave)));
}

AudioClip::AudioClip(std::string name, double seconds, Wave wave)
    : name(std::move(name)), length(seconds), _wave(std::move(wave)) {}

const std::vector<float>& AudioClip::Samples() const {
    if (_samples.empty()) {
        _samples = Render();
        _loadState = LoadState::Loaded;
    }
    return _samples;
}

void AudioClip::Load() const {
    if (_loadState != LoadState::Unloaded) return;
    if (!Audio::HasDevice()) {
        _loadState = LoadState::Loaded;
        return;
    }
    _loadState = LoadState::Loading;
    std::thread([clip = shared_from_this()] {
        auto samples = std::make_shared<std::vector<float>>();
        try {
            *samples = clip->Render();
        } catch (const std::exception& error) {
            Log::Exception(error, clip->name);
        }
        MainThread::Post([clip, samples] {
            if (clip->_samples.empty()) clip->_samples.swap(*samples);
            clip->_loadState = clip->_samples.empty() ? LoadState::Failed : LoadState::Loaded;
        });
    }).detach();
}

std::vector<float> AudioClip::Render() const {
    std::vector<float> samples(std::max<size_t>(1, std::lround(length * SampleRate)));
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = _wave(double(i) / SampleRate);
    return samples;
}

}  // namespace engine
