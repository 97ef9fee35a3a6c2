/*
 * Synthesizes the clips for hits, kills, healing and freezing once, on the first call of Get, and
 * hands out the same set afterwards. MakeSounds mixes struck tones, noise and short runs of chimes
 * into clips with their volumes. Freezing and unfreezing are given a distance, the other sounds
 * are not.
 */
#include "content/characters/CombatSounds.h"

#include "content/sounds/OneShot.h"
#include "engine/audio/Waves.h"

using namespace engine;
using namespace engine::waves;
using Content::OneShot;

/// The notes in sequence, `step` seconds apart.
static Wave Notes(std::initializer_list<float> pitches, float step, float halfLife) {
    std::vector<Wave> notes;
    // The size is read before the push, so the first note starts at 0: Notes({523, 659, 784},
    // 0.06f, 0.1f) starts its notes at 0, 0.06 and 0.12 s.
    for (float hertz : pitches)
        notes.push_back(Later(Louder(Chime(hertz, halfLife), 0.5f), step * float(notes.size())));
    return Mix(std::move(notes));
}

static CombatSounds MakeSounds() {
    const Wave tick =
        Mix({Louder(Struck(Tone(900, 520, 0.03f), 0.014f), 0.6f), Louder(Struck(Noise(6000), 0.006f), 0.4f)});
    const Wave ding =
        Mix({Louder(tick, 0.5f), Louder(Struck(Tone(2093), 0.06f), 0.4f), Louder(Struck(Tone(3140), 0.04f), 0.25f)});
    const Wave thud = Louder(Struck(Tone(180, 70, 0.12f), 0.06f), 0.5f);
    const Wave crackle = Louder(Struck(Noise(9000), 0.09f, 0.05f), 0.4f);
    const Wave shatter = Louder(Struck(Noise(12000), 0.05f), 0.6f);
    // The ringing is the sum of 3400 and 3406 Hz, which throbs six times a second. Both make whole
    // numbers of cycles in its one second, so the repeating clip joins its own start without a
    // click.
    return {
        .hit = {.clips = {OneShot("Hit", 0.12f, tick)}, .volume = 1, .pitchRange = 0.06f},
        .headShot = {.clips = {OneShot("Head Shot", 0.4f, ding)}, .volume = 0.7f, .pitchRange = 0.03f},
        .kill = {.clip = OneShot("Kill", 0.7f, Mix({thud, Notes({784, 1175}, 0.07f, 0.1f)})), .volume = 0.8f},
        .regeneration = {.clip = OneShot("Regeneration", 1, Struck(Tone(260, 390, 0.8f), 0.15f, 0.3f)),
                         .volume = 0.15f},
        .heal = {.clip = OneShot("Heal", 0.8f, Notes({523, 659, 784}, 0.06f, 0.1f)), .volume = 0.4f},
        .freeze = {.clip = OneShot("Freeze", 0.7f, Mix({crackle, Notes({1760, 2349, 3136}, 0.05f, 0.06f)})),
                   .volume = 0.7f,
                   .distance = 30},
        .unfreeze = {.clip = OneShot("Unfreeze", 0.6f, Mix({shatter, Notes({3520, 2637, 2960, 1976}, 0.04f, 0.03f)})),
                     .volume = 0.7f,
                     .distance = 30},
        .ringing = AudioClip::Create("Ringing", 1, Mix({Louder(Tone(3400), 0.5f), Louder(Tone(3406), 0.3f)})),
    };
}

const CombatSounds& CombatSounds::Get() {
    static const auto& sounds = *new CombatSounds(MakeSounds());
    return sounds;
}
