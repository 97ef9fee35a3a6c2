/*
 * Keeps each source's sounds as voices with a time of their own, and mirrors them to the audio
 * device when there is one. Play and PlayOneShot record a voice and list its source; the frame
 * callbacks do the rest. AdvanceAll moves the times and drops finished voices, while
 * UpdateAllOutputs starts outputs that are still lacking and sets their gain, pitch and direction.
 * Since the times don't come from the device, sounds also end on schedule without one.
 */
#include "engine/audio/AudioSource.h"

#include "engine/audio/Audio.h"
#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioListener.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

/// All sources that are playing.
std::vector<Ref<AudioSource>>& Playing() {
    static auto& playing = *new std::vector<Ref<AudioSource>>;
    return playing;
}

}  // namespace

void AudioSource::OnEnable() {
    if (playOnEnable) Play();
}

void AudioSource::Play() {
    if (!clip || !IsActiveAndEnabled()) return;
    List();
    _isPaused = false;
    // Replaces the old voice along with its time and output. This voice follows the source's
    // current pitch and volume, whereas a one-shot keeps the pitch it started with.
    _main = Voice{clip, pitch, volume};
}

void AudioSource::PlayOneShot(AudioClipPtr oneShot, float volumeScale) {
    if (!oneShot || !IsActiveAndEnabled()) return;
    List();
    _oneShots.push_back({std::move(oneShot), pitch, volumeScale});
}

void AudioSource::List() {
    // A static initialiser runs once, so the first source to play registers both callbacks for all
    // sources.
    [[maybe_unused]] static const bool isAdded =
        FrameLoop::Add("Clocks", {"Audio", AdvanceAll}) && FrameLoop::Add("Draw", {"Audio", UpdateAllOutputs});
    // A source listed twice would advance twice per frame.
    if (std::ranges::find(Playing(), Ref(this)) == Playing().end()) Playing().push_back(this);
}

// The source stays listed until AdvanceAll finds it without voices.
void AudioSource::Stop() {
    _main.reset();
    _oneShots.clear();
    _isPaused = false;
}

// Pausing an idle source has no effect. Otherwise a later PlayOneShot would stay silent, as it
// doesn't clear the flag.
void AudioSource::Pause() { _isPaused = _main || !_oneShots.empty(); }
void AudioSource::UnPause() { _isPaused = false; }

std::vector<AudioClipPtr> AudioSource::Sounding() const {
    std::vector<AudioClipPtr> clips;
    if (IsPlaying()) clips.push_back(_main->clip);
    if (!_isPaused) {
        for (const Voice& voice : _oneShots) clips.push_back(voice.clip);
    }
    return clips;
}

void AudioSource::SetPlayTime(float seconds) {
    if (!_main) return;
    // Seeking to the very end finishes the clip at the next Advance, or wraps to 0 if it loops.
    _main->time = std::clamp(double(seconds), 0.0, _main->clip->length);
    if (_main->output) _main->output->Seek(_main->time);
}

float AudioSource::Rolloff(float distance) const {
    // The max keeps the bounds in order, as std::clamp requires. With distances of 10 and 50, a
    // listener at 20 gets 10 / 20 = 0.5 logarithmically and 30 / 40 = 0.75 linearly.
    float held = std::clamp(distance, minDistance, std::max(minDistance, maxDistance));
    switch (rolloffMode) {
        case RolloffMode::Logarithmic: return held > 0 ? minDistance / held : 1;
        case RolloffMode::Linear:
            return maxDistance > minDistance ? (maxDistance - held) / (maxDistance - minDistance) : 1;
        case RolloffMode::Custom: return std::clamp(customRolloff.Evaluate(distance), 0.0f, 1.0f);
    }
    return 1;
}

void AudioSource::AdvanceAll() {
    UpdateAllOutputs();  // start new sounds first: a long frame would skip them
    if (Audio::IsPaused()) return;
    for (Ref<AudioSource> source : Playing()) {
        if (source) source->Advance(Time::UnscaledDelta());
    }
    std::erase_if(Playing(),
                  [](Ref<AudioSource> source) { return !source || (!source->_main && source->_oneShots.empty()); });
}

void AudioSource::Advance(double seconds) {
    if (_isPaused) return;
    const auto advance = [seconds](Voice& voice, float speed) {
        // A sound waits for its clip, so as not to lose its start.
        const bool isWaiting = voice.clip->GetLoadState() == AudioClip::LoadState::Loading;
        if (!isWaiting) voice.time += seconds * std::max(speed, 0.0f);
    };
    if (_main) {
        double length = _main->clip->length;
        advance(*_main, pitch);
        // The remainder keeps the rhythm: with a length of 2 s, 2.1 s becomes 0.1 s, not 0.
        if (_main->time >= length && loop) _main->time = std::fmod(_main->time, length);
        if (_main->time >= length) {
            AudioOutput::LetEnd(std::move(_main->output));
            _main.reset();
        }
    }
    for (Voice& voice : _oneShots) {
        advance(voice, voice.pitch);
        if (voice.time >= voice.clip->length) AudioOutput::LetEnd(std::move(voice.output));
    }
    // The same test as in the loop, so exactly the voices whose outputs went to LetEnd are erased.
    std::erase_if(_oneShots, [](const Voice& voice) { return voice.time >= voice.clip->length; });
}

void AudioSource::UpdateAllOutputs() {
    if (!Audio::HasDevice()) return;
    for (Ref<AudioSource> source : Playing()) {
        if (source) source->UpdateOutputs();
    }
}

void AudioSource::UpdateOutputs() {
    AudioOutput::Setting setting{mute ? 0 : 1.0f, pitch, {0, 0, 0}, loop, _isPaused || Audio::IsPaused()};
    if (output) setting.gain *= output->Gain();
    Ref<AudioListener> ear = AudioListener::Active();
    if (ear && spatialBlend > 0) {
        Vector3 way = Object().Position() - ear->Object().Position();
        setting.gain *= Lerp(1, Rolloff(Length(way)), spatialBlend);
        setting.direction = glm::inverse(ear->Object().Rotation()) * Normalized(way) * spatialBlend;
    }
    auto update = [&](Voice& voice, float voiceVolume) {
        // Starting at the voice's time lets a sound join midway if the device came later. If no
        // output results, the next update tries again.
        if (!voice.output) voice.output = AudioOutput::Start(voice.clip, voice.time);
        if (!voice.output) return;
        AudioOutput::Setting own = setting;
        own.gain *= voiceVolume;
        voice.output->Set(own);
    };
    if (_main) update(*_main, volume);
    // The main voice has its own copy of the setting by now, so these changes reach only the
    // one-shots.
    setting.loop = false;
    for (Voice& voice : _oneShots) {
        setting.pitch = voice.pitch;
        update(voice, volume * voice.volume);
    }
}

}  // namespace engine
