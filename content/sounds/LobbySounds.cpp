#include "content/sounds/LobbySounds.h"

#include "content/sounds/GameMixer.h"
#include "engine/audio/Waves.h"
#include "game/world/audio/AudioEnvironment.h"
#include "game/world/audio/LobbyAudioManager.h"
#include "game/world/audio/Sound3D.h"

using namespace engine;
using namespace engine::waves;

namespace {

/// One sound swells and falls as another one does.
Wave Swelling(Wave wave, Wave strength) {
    return [=](double time) { return wave(time) * (0.6f + 0.4f * strength(time)); };
}

AudioClipPtr Breeze() {
    constexpr float length = 12;
    return AudioClip::Create("Breeze", length, Endless(Louder(Swelling(Noise(2200), Noise(0.8f)), 0.5f), length));
}

AudioClipPtr Water() {
    constexpr float length = 5;
    return AudioClip::Create("Fountain", length, Endless(Louder(Swelling(Noise(7000), Noise(25)), 0.6f), length));
}

/// Two or three short whistles.
AudioClipPtr Bird(std::initializer_list<float> pitches) {
    std::vector<Wave> calls;
    for (float pitch : pitches) {
        const Wave call = Struck(Tone(pitch, pitch * 1.25f, 0.07f), 0.025f, 0.02f);
        calls.push_back(Later(Louder(call, 0.6f), 0.13f * float(calls.size())));
    }
    return AudioClip::Create("Bird", 0.7, Until(Mix(std::move(calls)), 0.7f));
}

SceneObject& AddPoint(SceneObject& parent, const Vector3& position) {
    SceneObject& point = SceneObject::Create("Point", &parent);
    point.SetPosition(position);
    return point;
}

void AddFountain() {
    SceneObject& fountain = SceneObject::Create("Fountain Sound");
    fountain.SetPosition({0, 1, 2});
    AudioSource& source = Content::AddSource(fountain, AudioMixerGroupType::EnvironmentSound);
    AudioPlayer::AudioClipSetting{.clip = Water(), .volume = 0.35f, .distance = 16}.SetInAudio(source);
    source.spatialBlend = 1;
    source.loop = source.playOnEnable = true;
    fountain.Add<Sound3D>();
}

void AddMusic() {
    SceneObject& music = SceneObject::Create("Music");
    AudioSource& source = Content::AddSource(music, AudioMixerGroupType::Music);
    source.loop = true;
    source.volume = 0.35f;
    auto& environment = music.Add<MusicEnvironment>();
    environment._audios = {music.Add<AudioSourceProxy>()};
    music.Add<LobbyAudioManager>()._environment = environment;
}

}  // namespace

void Content::AddLobbySounds() {
    SceneObject& place = SceneObject::Create("Ambience");
    place.Add<AudioEnvironment>([&](AudioEnvironment& environment) {
        environment._mixerGroup = MixerGroup(AudioMixerGroupType::EnvironmentAmbient);
        environment._ambient = {.clip = Breeze(), .volume = 0.15f};
        AudioEnvironment::SoundEnvironmentSettings birds{
            .timeRange = {3, 9},
            .settings = {.clips = {Bird({3100, 3500}), Bird({2700, 2700, 3300}), Bird({3900, 3300, 3900})},
                         .volume = 0.3f,
                         .pitchRange = 0.1f,
                         .distance = 45}};
        for (float side : {-1.f, 1.f}) {
            birds.points.push_back(AddPoint(place, {side * 13, 4, -8.5f}));
            birds.points.push_back(AddPoint(place, {side * 19, 5, -13.5f}));
            birds.points.push_back(AddPoint(place, {side * 20, 5, 20.5f}));
        }
        environment._soundsEnvironmentSettings = {birds};
    });
    AddFountain();
    AddMusic();
}
