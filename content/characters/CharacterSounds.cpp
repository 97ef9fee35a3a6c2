#include "content/characters/CharacterSounds.h"

#include "content/sounds/GameMixer.h"
#include "engine/audio/Waves.h"

using namespace engine;

namespace {

AudioClipPtr Sound(const char* name, double seconds, Wave wave) {
    return AudioClip::Create(name, seconds, std::move(wave));
}

/// Three of a kind, each a little different, so that a walk does not sound like a machine.
AudioPlayer::AudioMultiClipsSetting Several(const char* name, float volume, const std::function<Wave(float)>& make) {
    AudioPlayer::AudioMultiClipsSetting setting{.volume = volume, .pitchRange = 0.08f};
    for (float variant : {0.85f, 1.f, 1.2f}) setting.clips.push_back(Sound(name, 0.3, make(variant)));
    return setting;
}

using namespace engine::waves;

Wave Thud(float pitch, float seconds) {
    return Mix(
        {Struck(Tone(110 * pitch, 50 * pitch, 0.06f), seconds), Louder(Struck(Noise(900 * pitch), seconds), 0.5f)});
}
Wave Splash(float pitch) {
    return Mix({Struck(Noise(2400 * pitch), 0.05f, 0.02f),
                Later(Louder(Struck(Tone(500 * pitch, 900 * pitch, 0.08f), 0.03f), 0.25f), 0.04f)});
}

}  // namespace

OwnerSoundsController& Content::AddOwnerSounds(SceneObject& body) {
    auto& player = body.Add<AudioPlayer>();
    player._audio = AddSource(body);
    player._audioOneShot = AddSource(body);

    auto& steps = body.Add<CharacterMotionSoundPlayer>();
    auto splash = Several("Splash", 0.35f, Splash);
    steps._footsteps = {{SurfaceType::Normal, Several("Step", 0.3f, [](float pitch) { return Thud(pitch, 0.025f); })},
                        {SurfaceType::Water, splash}};
    steps._landing = {
        {SurfaceType::Normal, Several("Landing", 0.7f, [](float pitch) { return Thud(pitch * 0.7f, 0.06f); })},
        {SurfaceType::Water, splash}};
    steps._jump = {{SurfaceType::Normal,
                    Several("Jump", 0.25f, [](float pitch) { return Struck(Noise(1600 * pitch), 0.05f, 0.03f); })}};
    steps._climbing = {{SurfaceType::Normal, Several("Rung", 0.25f, [](float pitch) {
                            return Mix(
                                {Struck(Tone(420 * pitch), 0.03f), Louder(Struck(Tone(1130 * pitch), 0.02f), 0.4f)});
                        })}};

    auto& sounds = body.Add<OwnerSoundsController>();
    sounds._audioPlayer = player;
    sounds._characterMotionSoundPlayer = steps;
    sounds._footstepDelay = 1.5f;
    sounds._damageTake = {.clip = Sound("Hurt", 0.3, Struck(Mix({Buzz(170), Noise(1200)}), 0.05f)), .volume = 0.5f};
    sounds._die = {.clip = Sound("Die", 0.8, Struck(Tone(260, 70, 0.6f), 0.2f)), .volume = 0.6f};
    return sounds;
}
