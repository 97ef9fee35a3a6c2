/*
 * Synthesizes the mini-games' clips from tones and noise instead of loading recordings. The
 * helpers shape single waves, Row spaces several of them out in time, and Clip mixes them, scales
 * the mix to its volume and makes a one-shot of it. Get builds the whole set on its first call and
 * returns that same set from then on.
 */
#include "content/minigames/MiniGameSounds.h"

#include "content/sounds/OneShot.h"
#include "engine/audio/Waves.h"

using namespace engine;
using namespace engine::waves;

namespace {

AudioClipPtr Clip(const char* name, float seconds, float volume, std::vector<Wave> waves) {
    return Content::OneShot(name, seconds, Louder(Mix(std::move(waves)), volume));
}

/// A hard impact; a lower pitch sounds heavier.
Wave Knock(float hertz, float halfLife) {
    // A knock at 260 gives its tone the pitches 390 and 260. The noise has a third of the tone's
    // half-life, so it is heard only as the click at the start.
    return Mix({Louder(Struck(Tone(hertz * 1.5f, hertz, halfLife * 2), halfLife), 0.6f),
                Louder(Struck(Noise(hertz * 8), halfLife / 3), 0.4f)});
}

/// A metallic ring, with an inharmonic overtone.
Wave Ring(float hertz, float halfLife) {
    // A ring at 1000 has its overtone at 2760, which is no whole multiple. The overtone fades
    // twice as fast and leaves the plain tone at the end.
    return Mix({Louder(Struck(Tone(hertz), halfLife), 0.5f), Louder(Struck(Tone(hertz * 2.76f), halfLife / 2), 0.25f)});
}

std::vector<Wave> Row(float step, std::vector<Wave> waves) {
    // Wave i starts i steps late: with a step of 0.04, four knocks start at 0, 0.04, 0.08 and 0.12
    // seconds. The factor 0.6 leaves room where one wave's tail overlaps the next.
    for (size_t i = 0; i < waves.size(); ++i) waves[i] = Later(Louder(waves[i], 0.6f), step * float(i));
    return waves;
}

}  // namespace

const MiniGameSounds& MiniGameSounds::Get() {
    // Never freed, so the clips outlast whatever still refers to them at exit. The initializers
    // must keep the order in which the struct declares its fields.
    static const auto& sounds = *new MiniGameSounds{
        .keyDown = Clip("Key Down", 0.1f, 0.5f, {Knock(260, 0.012f)}),
        .keyUp = Clip("Key Up", 0.08f, 0.35f, {Knock(420, 0.008f)}),
        .lever = Clip("Lever", 0.35f, 0.7f,
                      Row(0.04f, {Knock(700, 0.006f), Knock(620, 0.006f), Knock(540, 0.006f), Knock(130, 0.03f)})),
        .reelStep = Clip("Reel Step", 0.05f, 0.18f, {Knock(640, 0.005f)}),
        .reelStops = {Clip("Reel Stop", 0.25f, 0.6f, {Knock(120, 0.03f), Louder(Ring(880, 0.03f), 0.3f)}),
                      Clip("Reel Stop", 0.25f, 0.6f, {Knock(140, 0.03f), Louder(Ring(990, 0.03f), 0.3f)})},
        .wheelOpen =
            Clip("Wheel Open", 0.7f, 0.5f, Row(0.07f, {Chime(523, 0.07f), Chime(659, 0.07f), Chime(784, 0.08f)})),
        .wheelTick = Clip("Wheel Tick", 0.06f, 0.4f, {Knock(900, 0.006f)}),
        .knifeThrow = Clip("Knife Throw", 0.2f, 0.5f, {Struck(Noise(3500), 0.03f, 0.04f)}),
        .knifeHit = Clip("Knife Hit", 0.45f, 0.8f, {Knock(110, 0.035f), Louder(Struck(Buzz(46), 0.07f), 0.2f)}),
        .peg = Clip("Peg", 0.2f, 0.35f, {Ring(1760, 0.03f)}),
        .coinLanded = Clip("Coin Landed", 0.8f, 0.7f, Row(0.08f, {Ring(1976, 0.04f), Ring(2637, 0.11f)})),
        .fanfare = Clip("Fanfare", 1.5f, 0.6f,
                        Row(0.09f, {Chime(523, 0.08f), Chime(659, 0.08f), Chime(784, 0.08f), Chime(1047, 0.18f),
                                    Ring(2093, 0.18f)})),
    };
    return sounds;
}
