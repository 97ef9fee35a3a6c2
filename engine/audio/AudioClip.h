// A sound, defined by a wave and a length. It is generated for the audio device on first use, so never without one.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

/// The amplitude, from -1 to 1, at a time in seconds.
using Wave = std::function<float(double time)>;

class AudioClip : public std::enable_shared_from_this<AudioClip> {
public:
    static constexpr int SampleRate = 44100;
    static constexpr int Channels = 1;

    static std::shared_ptr<const AudioClip> Create(std::string name, double seconds, Wave wave);

    const std::string name;
    const double length;  ///< in seconds

    /// Generates the samples anew.
    std::vector<float> Samples() const;

    enum class LoadState { Unloaded, Loading, Loaded, Failed };
    LoadState GetLoadState() const { return _loadState; }
    /// Generates the sound on another thread, so that it can play at once. Does nothing without an audio device.
    void Load() const;

private:
    friend class AudioOutput;
    AudioClip(std::string name, double seconds, Wave wave);

    Wave _wave;
    mutable LoadState _loadState = LoadState::Unloaded;
    mutable std::shared_ptr<const unsigned> _deviceBuffer;  ///< once it is loaded
};

using AudioClipPtr = std::shared_ptr<const AudioClip>;

}  // namespace engine
