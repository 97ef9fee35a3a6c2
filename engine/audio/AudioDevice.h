// The only code that talks to the audio device. Everything here is a no-op without one.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/math/Vector.h"

#include <memory>

namespace engine {

/// One voice on the device. Destroying it fades the sound out.
class AudioOutput {
public:
    /// Null without a device, while the clip is loading, after its end, or when the device has no free voice.
    static std::shared_ptr<AudioOutput> Start(AudioClipPtr clip, double time);
    AudioOutput(AudioClipPtr clip, unsigned channel) : _clip(std::move(clip)), _channel(channel) {}
    AudioOutput(const AudioOutput&) = delete;
    ~AudioOutput();

    struct Setting {
        float gain;
        float pitch;
        Vector3 direction;  ///< relative to the listener; zero for a non-positional sound
        bool loop;
        bool isPaused;
    };
    void Set(const Setting& setting);
    void Seek(double time);
    bool IsSounding() const;

    /// The game clock runs slightly ahead of the device, so this lets the sound's tail play out.
    static void LetEnd(std::shared_ptr<AudioOutput> output);

private:
    AudioClipPtr _clip;  ///< the device still reads it
    unsigned _channel;
};

}  // namespace engine
