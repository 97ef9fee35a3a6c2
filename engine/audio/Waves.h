// What sounds are made of: a few waves, and ways to shape and mix them.
#pragma once

#include "engine/audio/AudioClip.h"

namespace engine::waves {

/// A tone that glides from one pitch to another, in hertz, and stays there.
Wave Tone(float from, float to, float seconds);
inline Wave Tone(float hertz) { return Tone(hertz, hertz, 1); }
/// Rough, as of a motor.
Wave Buzz(float hertz);
/// As of air, steps and shots. The lower the pitch, the duller.
Wave Noise(float hertz = 20000);

/// Rises within `attack` seconds, then halves every `halfLife` seconds.
Wave Struck(Wave wave, float halfLife, float attack = 0.002f);
/// A soft note, as of a struck bar of wood.
Wave Chime(float hertz, float halfLife);
Wave Louder(Wave wave, float factor);
Wave Later(Wave wave, float seconds);
/// Fades away just before that moment.
Wave Until(Wave wave, float seconds);
/// Passes over into its own beginning at the end of that time, so that it can be repeated without a seam.
Wave Endless(Wave wave, float seconds);
/// A tune to be repeated: a note on each beat, which may ring on for some beats more.
Wave Tune(float beat, std::vector<Wave> notes);
/// The sum, held in -1..1.
Wave Mix(std::vector<Wave> waves);

}  // namespace engine::waves
