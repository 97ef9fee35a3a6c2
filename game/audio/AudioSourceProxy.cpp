/*
 * Passes playback calls on to one engine source, then raises the matching event, so handlers see
 * the source already changed. Play also starts Watch, which polls the source each frame to find
 * the end of the sound.
 */
#include "game/audio/AudioSourceProxy.h"

#include "engine/Engine.h"

engine::AudioSource& AudioSourceProxy::AudioSource() {
    if (!_audioSource) _audioSource = Object().GetOrAdd<engine::AudioSource>();
    return *_audioSource;
}

void AudioSourceProxy::SetVolume(float volume) {
    AudioSource().volume = volume;
    OnChangeVolume.Raise(volume);
}

void AudioSourceProxy::Play() {
    AudioSource().Play();
    OnPlay.Raise();
    // One watch serves overlapping calls: playing again while it runs gives a single OnFinished,
    // after the last sound.
    if (!_isWatching) Watch().Forget();
}

engine::Task<> AudioSourceProxy::Watch() {
    _isWatching = true;
    // A paused sound is not finished, but deactivating the component ends the wait too.
    do {
        co_await engine::NextFrame(LifetimeToken());
    } while (IsActiveAndEnabled() && (AudioSource().IsPlaying() || AudioSource().IsPaused()));
    // Cleared before the event, so a handler that calls Play starts a new watch.
    _isWatching = false;
    OnFinished.Raise();
}

void AudioSourceProxy::PlayOneShot(engine::AudioClipPtr clip, float volumeScale) {
    AudioSource().PlayOneShot(std::move(clip), volumeScale);
    OnPlay.Raise();
}

void AudioSourceProxy::Stop() {
    AudioSource().Stop();
    OnStop.Raise();
}

void AudioSourceProxy::Pause() {
    AudioSource().Pause();
    OnPause.Raise();
}

void AudioSourceProxy::UnPause() {
    AudioSource().UnPause();
    OnUnPause.Raise();
}
