/*
 * Synthesises the sounds of weapons. Small waves of struck tones and noise are layered into
 * clicks, racks and shots, which are then cut to a length and wrapped in settings with a key, by
 * which a weapon's own sounds take precedence over the common ones.
 */
#include "content/weapons/modelling/WeaponSounds.h"

using namespace engine;
using namespace engine::waves;

namespace WeaponSounds {

// The second tone starts at 1.51 and ends at 1.49 times the first, so it drifts across a pure
// fifth, 1.5, rather than resting on it.
Wave Zap(float from, float to, float halfLife) {
    return Mix({Louder(Struck(Tone(from, to, 0.2f), halfLife), 0.38f),
                Louder(Struck(Tone(from * 1.51f, to * 1.49f, 0.16f), halfLife / 2), 0.16f),
                Louder(Struck(Noise(from * 4), halfLife / 2), 0.22f)});
}

Wave Swish(float hertz) { return Louder(Struck(Noise(hertz), 0.05f, 0.06f), 0.9f); }
Wave Motor(float hertz) { return Louder(Mix({Louder(Buzz(hertz), 0.6f), Louder(Noise(hertz * 20), 0.25f)}), 0.5f); }

Wave Click(float hertz) {
    return Mix({Louder(Struck(Noise(hertz * 6), 0.008f, 0.001f), 0.25f), Louder(Struck(Tone(hertz), 0.014f), 0.14f),
                Louder(Struck(Tone(hertz * 2.7f), 0.01f), 0.08f)});
}

// The second click is lower and 1.4 times as loud, and comes `seconds` after the first.
Wave Rack(float hertz, float seconds) {
    return Mix({Click(hertz * 1.2f), Louder(Struck(Noise(hertz * 3), seconds / 3, seconds / 3), 0.18f),
                Later(Louder(Click(hertz * 0.8f), 1.4f), seconds)});
}

// The key is copied into the clip's name before it is moved from.
WeaponAudioSetting Sustained(std::string key, float seconds, Wave wave) {
    auto clip = AudioClip::Create("Weapon " + key, seconds, std::move(wave));
    return {.key = std::move(key), .clip = std::move(clip), .distance = near, .volume = 1};
}

WeaponAudioSetting Sound(std::string key, float seconds, Wave wave, float distance) {
    WeaponAudioSetting sound = Sustained(std::move(key), seconds, Until(std::move(wave), seconds));
    sound.distance = distance;
    sound.pitchRange = 0.04f;
    return sound;
}

// The end of the reload is timed backwards: with 1.8 seconds the magazine goes in at 1.15 and the
// bolt follows at 1.45. Less than 0.65 would put the magazine before the start.
List WithHandling(float hertz, List own, float reload) {
    const Wave rustle = Louder(Struck(Noise(hertz * 4), 0.04f, 0.04f), 0.3f);
    const Wave out = Mix({Click(hertz * 1.3f), Later(Louder(rustle, 0.6f), 0.02f)});
    const Wave in = Mix({Louder(Click(hertz * 0.5f), 1.3f), Later(Click(hertz), 0.045f)});
    const List handling{
        Sound("Draw", 0.35f, Mix({rustle, Later(Click(hertz), 0.14f)})),
        Sound("Scope", 0.18f, rustle),
        Sound("MagazineOut", 0.22f, out),
        Sound("MagazineIn", 0.18f, in),
        Sound("Bolt", 0.3f, Rack(hertz)),
        Sound("Reload", reload, Mix({out, Later(in, reload - 0.65f), Later(Rack(hertz), reload - 0.35f)})),
    };
    // Keys already in `own` win, whatever their order there.
    for (const WeaponAudioSetting& sound : handling) {
        if (std::ranges::count(own, sound.key, &WeaponAudioSetting::key) == 0) own.push_back(sound);
    }
    return own;
}

}  // namespace WeaponSounds
