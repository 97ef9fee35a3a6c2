/*
 * Plays a looping background without position, and occasional positioned sounds when their timers
 * run out in the physics step. _audioSources holds the idle players: PlayAudio takes one from the
 * front, and its finish event brings it back through ReleaseAudio. The pool starts with two and
 * grows when a sound is due while all are busy.
 */
#include "game/world/audio/AudioEnvironment.h"

#include "engine/Engine.h"
#include "engine/math/Random.h"
#include "game/audio/AssignMixerGroupSeter.h"
#include "game/world/audio/Sound3D.h"

using namespace engine;

static float ChancePause(const AudioEnvironment::SoundEnvironmentSettings& sound) {
    return Random::Shared().Range(sound.timeRange.x, sound.timeRange.y);
}

void AudioEnvironment::OnCreate() {
    auto& ambient = Object().GetOrAdd<AudioSourceProxy>();
    ambient.AudioSource().output = _mixerGroup;
    ambient.AudioSource().spatialBlend = 0;
    ambient.AudioSource().loop = true;
    _ambient.SetInAudio(ambient);
    ambient.Play();

    // One timer for each setting, at the same index; OnPhysicsStep relies on that. The first pause
    // is drawn at random too.
    for (const auto& sound : _soundsEnvironmentSettings) _timesLeft.push_back(ChancePause(sound));
    for (int i = 0; i < 2; ++i) _audioSources.push_back(CreateAudio());
}

void AudioEnvironment::OnPhysicsStep() {
    for (size_t i = 0; i < _timesLeft.size(); ++i) {
        _timesLeft[i] -= Time::FixedDelta();
        if (_timesLeft[i] > 0) continue;
        // The overshoot is dropped: a timer at -0.01 that draws 5 restarts at 5. The pause counts
        // from the sound's start, so a long clip can overlap its next turn.
        _timesLeft[i] = ChancePause(_soundsEnvironmentSettings[i]);
        PlayAudio(_soundsEnvironmentSettings[i]);
    }
}

void AudioEnvironment::PlayAudio(const SoundEnvironmentSettings& sound) {
    if (_audioSources.empty()) _audioSources.push_back(CreateAudio());
    AudioSourceProxy& audio = *_audioSources.front();
    _audioSources.pop_front();
    sound.settings.GetAudioClipSetting().SetInAudio(audio);
    // Each sound needs at least one point, as at() throws on an empty list.
    audio.Object().SetPosition(sound.points.at(Random::Shared().Range(0, int(sound.points.size())))->Position());
    audio.Play();
}

AudioSourceProxy& AudioEnvironment::CreateAudio() {
    SceneObject& object = SceneObject::Create("Sound", &Object());
    auto& audio = object.Add<AudioSourceProxy>();
    audio.AudioSource().spatialBlend = 1;
    audio.OnFinished.Subscribe(*this, [this, &audio] { ReleaseAudio(audio); });
    object.Add<Sound3D>();
    object.Add<AssignMixerGroupSeter>(
        [](AssignMixerGroupSeter& group) { group._type = AudioMixerGroupType::EnvironmentSound; });
    // Returned without being queued; both callers add it themselves.
    return audio;
}

void AudioEnvironment::ReleaseAudio(AudioSourceProxy& audio) {
    // A player queued twice could be handed to two sounds at once, and the second would cut off
    // the first.
    if (std::ranges::find(_audioSources, Ref(audio)) != _audioSources.end()) {
        return Log::Error("The object you're trying to add is already present in the list.");
    }
    audio.Object().SetLocalPosition(Zero);
    _audioSources.push_back(audio);
}
