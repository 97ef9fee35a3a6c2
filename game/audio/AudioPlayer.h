// Plays character and weapon sounds. Each sound has a volume and an audible range.
#pragma once

#include "engine/audio/AudioSource.h"

class AudioSourceProxy;

class AudioPlayer : public engine::Component {
public:
    struct AudioClipSetting {
        engine::AudioClipPtr clip;
        float volume = 1;
        float pitchRange = 0;      ///< random pitch variation, plus or minus
        float distance = 0;        ///< in metres; 0 plays it as a 2D sound
        engine::Curve curve = {};  ///< volume over distance; generated if it has no keys

        /// Prepares a source to play it.
        void SetInAudio(engine::AudioSource& source) const;
        void SetInAudio(AudioSourceProxy& proxy) const;
        std::string ToString() const;  ///< for the log
    };

    /// Picks one clip at random each time.
    struct AudioMultiClipsSetting {
        std::vector<engine::AudioClipPtr> clips;
        float volume = 1;
        float pitchRange = 0;
        float distance = 0;
        engine::Curve curve = {};

        AudioClipSetting GetAudioClipSetting() const;
        std::string ToString() const;  ///< for the log
    };

    enum class BlendMode { Mode2d, Mode3d };

    // Set by the scene
    engine::Ref<engine::AudioSource> _audio;
    engine::Ref<engine::AudioSource> _audioOneShot;
    std::optional<BlendMode> _forcedBlendMode;  ///< otherwise the distance decides

    /// Plays over the current sound, or replaces it.
    void PlayClip(const AudioClipSetting& setting, bool oneShot);
    void PlayClip(const AudioMultiClipsSetting& setting, bool oneShot) {
        PlayClip(setting.GetAudioClipSetting(), oneShot);
    }

    /// Logarithmic rolloff, reaching silence at the given distance.
    static void GenerateCurve(engine::AudioSource& source, float maxDistance);
};
