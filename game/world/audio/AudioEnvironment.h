// A location's ambience: a constant background, and occasional sounds from one of their points.
#pragma once

#include "game/audio/AudioPlayer.h"
#include "game/audio/AudioSourceProxy.h"

#include <deque>

class AudioEnvironment : public engine::Component {
public:
    struct SoundEnvironmentSettings {
        engine::Vector2 timeRange;  ///< the shortest and the longest pause, in seconds
        AudioPlayer::AudioMultiClipsSetting settings;
        std::vector<engine::Ref<engine::SceneObject>> points;
    };

    // Set by the scene
    engine::AudioMixerGroupPtr _mixerGroup;
    AudioPlayer::AudioClipSetting _ambient;
    std::vector<SoundEnvironmentSettings> _soundsEnvironmentSettings;

    void OnCreate() override;
    void OnPhysicsStep() override;

private:
    void PlayAudio(const SoundEnvironmentSettings& sound);
    AudioSourceProxy& CreateAudio();
    void ReleaseAudio(AudioSourceProxy& audio);

    std::vector<float> _timesLeft;                            ///< until each of the sounds comes
    std::deque<engine::Ref<AudioSourceProxy>> _audioSources;  ///< idle
};
