// The one place that talks to the sound card. Everything here does nothing while there is none.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/math/Vector.h"

#include <memory>

namespace engine {

/// One sound on its way to the loudspeakers. It falls silent when this goes.
class AudioOutput {
public:
    /// Null without a device, while the clip is being made, or when the card plays as much as it can.
    static std::shared_ptr<AudioOutput> Start(AudioClipPtr clip, double time);
    AudioOutput(AudioClipPtr clip, unsigned channel) : _clip(std::move(clip)), _channel(channel) {}
    AudioOutput(const AudioOutput&) = delete;
    ~AudioOutput();

    struct Setting {
        float gain;
        float pitch;
        Vector3 direction;  ///< seen from the ear; zero for a sound that comes from nowhere
        bool loop;
        bool isPaused;
    };
    void Set(const Setting& setting);
    void Seek(double time);
    bool IsSounding() const;

    /// The clock of the game is a little ahead of the card: lets the last bit of a sound be heard.
    static void LetEnd(std::shared_ptr<AudioOutput> output);

private:
    AudioClipPtr _clip;  ///< the card still reads it
    unsigned _channel;
};

}  // namespace engine
