/*
 * Plays one sound on its own object, then stops, deactivates and announces itself once the
 * computed end time has passed.
 */
#include "game/audio/SoundEffect.h"

#include "engine/Engine.h"

using engine::Time;

void SoundEffect::Play(const AudioPlayer::AudioClipSetting& setting, const engine::Vector3& position, bool spatial) {
    auto& audio = Object().GetOrAdd<AudioSourceProxy>();
    Object().SetPosition(position);
    audio.AudioSource().spatialBlend = spatial ? 1 : 0;
    Object().SetActive(true);
    setting.SetInAudio(audio);
    audio.Play();
    // Read after SetInAudio has drawn the pitch: a 2 s clip at pitch 1.25 returns after 1.6 s. The
    // clip must not be null.
    _returnTime = Time::Now() + setting.clip->length / audio.AudioSource().pitch;
}

void SoundEffect::OnUpdate() {
    if (Time::Now() >= _returnTime) Return();
}

void SoundEffect::Return() {
    Object().Get<AudioSourceProxy>()->Stop();
    Object().SetActive(false);
    OnReturnEvent.Raise(*this);
}
