// An audio source wrapper that raises events.
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/core/Event.h"

class AudioSourceProxy : public engine::Component {
public:
    /// Created with the proxy if its object has none. Direct changes, volume included, raise no events.
    engine::AudioSource& AudioSource();

    float Volume() { return AudioSource().volume; }
    void SetVolume(float volume);

    void Play();
    void PlayOneShot(engine::AudioClipPtr clip, float volumeScale);
    void Stop();
    void Pause();
    void UnPause();

    engine::Event<> OnPlay;
    engine::Event<> OnStop;
    engine::Event<> OnPause;
    engine::Event<> OnUnPause;
    engine::Event<float> OnChangeVolume;
    /// Raised the frame after a sound started by Play ends or is stopped.
    engine::Event<> OnFinished;

    void OnCreate() override { AudioSource(); }

private:
    engine::Task<> Watch();

    engine::Ref<engine::AudioSource> _audioSource;
    bool _isWatching = false;
};
