// A sound source that tells what happens to it.
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/core/Event.h"

class AudioSourceProxy : public engine::Component {
public:
    /// Made with the proxy when its object has none. What is set here directly, the volume too, is not told.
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
    /// What Play started has come to its end, or was stopped before: in the next frame.
    engine::Event<> OnFinished;

    void OnCreate() override { AudioSource(); }

private:
    engine::Task<> Watch();

    engine::Ref<engine::AudioSource> _audioSource;
    bool _isWatching = false;
};
