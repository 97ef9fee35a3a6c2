// How characters and weapons make their sounds. A sound comes with how loud it is and how far it is heard.
#pragma once

#include "engine/audio/AudioSource.h"

class AudioSourceProxy;

class AudioPlayer : public engine::Component {
public:
    struct AudioClipSetting {
        engine::AudioClipPtr clip;
        float volume = 1;
        float pitchRange = 0;      ///< the pitch differs each time by up to this much, up or down
        float distance = 0;        ///< in metres; without one it is heard as if it had no place
        engine::Curve curve = {};  ///< of the volume over the distance; made up when it has no keys

        /// Prepares a source to play it.
        void SetInAudio(engine::AudioSource& source) const;
        void SetInAudio(AudioSourceProxy& proxy) const;
        std::string ToString() const;  ///< for the log
    };

    /// One of these, chosen by chance each time.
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

    /// Beside what plays already, or in its place.
    void PlayClip(const AudioClipSetting& setting, bool oneShot);
    void PlayClip(const AudioMultiClipsSetting& setting, bool oneShot) {
        PlayClip(setting.GetAudioClipSetting(), oneShot);
    }

    /// Fades with the logarithm of the distance, to nothing at this one.
    static void GenerateCurve(engine::AudioSource& source, float maxDistance);
};
