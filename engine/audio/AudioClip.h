// A sound, defined by a wave and a length. Its samples are generated on first use, so never without audio output.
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

    /// Generates the samples synchronously if needed.
    const std::vector<float>& Samples() const;

    enum class LoadState { Unloaded, Loading, Loaded, Failed };
    LoadState GetLoadState() const { return _loadState; }
    /// Generates a long clip's samples on another thread.
    void Load() const;

private:
    friend class AudioOutput;
    AudioClip(std::string name, double seconds, Wave wave);
    std::vector<float> Render() const;

    Wave _wave;
    mutable std::vector<float> _samples;
    mutable LoadState _loadState = LoadState::Unloaded;
    mutable std::shared_ptr<const unsigned> _deviceBuffer;  ///< the copy on the audio device
};

using AudioClipPtr = std::shared_ptr<const AudioClip>;

}  // namespace engine
